/*
 * Chooses one of three texts for a date: a span in years and months, a time on the exchange's
 * clocks, or a plain date. The column's parameters decide, and the row is asked only for its
 * exchange.
 */
import { Component, inject } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { NumberFormatType } from '@app/constants/number-display';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

interface DatedRow {
  readonly exchangeCode?: string;
  readonly exchange?: string;
}

const { defaultDateTimeFormat } = UserSettings.dateTime;

/** A date of a back end; with `showExchangeTime` on the clocks of the row's exchange. */
@Component({ selector: 'app-date-format-cell-renderer', template: `<span class="num">{{ text }}</span>` })
export class DateFormatCellRendererComponent extends BaseCellRendererComponent<DatedRow, string> {
  private readonly dateTexts = inject(DateTexts);
  private readonly priceHelperService = inject(PriceHelperService);

  protected get text(): string {
    const { value, row } = this;
    const { type, showExchangeTime, dateFormat = defaultDateTimeFormat } = this.params;
    // Comes first because a span has no clock: with this type, `showExchangeTime` and `dateFormat`
    // have no effect.
    if (type === NumberFormatType.YearMonthDiff) {
      return this.dateTexts.getYearsAndMonthsDiffBetweenTwoDays(value ?? NaN);
    }
    // A row that hasn't arrived, or has no exchange code, falls through to the plain date even
    // when the column asks for exchange time.
    return showExchangeTime && row?.exchangeCode
      ? this.priceHelperService.formatDateByExchange(value ?? '', defaultDateTimeFormat, row.exchange)
      : this.dateTexts.formatDate(value, dateFormat, 0);
  }
}
