import { inject } from '@angular/core';
import { InvestmentKind, StoreMasterDataType } from '@app/constants/investment-store';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { autoFormatToLongScaleNumber } from '@app/core/formatting/long-scale';
import { NO_NUMBER, NumberInput, formatPriceValue, percentText } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { productKind } from '@app/stores/market-data/store-lists/product-kind';
import { StoreWatchListEntity } from '@app/stores/market-data/store-lists/store-watch-list-entity';

export interface ProductFact {
  readonly name: TranslationKey;
  readonly value: string;
}

/** In the order in which cards show them; small cards have the first two. */
const factsOfKinds = {
  [InvestmentKind.ETF]: ['LAST_PRICE', 'DIV_YIELD', 'AUM'],
  [InvestmentKind.FUNDS]: ['NAV', 'MIN_INVEST', 'AUM'],
  [InvestmentKind.STRATEGY]: ['NAV', 'MIN_INVEST', 'STRATEGY'],
  [InvestmentKind.FIXED_INCOME]: ['YEARS_TO_MATURITY', 'MIN_INVEST', 'ISSUE_SIZE'],
} as const satisfies Readonly<Record<InvestmentKind, readonly TranslationKey[]>>;

type FactName = (typeof factsOfKinds)[InvestmentKind][number];

/** What a card tells of a product below its return. To be called in an injection context. */
export function injectProductFacts(): (product: StoreWatchListEntity) => readonly ProductFact[] {
  const dateTexts = inject(DateTexts);
  const priceHelper = inject(PriceHelperService);
  const large = (amount: number | undefined, { currency = '', level1Type }: StoreWatchListEntity) =>
    amount ? `${autoFormatToLongScaleNumber(amount, Number(level1Type))} ${currency}` : NO_NUMBER;

  const texts: Readonly<Record<FactName, (product: StoreWatchListEntity) => string>> = {
    AUM: product => large(product.aum, product),
    DIV_YIELD: ({ devYield, stockObject }) => percentText(known(stockObject?.live().dividendYield, devYield)),
    ISSUE_SIZE: product => large(product.issueSize, product),
    LAST_PRICE: ({ currency = '', decimalPlaces, price, stockObject }) =>
      priceText(known(stockObject?.live().lastTradePrice, price), decimalPlaces, currency),
    MIN_INVEST: ({ currency = '', minInvest }) => priceHelper.moneyText(minInvest, currency),
    NAV: ({ currency = '', decimalPlaces, price }) => priceText(price, decimalPlaces, currency),
    STRATEGY: ({ strategy = '' }) => priceHelper.getDisplayDescription(strategy, StoreMasterDataType.strategyStyles),
    YEARS_TO_MATURITY: ({ maturity }) =>
      maturity ? dateTexts.getYearsAndMonthsDiffBetweenTwoDays(maturity) : NO_NUMBER,
  };
  return product => factsOfKinds[productKind(product)].map(name => ({ name, value: texts[name](product) }));
}

/** The live value, or that of the list until it has come. */
function known(live: NumberInput, listed: NumberInput): NumberInput {
  return Number(live) > 0 ? live : listed;
}

function priceText(price: NumberInput, decimals: number, currency: string): string {
  return Number(price) ? `${formatPriceValue(price, decimals)} ${currency}` : NO_NUMBER;
}
