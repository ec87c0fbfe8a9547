import { AssetClassTypes, StoreProfileType } from '@protocol/codes/instruments';
import { StockEntity } from './stock-entity';

/** How the value and the cost of a position come about. */
export type HoldingKind =
  /** Quantity times price. */
  | 'traded'
  /** Traded on a deposit: only the gain or loss is the customer's. */
  | 'leveraged'
  /** Funds and strategies: told as one amount. */
  | 'investment'
  /** Quoted in per cent of the face value. */
  | 'bond';

/** Type levels and asset classes of stocks are plain numbers: the back end may send others than those we know. */
const leveragedClasses: ReadonlySet<number> = new Set([AssetClassTypes.Forex, AssetClassTypes.Futures]);
const investmentClasses: ReadonlySet<number> = new Set([
  AssetClassTypes.MutualFund,
  AssetClassTypes.InvestmentStrategy,
]);
const ONE_PERCENT = 0.01;
const bondClass: number = AssetClassTypes.FixedIncome;
const fundClass: number = AssetClassTypes.MutualFund;
const equityClass: number = AssetClassTypes.Equity;
const currencyClass: number = AssetClassTypes.Forex;
const storeCode: Readonly<Record<keyof typeof StoreProfileType, number>> = StoreProfileType;

type InstrumentCodes = Partial<Pick<StockEntity, 'assetClass' | 'isStoreSymbol' | 'tcl1'>>;

export function holdingKind(stock: StockEntity | undefined): HoldingKind {
  if (!stock) return 'traded';
  if (stock.isCFD || leveragedClasses.has(stock.assetClass)) return 'leveraged';
  if (isBond(stock)) return 'bond';
  const isInvestment = isFund(stock) || stock.tcl2 === storeCode.investmentStrategy;
  return isInvestment || isOrderedByAmount(stock) ? 'investment' : 'traded';
}

/** Funds and strategies take an amount in place of a price and a quantity. */
export function isOrderedByAmount({ assetClass }: Pick<StockEntity, 'assetClass'>): boolean {
  return investmentClasses.has(assetClass);
}

/** Priced by the profile of the investment store. */
export function isFund({ tcl1 }: StockEntity): boolean {
  return tcl1 === storeCode.mutualFunds;
}

/** A fund, of which the units have a price. Of a strategy the back end tells what the whole investment is worth. */
export function isFundStock(stock: StockEntity): boolean {
  return isFund(stock) || stock.assetClass === fundClass;
}

export function isToldAsWhole(stock: StockEntity): boolean {
  return holdingKind(stock) === 'investment' && !isFundStock(stock);
}

export function isBond({ isStoreSymbol = false, tcl1, assetClass }: InstrumentCodes): boolean {
  return (isStoreSymbol && tcl1 === storeCode.fixedIncome) || assetClass === bondClass;
}

/** What one unit at its price comes to. Bonds are priced in per cent of their face value, whatever lot they trade in. */
export function unitOf(stock: StockEntity, isQuotedInPercent = isBond(stock)): number {
  if (isQuotedInPercent) return ONE_PERCENT;
  return stock.lotSize > 0 ? stock.lotSize : 1;
}

export function isEtfOrEquity({ tcl2, assetClass }: StockEntity): boolean {
  return tcl2 === storeCode.exchangeTradedFunds || assetClass === equityClass;
}

/** Counted in units, whatever lot they trade in. */
export function isCurrencyPair({ assetClass }: StockEntity): boolean {
  return assetClass === currencyClass;
}
