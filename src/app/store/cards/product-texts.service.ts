import { Injectable, inject } from '@angular/core';
import { InvestmentKind, StoreMasterDataType } from '@app/constants/investment-store';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { shortMoneyText } from '@app/core/formatting/long-scale';
import { NO_NUMBER, NumberInput, percentText } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { productKind } from '@app/stores/store-lists/product-kind';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';

/** In the order in which cards show them; small cards have the first two. */
const factsOfKinds = {
  [InvestmentKind.ETF]: ['LAST_PRICE', 'DIV_YIELD', 'AUM'],
  [InvestmentKind.FUNDS]: ['NAV', 'MIN_INVEST', 'AUM'],
  [InvestmentKind.STRATEGY]: ['NAV', 'MIN_INVEST', 'STRATEGY'],
  [InvestmentKind.FIXED_INCOME]: ['YEARS_TO_MATURITY', 'MIN_INVEST', 'ISSUE_SIZE', 'STRATEGY'],
} as const;

/** What is told of a product, by the key of its name. */
export type ProductFact = (typeof factsOfKinds)[InvestmentKind][number] | 'FUND_MANAGER' | 'GOAL';

interface ListedPrice {
  readonly price?: number;
  readonly currency?: string;
  readonly decimalPlaces: number;
}

/** How cards and tables write the figures of a product: those of an ETF are live, amounts name their currency. */
@Injectable({ providedIn: 'root' })
export class ProductTexts {
  private readonly dateTexts = inject(DateTexts);
  private readonly priceHelper = inject(PriceHelperService);

  private readonly texts: Readonly<Record<ProductFact, (product: StoreWatchListEntity) => string>> = {
    AUM: ({ aum, currency, level1Type }) => shortMoneyText(aum, currency, Number(level1Type)),
    DIV_YIELD: ({ devYield, stockObject }) => percentText(known(stockObject?.live().dividendYield, devYield)),
    FUND_MANAGER: ({ manager }) => this.describe(manager, StoreMasterDataType.storeManagers),
    GOAL: ({ goal }) => this.describe(goal, StoreMasterDataType.goals),
    ISSUE_SIZE: ({ currency, issueSize }) => shortMoneyText(issueSize, currency),
    LAST_PRICE: product => this.priceText(product.stockObject?.live(), product),
    MIN_INVEST: ({ currency = '', minInvest }) => this.priceHelper.moneyText(minInvest, currency),
    NAV: product => this.priceHelper.priceText(product.price, product),
    STRATEGY: ({ strategy }) => this.describe(strategy, StoreMasterDataType.strategyStyles),
    YEARS_TO_MATURITY: ({ maturity }) =>
      maturity ? this.dateTexts.getYearsAndMonthsDiffBetweenTwoDays(maturity) : NO_NUMBER,
  };

  textOf(fact: ProductFact, product: StoreWatchListEntity): string {
    return this.texts[fact](product);
  }

  /** For the card of the product. */
  factsOf(product: StoreWatchListEntity) {
    return factsOfKinds[productKind(product)].map(name => ({ name, value: this.textOf(name, product) }));
  }

  /** A live price counts in the unit of its quote, such as fils, that of a list in the currency of the product. */
  priceText(quote: StockEntity | undefined, listed: ListedPrice): string {
    if (quote?.lastTradePrice) return this.priceHelper.priceText(quote.lastTradePrice, quote);
    return this.priceHelper.priceText(listed.price, listed);
  }

  private describe(code: number | string | undefined, type: StoreMasterDataType): string {
    return code === undefined ? NO_NUMBER : this.priceHelper.getDisplayDescription(code, type);
  }
}

/** The live value, or that of the list until it has come. */
function known(live: NumberInput, listed: NumberInput): NumberInput {
  return Number(live) > 0 ? live : listed;
}
