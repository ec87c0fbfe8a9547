/*
 * Answers what a template asks about a symbol or its exchange: flags, display codes, names,
 * descriptions and whether a feature is available. Many of the pipes only hand their arguments to
 * the price helper, some in another order. Those for flags, closed positions and submarkets decide
 * by themselves, from records in the exchange and master data stores, and each has a fallback for
 * data that is not known.
 */
import { Pipe, PipeTransform, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { UserState } from '@auth/user-state';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MasterDataType } from '../market-data/master-data/master-data-type';
import { PriceMasterDataStore } from '../market-data/master-data/price-master-data-store';
import { PriceHelperService } from '../market-data/price-helper/price-helper.service';
import { StrategyLine } from '../market-data/price-helper/strategy-names';
import { ExchangeDataStore } from '../market-data/quotes/exchange-data-store';
import { isKnownText } from '../market-data/quotes/unset-values';

/**
 * Currency codes have three letters in ISO 4217.
 */
const CURRENCY_LENGTH = 3;

/** The country of the currency that stands at a position of a text, such as the second half of "EURUSD". */
@Pipe({ name: 'getCountry' })
export class GetCountryPipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * For "EURUSD" a start of 3 cuts out "USD" and a start of 0 "EUR". A text that ends too early
   * gives a shorter piece or an empty one, which is passed on as it is.
   */
  transform(text: string, start: number): string {
    return this.priceHelperService.getCountryCode(text.slice(start, start + CURRENCY_LENGTH));
  }
}

@Pipe({ name: 'displayExchangeCode' })
export class DisplayExchangeCodePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * Changes the code for display only; lookups in the stores go by the original exchange code.
   */
  transform(exchangeCode: string): string {
    return this.priceHelperService.getDisplayExchangeCode(exchangeCode);
  }
}

/**
 * What a flag can be chosen by. The exchange is required because it is the last resort; the two
 * other fields make the choice more exact.
 */
export interface FlaggedItem {
  readonly exchangeCode: string;
  readonly countryCode?: string;
  readonly symbolCode?: string;
}

/** The name of the flag beside a symbol or an exchange. */
@Pipe({ name: 'countryCode' })
export class CountryCodePipe implements PipeTransform {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly texts = injectTexts();
  private readonly userState = UserState.getInstance();

  /**
   * The first match wins: the entry for all sources, then exchanges of fixed income, then the
   * item's own country, the symbol's and the exchange's. A bond exchange therefore shows 'bonds'
   * even for an item with the country KW.
   */
  transform({ exchangeCode, countryCode, symbolCode }: FlaggedItem): string {
    // The exchange code is compared with a translated text, so the caller must put that same text
    // into the item.
    if (exchangeCode === this.texts.APP_SEARCH_ALL_SOURCES) return 'globe';
    if (this.userState.fixedIncomeExchangeList.includes(exchangeCode)) return 'bonds';
    if (isKnownText(countryCode)) return countryCode.toLowerCase();
    // This is false where the item names no symbol, so that no stock record is added for an
    // unknown code; the check of country below covers that case.
    const country = isKnownText(symbolCode) && this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).country;
    const { countryCode: ofExchange } = this.exchangeDataStore.getOrAddExchange(exchangeCode);
    // NIPPON with the country JP gets 'jp' on an exchange in the US; a symbol without a known
    // country gets 'us' there.
    return (country && isKnownText(country) ? country : ofExchange).toLowerCase();
  }
}

@Pipe({ name: 'symbolDisplayCode' })
export class SymbolDisplayCodePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  transform(symbolCode: string, exchangeCode: string): string {
    // The pipe takes the symbol first and the helper the exchange first. Both are strings, so a
    // mix-up would compile.
    return this.priceHelperService.getDisplaySymbolExchangeCode(exchangeCode, symbolCode);
  }
}

/** The name of a holding: that of its option strategy, or its symbol. */
@Pipe({ name: 'positionDisplayNamePipe' })
export class PositionDisplayNamePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  transform(symbolCode: string, exchangeCode: string, line?: StrategyLine | null): string | undefined {
    // With a line the two codes are ignored, since the name is built from the line alone.
    return line
      ? this.priceHelperService.getDisplaySymbolName(line)
      : this.priceHelperService.getDisplaySymbolExchangeCode(exchangeCode, symbolCode);
  }
}

@Pipe({ name: 'formatClosedPositionDescription' })
export class FormatClosedPositionDescriptionPipe implements PipeTransform {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);

  transform(exchangeCode: string, symbolCode: string, line?: StrategyLine | null): string | undefined {
    const { assetClass, longDesc } = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    // The comparison is strict and between numbers, so an asset class held as text would not count
    // as an option.
    const isOption = assetClass === Number(AssetClassTypes.Options);
    // The name needs both an option and its line; an option without a line falls back to the long
    // description, like any other symbol.
    return isOption && line ? this.priceHelperService.getDisplaySymbolName(line) : longDesc;
  }
}

/** The part of an exchange where a symbol is traded; empty where the exchange doesn't show its parts. */
@Pipe({ name: 'submarkesDisplayCode' })
export class SubmarketsDisplayCodePipe implements PipeTransform {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  transform(symbol: { readonly exchangeCode: string; readonly marketID: string }, separator?: string): string {
    const { exchangeCode, marketID } = symbol;
    // Uses getExchange and not getOrAddExchange, so asking adds no record; an exchange that isn't
    // known counts as one that doesn't show its parts.
    if (!this.exchangeDataStore.getExchange(exchangeCode)?.isExpandSubmarkes) return '';
    const subMarkets = this.priceMasterDataStore.getMasterDataByType(MasterDataType.SubMarket)[exchangeCode];
    // Either level can be missing, the exchange or the market within it, and both lead to the
    // empty text.
    const description = subMarkets?.[marketID]?.longDesc;
    // The separator is written only in front of a description, so none is left dangling: '|' and
    // 'Main' give ' | Main', and without a separator just 'Main'.
    return description ? `${separator ? ` ${separator} ` : ''}${description}` : '';
  }
}

@Pipe({ name: 'displayDescription' })
export class DisplayDescriptionPipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  transform(code: string | number, kind: StoreMasterDataType): string {
    // The formatter named formatDisplayType uses the same helper method, but converts the code to
    // text and the kind to a number first.
    return this.priceHelperService.getDisplayDescription(code, kind);
  }
}

@Pipe({ name: 'widgetNoDataMessage' })
export class WidgetNoDataMessagePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * Takes the same arguments as isFeatureEnabledForExchange, so a template can ask for the message
   * with what it used for the check.
   */
  transform(exchangeCode: string, feature: ExchangeFeature, assetClass?: number): string | undefined {
    return this.priceHelperService.getWidgetNoDataMessage(exchangeCode, feature, assetClass);
  }
}

@Pipe({ name: 'isFeatureEnabledForExchange' })
export class IsFeatureEnabledForExchangePipe implements PipeTransform {
  private readonly priceHelperService = inject(PriceHelperService);

  transform(exchangeCode: string, feature: ExchangeFeature, assetClass?: number): boolean {
    return this.priceHelperService.isFeatureEnabledForExchange(exchangeCode, feature, assetClass);
  }
}
