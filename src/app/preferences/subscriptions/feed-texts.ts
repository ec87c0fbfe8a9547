/*
 * Turns exchanges, feed levels and fees into the words shown to the customer, drawing on localized
 * texts, exchange data and the price helper. Its fields call inject, so an instance must be
 * created in an injection context, such as a component's field initializer. TotalView is no
 * ordinary market and is handled apart wherever a market's own data would be used.
 */
import { inject } from '@angular/core';
import { TOTAL_VIEW } from '@app/config/total-view';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { getLocalizationKeySuffix } from '@app/core/formatting/keys';
import { formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { exchangeNameKeys } from '@app/stores/trading/user/customer-profiles';
import { FeedLevel, NO_LEVEL } from '@app/stores/trading/user/requested-levels.service';

/** How subscriptions are named to the customer. */
export class FeedTexts {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly texts = injectTexts();

  market(exchange: string): string {
    return exchange === TOTAL_VIEW ? this.texts.TOTAL_VIEW : this.priceHelperService.getDisplayExchangeCode(exchange);
  }

  /** For who doesn't know the codes of the markets yet. */
  name(exchange: string): string {
    // Falls back to the market's code when the exchange has no key or the key has no text. An
    // empty text would be kept, as only null and undefined fall through.
    const key = exchangeNameKeys[exchange];
    return (key && this.texts[key]) ?? this.market(exchange);
  }

  description(exchange: string): string {
    const { longDesc } = this.exchangeDataStore.getOrAddExchange(exchange).live();
    return exchange !== TOTAL_VIEW && isKnownText(longDesc) ? longDesc : '';
  }

  /** TotalView may bring it along. */
  level(level: FeedLevel, isIncluded = false): string {
    // Comes before the level itself, so an included market reads as included whatever its level
    // is.
    if (isIncluded) return this.texts.FEED_INCLUDED;
    if (level === NO_LEVEL) return this.texts.NONE;
    return this.texts[LocalizationKeyPrefix.FeedLevel + getLocalizationKeySuffix(level)] ?? '';
  }

  /**
   * The number alone, with as many decimals as the currency uses.
   */
  amount(value: number, currency: string): string {
    return formatNumber(value, this.priceHelperService.getDecimalPlacesFromCurrency(currency));
  }

  money(value: number, currency: string): string {
    return this.priceHelperService.moneyText(value, currency);
  }
}
