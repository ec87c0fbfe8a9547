/*
 * Turns a product profile into the rows of facts shown about it. One table holds the rows, each
 * with its name, the kinds it applies to and a function that reads its value. The kind of the
 * product selects the rows, then each value is read and an absent one replaced by NO_NUMBER. Rows
 * are thus never dropped for lack of data, only for not fitting the kind.
 */
import { dateTimeFormats } from '@app/config/date-time-formats';
import { InvestmentKind, StoreMasterDataType } from '@app/constants/investment-store';
import { shortMoneyText } from '@app/core/formatting/long-scale';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { productKind } from '@app/stores/store-lists/product-kind';

type Facts = NonNullable<StoreProfileEntity['tickerData']>;

interface FactRow {
  readonly name: TranslationKey;
  readonly explanation?: TranslationKey;
  /** Without them every product has it. */
  readonly kinds?: readonly InvestmentKind[];
  /** Empty or undefined: the back end doesn't know it. */
  readonly read: (facts: Facts, helper: PriceHelperService, product: StoreProfileEntity) => string | undefined;
}

/** A code of the reference data in words. */
function described(field: 'domicile' | 'goal' | 'manager' | 'strategy', type: StoreMasterDataType): FactRow['read'] {
  // Builds the reader for a row whose fact is a code. The list to look in is given separately from
  // the field, as one code can serve two rows: the manager's code yields both the name and the
  // country.
  return (facts, helper) => {
    const code = facts[field];
    return code ? helper.getDisplayDescription(code, type) : undefined;
  };
}

const { ETF, FUNDS, STRATEGY } = InvestmentKind;
const { countries, goals, storeManagerCountry, storeManagers, strategyStyles } = StoreMasterDataType;

/**
 * The order here is the order on the screen. Seven rows have no kinds and suit every product; with
 * the others, an ETF or a strategy gets ten and a fund eight.
 */
const rows: readonly FactRow[] = [
  {
    name: 'MIN_INVEST',
    read: ({ currency = '' }, helper, { overview }) => helper.moneyText(overview?.minInvest, currency),
  },
  { name: 'COMMISSION', read: ({ fees }) => fees },
  { name: 'STRATEGY', kinds: [STRATEGY], read: described('strategy', strategyStyles) },
  { name: 'GOAL', kinds: [STRATEGY], read: described('goal', goals) },
  { name: 'FUND_MANAGER', read: described('manager', storeManagers) },
  { name: 'MANAGER_COUNTRY', kinds: [STRATEGY], read: described('manager', storeManagerCountry) },
  {
    name: 'AUM',
    kinds: [ETF, FUNDS],
    read: ({ aum, currency, tcl1 }) => shortMoneyText(aum, currency, tcl1),
  },
  {
    name: 'AVG_20D',
    explanation: 'AVG_20D_TOOLTIP',
    kinds: [ETF],
    read: ({ avg20D, currency }) => shortMoneyText(avg20D, currency),
  },
  { name: 'MARKET', kinds: [ETF], read: ({ dispExgCode }) => dispExgCode },
  { name: 'DOMICILE', read: described('domicile', countries) },
  { name: 'SUBSCRIPTION_SETTLEMENT_PERIOD', read: (_facts, _helper, { displayBuySettle }) => displayBuySettle },
  { name: 'REDEMPTION_SETTLEMENT_PERIOD', read: (_facts, _helper, { displaySellSettle }) => displaySellSettle },
  {
    name: 'LATEST_FACT_SHEET',
    // A missing date is returned as it is and never reaches the formatter.
    read: ({ latestFactSheet }, helper) =>
      latestFactSheet && helper.formatDateByExchange(latestFactSheet, dateTimeFormats.defaultDateFormat),
  },
];

/**
 * Before the ticker data is there, both levels count as 0, so a kind is still found and the rows
 * can be chosen. It may change once the data arrives.
 */
export function kindOfProfile({ tickerData: { tcl1 = 0, tcl2 = 0 } = {} }: StoreProfileEntity): InvestmentKind {
  return productKind({ level1Type: tcl1, level2Type: tcl2 });
}

/** What customers ask about a product; each kind has facts of its own. */
export function productFacts(product: StoreProfileEntity, helper: PriceHelperService) {
  const facts = product.tickerData ?? {};
  const kind = kindOfProfile(product);
  return rows
    .filter(({ kinds }) => kinds?.includes(kind) ?? true)
    .map(({ name, explanation, read }) => ({
      name,
      explanation,
      value: known(read(facts, helper, product)),
    }));
}

/**
 * An empty text counts as unknown just like undefined, while the text "0" is a value and stays.
 */
function known(value: string | undefined): string {
  if (!value) return NO_NUMBER;
  return value;
}
