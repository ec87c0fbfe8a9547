/*
 * Gives grid columns their date texts as plain functions, which have no injector and so fetch
 * their services through `getInstance`. One formatter reads its settings from the column's
 * renderer parameters, the other only blanks a missing date in a total row.
 */
import { ValueFormatterParams } from 'ag-grid-community';
import { UserSettings } from '@app/config/user-settings';
import { NumberFormatType } from '@app/constants/number-display';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { DateInput } from '@app/core/formatting/date-difference';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { Cell, NO_DATE, dateText } from '@app/widget-framework/texts/cell-texts';
import { leavesOf } from '../grid/rows/row-group';
import { CellContext, CellSettings } from './cell-params';

const { defaultDateTimeFormat, defaultDateTimeFormatWithSeconds } = UserSettings.dateTime;

/** Texts of dates for the columns that show them. */
export const GridValueFormatters = {
  // Settings come from `cellRendererParams`, so a column states them once for its renderer and its
  // text. The instance is asked for at each call, not while the module loads.
  dateTimeCellFormatter({ value, node, colDef }: ValueFormatterParams<unknown, unknown, CellContext>): string {
    const {
      type,
      showExchangeTime,
      format = defaultDateTimeFormat,
    } = (colDef.cellRendererParams ?? {}) as CellSettings;
    const helper = CommonHelperService.getInstance();
    // A missing value becomes NaN here, which is no date, whereas null would count as the start of
    // 1970 if made into one.
    if (type === NumberFormatType.YearMonthDiff)
      return helper.getYearsAndMonthsDiffBetweenTwoDays((value ?? NaN) as DateInput);
    if (!showExchangeTime) return helper.formatDate(value, format, 0);
    // The first leaf under the node lends its exchange, so a group is shown on the clocks of its
    // first row. Without leaves the exchange is undefined.
    const [row] = leavesOf(node) as readonly { readonly exchange?: string }[];
    const time = (value ?? '') as string;
    return PriceHelperService.getInstance().formatDateByExchange(time, defaultDateTimeFormatWithSeconds, row?.exchange);
  },

  /** The total of a list of positions has no date, which is nothing to point at. */
  dateCellFormatter({ value, data }: Cell): string {
    const text = dateText(value);
    const row = data as { readonly isHoldingTotalEntry?: boolean } | undefined;
    // Only the placeholder is dropped: a total that does have a date still shows it, and other
    // rows keep the placeholder.
    return row?.isHoldingTotalEntry && text === NO_DATE ? '' : text;
  },
} as const;
