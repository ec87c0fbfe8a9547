/*
 * Turns prices, dates and times into text for templates. The two decimal pipes read the number of
 * decimals from the symbol's record in the exchange store; the bid and offer, date and time pipes
 * leave the work to the price helper. One further pipe reaches the formatters that are chosen by
 * name at run time.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { isZero } from '@app/core/formatting/number-display';
import { NumberInput, formatNumber, knownDecimals } from '@app/core/formatting/number-text';
import { PriceHelperService } from '../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { UNSET_TEXT } from '../market-data/quotes/unset-values';
import { FormattedRow, ValueFormatter } from './value-formatter.service';

@Pipe({ name: 'applyFormatter' })
export class ApplyFormatterPipe implements PipeTransform {
  private readonly valueFormatter = inject(ValueFormatter);

  /**
   * Parameters or a row left out arrive as undefined, for which the formatter puts in an empty
   * list and an empty record.
   */
  transform(value: unknown, name: string, parameters?: readonly (string | number)[], row?: FormattedRow): unknown {
    return this.valueFormatter.format(value, name, parameters, row);
  }
}

@Pipe({ name: 'formatDecimal' })
export class FormatDecimalPipe implements PipeTransform {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  transform(value: NumberInput, exchangeCode: string, symbolCode: string): string {
    // With two decimals, 1234.5 becomes 1,234.50.
    return formatNumber(value, decimalsOf(this.exchangeDataStore, [exchangeCode, symbolCode]));
  }
}

/** Without separators between thousands, as a price field takes it. */
@Pipe({ name: 'formatToTicksDecimalsFromExgSym' })
export class FormatToTicksDecimalsFromExgSymPipe implements PipeTransform {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  transform(value: NumberInput, exchangeCode: string, symbolCode: string): string {
    // The last argument drops the separators, so 1234.5 becomes 1234.50 and not 1,234.50. For a
    // zero it is false, which makes the call the same as in formatDecimal.
    return formatNumber(value, decimalsOf(this.exchangeDataStore, [exchangeCode, symbolCode]), !isZero(value));
  }
}

@Pipe({ name: 'formatBidOffer' })
export class FormatBidOfferPipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * The pair holds the exchange first and the symbol second, as it does for the lookup of
   * decimals.
   */
  transform(value: number | string, exchangeAndSymbol: SymbolPair): string {
    return this.priceHelperService.formatBidOffer(value, exchangeAndSymbol);
  }
}

@Pipe({ name: 'formatDate' })
export class FormatDatePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  transform(value: string | number, format: string = UserSettings.dateTime.defaultDateFormat): string {
    // The mark for an unset value is no date, so it is returned as it is and never reaches the
    // date formatting. No exchange is named here, unlike in formatTime.
    return value === UNSET_TEXT ? UNSET_TEXT : this.priceHelperService.formatDateByExchange(value, format);
  }
}

/** On the clocks of the exchange. */
@Pipe({ name: 'formatTime' })
export class FormatTimePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * The exchange comes before the format here but after it in the helper; both are texts, so the
   * compiler would not notice a swap.
   */
  transform(value: string | number, exchangeCode: string, format: string): string {
    return value === UNSET_TEXT
      ? UNSET_TEXT
      : this.priceHelperService.formatDateByExchange(value, format, exchangeCode);
  }
}

/** The default until the reference data of the symbol has arrived. */
function decimalsOf(exchangeDataStore: ExchangeDataStore, symbol: SymbolPair): number {
  // The lookup adds the symbol where the store lacks it, so there is a record to read even before
  // any data has come.
  return knownDecimals(exchangeDataStore.getOrAddStock(symbol).decimalPlaces);
}
