import { AssetCategory, AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { withNumbers } from '@protocol/json';
import { SYMBOL_NUMBERS } from '@protocol/price/written-values';
import { formatNumber } from '@app/core/formatting/number-text';
import type { StockFields } from './stock-fields';

type ReferenceData = Partial<StockFields>;

/** Strikes are shown without zeros at the end. */
const MOST_STRIKE_DECIMALS = -4;
const storeCategories: ReadonlySet<number> = new Set([StoreProfileType.fixedIncome, StoreProfileType.mutualFunds]);
const storeTypes: ReadonlySet<number> = new Set([
  StoreProfileType.exchangeTradedFunds,
  StoreProfileType.investmentStrategy,
]);
const storeClasses: ReadonlySet<number> = new Set([
  AssetClassTypes.MutualFund,
  AssetClassTypes.FixedIncome,
  AssetClassTypes.ETF,
  AssetClassTypes.InvestmentStrategy,
]);

/** The definition of a symbol, with what follows from it. */
export function readReferenceData(record: object): ReferenceData {
  const told: Record<string, unknown> = { ...record };
  // Null is no number: prices would lose their decimals.
  for (const name of SYMBOL_NUMBERS) if (told[name] === null) delete told[name];
  const values = withNumbers(told, SYMBOL_NUMBERS);
  return { ...derivedReferenceData(values), ...values };
}

/** What follows from the definition of a symbol; a record that says it itself is right. */
function derivedReferenceData({ tcl1, tcl2, assetClass, strikePrice }: ReferenceData): ReferenceData {
  return {
    ...(tcl1 === undefined && assetClass !== undefined && kindByClass(assetClass)),
    ...(tcl1 !== undefined && {
      isCFD: tcl1 === Number(AssetCategory.CFD),
      isStoreSymbol: storeCategories.has(tcl1) || storeTypes.has(tcl2 ?? 0),
    }),
    ...(strikePrice !== undefined && { formattedStrikePrice: formatNumber(strikePrice, MOST_STRIKE_DECIMALS) }),
  };
}

/** For back ends that classify no further. */
function kindByClass(assetClass: number): ReferenceData {
  return { isCFD: assetClass === Number(AssetClassTypes.Cfd), isStoreSymbol: storeClasses.has(assetClass) };
}
