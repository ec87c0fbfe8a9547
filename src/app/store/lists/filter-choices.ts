import { MasterDataSegment } from '@protocol/codes/master-data-segments';
import { StoreWatchlistTypes } from '@app/constants/investment-store';
import { TranslationKey } from '@app/core/localization/translations';
import { ListFilters } from '@app/stores/store-lists/list-filters';
import { FilterCategory } from '@app/stores/store-lists/store-screener-file';
import { Limits } from './range-rules';

/** What the customer has chosen in the filters of a list. */
export interface FilterChoices {
  /** Ids of options by their category. */
  readonly options: Readonly<Partial<Record<FilterCategory, readonly string[]>>>;
  /** By column. */
  readonly limits: Readonly<Record<string, Limits>>;
  readonly days: { readonly first?: Date; readonly last?: Date };
  /** One code a column. */
  readonly codes: Readonly<Partial<Record<CodeColumn, string | undefined>>>;
}

export const noChoices: FilterChoices = { options: {}, limits: {}, days: {}, codes: {} };

/** Columns of the screener of which one code is chosen from a list. */
export type CodeColumn = '_manager' | '_currency' | '_goal' | '_strategyStyle' | '_issuer' | '_ultimateIssuerCountry';

export interface CodeFilter {
  readonly column: CodeColumn;
  readonly name: TranslationKey;
  /** Table of the reference data that has the codes; currencies come with the products. */
  readonly segment?: MasterDataSegment;
}

const { InvestmentGoals, InvestmentStrategies, Issuer, IssuerCountry, StoreProviders } = MasterDataSegment;
const manager: CodeFilter = { column: '_manager', name: 'FUND_MANAGER', segment: StoreProviders };
const currency: CodeFilter = { column: '_currency', name: 'CURRENCY' };

const codeFilters: Readonly<Partial<Record<StoreWatchlistTypes, readonly CodeFilter[]>>> = {
  [StoreWatchlistTypes.investmentStrategy]: [
    { column: '_strategyStyle', name: 'STRATEGY', segment: InvestmentStrategies },
    { column: '_goal', name: 'GOAL', segment: InvestmentGoals },
    manager,
    currency,
  ],
  [StoreWatchlistTypes.fixedIncome]: [
    { column: '_issuer', name: 'ISSUER', segment: Issuer },
    { column: '_ultimateIssuerCountry', name: 'COUNTRY', segment: IssuerCountry },
    currency,
  ],
};

export function codeFiltersOf(type: StoreWatchlistTypes): readonly CodeFilter[] {
  return codeFilters[type] ?? [manager, currency];
}

/** The headings of the check boxes, in the order in which they stand. */
export const categoryNames = {
  TCL2: 'TYPE',
  TCL3: 'KIND',
  RISK: 'RISK',
  REG: 'REGION',
  COUPON_FREQUENCY: 'COUPON_FREQ',
  RATING: 'RATING',
  ISSUER_TYPE: 'ISSUER_TYPE',
  SHARIA: 'SHARIA',
} as const satisfies Readonly<Record<FilterCategory, TranslationKey>>;

/** The choices with which a list begins. */
export function startChoices(filters: ListFilters): FilterChoices {
  const options = Object.keys(categoryNames).map(category => {
    const { options } = filters[category as FilterCategory];
    return [category, options.filter(({ isSelected }) => isSelected).map(({ ID }) => ID)] as const;
  });
  return { ...noChoices, options: Object.fromEntries(options) };
}
