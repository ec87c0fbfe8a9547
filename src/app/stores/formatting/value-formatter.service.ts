/*
 * Chooses a formatter by a name known only at run time, for columns and lists that describe their
 * format as data. The format method dispatches to a private method for each more involved case,
 * which unpacks the positional parameters and may read more fields of the row. The work itself is
 * done by the shared number functions and the price helper. Missing numbers, dates and
 * descriptions come out as one common mark.
 */
import { Injectable, inject } from '@angular/core';
import { textOf } from '@protocol/json';
import { UserSettings } from '@app/config/user-settings';
import { formatNumberInMillions, isMissing, isZero } from '@app/core/formatting/number-display';
import { NO_NUMBER, NumberInput, formatNumber } from '@app/core/formatting/number-text';
import { PriceHelperService } from '../market-data/price-helper/price-helper.service';

/** The record that a value belongs to; formatters read further fields of it by name. */
export type FormattedRow = Readonly<Record<string, unknown>>;

type FormatterArguments = readonly (string | number | undefined)[];

const { defaultDateFormat } = UserSettings.dateTime;

/** Formats values by the name that a column or a list gives to its formatter. */
@Injectable({ providedIn: 'root' })
export class ValueFormatter {
  private readonly priceHelperService = inject(PriceHelperService);

  /** The value itself for a name that is not known. */
  format(value: unknown, name: string, parameters: FormatterArguments = [], row: FormattedRow = {}): unknown {
    // The casts below check nothing at run time; the column must name a formatter that suits its
    // values.
    switch (name) {
      case 'formatNumberFilter':
        return this.number(value as NumberInput, parameters, row);
      case 'formatNumberInMillions':
        return this.millions(value as NumberInput, parameters);
      case 'formatBidOffer':
        return this.bidOffer(value as number, parameters, row);
      case 'formatTime':
        return this.time(value, parameters, row);
      case 'formatDate':
        // An unset '-' becomes '--' here, whereas the formatDate pipe returns the '-' unchanged.
        return isMissing(value)
          ? NO_NUMBER
          : this.priceHelperService.formatDateByExchange(textOf(value), defaultDateFormat);
      case 'formatDisplayType':
        return this.description(value, parameters);
      default:
        return value;
    }
  }

  /** The decimals are a number, or the name of the field that holds them. */
  private number(value: NumberInput, [decimals, zeroText]: FormatterArguments, row: FormattedRow): string | number {
    // Comes before the test for zero, so a missing value never shows the text meant for zero.
    if (value === undefined || value === null) return NO_NUMBER;
    if (zeroText !== undefined && isZero(value)) return zeroText;
    // A text is first looked up as a field of the row: 'decimalPlaces' with 3 in the row turns
    // 1.25 into 1.250. If the row lacks the field, the text itself is converted, so '2' means two
    // decimals. A field that holds 0 is kept.
    return formatNumber(value, Number(typeof decimals === 'string' ? (row[decimals] ?? decimals) : decimals));
  }

  private millions(value: NumberInput, [decimals, zeroText]: FormatterArguments): string | number {
    // Without a text for zero, a zero is formatted like any other number.
    return zeroText !== undefined && isZero(value) ? zeroText : formatNumberInMillions(value, Number(decimals));
  }

  /**
   * The first two parameters are skipped, so [undefined, undefined, 'MKT'] shows MKT for a price
   * of 0.
   */
  private bidOffer(value: number, [, , zeroText]: FormatterArguments, row: FormattedRow): string | number {
    if (zeroText !== undefined && isZero(value)) return zeroText;
    return this.priceHelperService.formatBidOffer(value, [textOf(row['exchangeCode']), textOf(row['symbolCode'])]);
  }

  /**
   * The first parameter is the name of a field and not an exchange: 'exchangeCode' reads NSDQ from
   * the row, and its clock is used for the time.
   */
  private time(value: unknown, [exchangeField = '', format = '']: FormatterArguments, row: FormattedRow): string {
    if (isMissing(value)) return NO_NUMBER;
    return this.priceHelperService.formatDateByExchange(textOf(value), textOf(format), textOf(row[exchangeField]));
  }

  private description(value: unknown, [kind]: FormatterArguments): string {
    if (isMissing(value)) return NO_NUMBER;
    // The kind may be configured as text or number, and the helper gets a number in both cases.
    return this.priceHelperService.getDisplayDescription(textOf(value), Number(kind));
  }
}
