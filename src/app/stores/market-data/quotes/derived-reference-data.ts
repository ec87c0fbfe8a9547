import { AssetCategory, AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { formatNumber } from '@app/core/formatting/number-text';
import { isolatePercentages } from '@app/core/formatting/isolate';
import type { StockFields } from './stock-fields';

type ReferenceData = Partial<StockFields>;

/** Strikes are shown without zeros at the end. */
const MOST_STRIKE_DECIMALS = -4;
const storeCategories: ReadonlySet<number> = new Set([StoreProfileType.fixedIncome, StoreProfileType.mutualFunds]);
const storeTypes: ReadonlySet<number> = new Set([
  StoreProfileType.exchangeTradedFunds,
  StoreProfileType.investmentStrategy,
]);

/** For back ends that classify no further: everything that goes by the levels of a type knows these classes all the same. */
const levelsByClass: Readonly<Record<number, Pick<ReferenceData, 'tcl1' | 'tcl2'> | undefined>> = {
  [AssetClassTypes.MutualFund]: { tcl1: StoreProfileType.mutualFunds },
  [AssetClassTypes.FixedIncome]: { tcl1: StoreProfileType.fixedIncome },
  [AssetClassTypes.ETF]: { tcl1: AssetCategory.TradedProducts, tcl2: StoreProfileType.exchangeTradedFunds },
  [AssetClassTypes.InvestmentStrategy]: {
    tcl1: AssetCategory.TradedProducts,
    tcl2: StoreProfileType.investmentStrategy,
  },
  [AssetClassTypes.Cfd]: { tcl1: AssetCategory.CFD },
};

/** The definition of a symbol, with what follows from it. */
export function readReferenceData(told: ReferenceData): ReferenceData {
  // An empty level and 0 say no more than a missing one
  const values = told.tcl1 ? told : { ...told, ...levelsByClass[told.assetClass ?? 0] };
  return { ...derivedReferenceData(values), ...values, ...readableNames(values) };
}

/** What follows from the definition of a symbol; a record that says it itself is right. */
function derivedReferenceData({ tcl1, tcl2, strikePrice }: ReferenceData): ReferenceData {
  return {
    ...(tcl1 !== undefined && {
      isCFD: tcl1 === Number(AssetCategory.CFD),
      isStoreSymbol: storeCategories.has(tcl1) || storeTypes.has(tcl2 ?? 0),
    }),
    ...(strikePrice !== undefined && { formattedStrikePrice: formatNumber(strikePrice, MOST_STRIKE_DECIMALS) }),
  };
}

function readableNames({ shortDesc, longDesc }: ReferenceData): ReferenceData {
  return {
    ...(shortDesc && { shortDesc: isolatePercentages(shortDesc) }),
    ...(longDesc && { longDesc: isolatePercentages(longDesc) }),
  };
}
