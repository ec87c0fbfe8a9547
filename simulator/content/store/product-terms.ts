import { AssetClassTypes } from '@protocol/codes/instruments';
import { SeededRandom } from '../../clock/random';
import type { Instrument, SymbolKey } from '../../market/instrument';
import type { Market } from '../../market/market';
import { figuresAtStart } from '../../market/returns';
import { regionOf } from '../../reference-data/tables/places';
import { storeProviders } from '../../reference-data/tables/store';
import { managedProductOf } from '../../seed/managed-products';

const SEED = 2718;
/** Code of `STRG_GOAL`: a bond pays regularly. */
const INCOME = '2';
/** Code of `STRG_STYLE`. */
const BUY_AND_HOLD = '4';
const BELOW_INVESTMENT_GRADE = 2;
/** Highest risk of a year for each class but the last. */
const riskLimits = [0.03, 0.06, 0.1, 0.15];
const WEAK_ISSUER_CLASS = 4;

const productClasses: readonly number[] = [
  AssetClassTypes.ETF,
  AssetClassTypes.InvestmentStrategy,
  AssetClassTypes.MutualFund,
  AssetClassTypes.FixedIncome,
];

/** Funds, managed strategies, exchange traded funds and bonds: what the investment store offers. */
export function isStoreProduct({ assetClass }: Instrument): boolean {
  return productClasses.includes(assetClass);
}

/** What the store knows of a product beside its prices. Codes are those of the reference data, amounts in its currency. */
interface ProductTerms {
  readonly region: string;
  readonly goal: string;
  readonly style: string;
  /** Of `MGR_PRV`; bonds have an issuer instead. */
  readonly manager: string;
  readonly assets: number;
}

const random = new SeededRandom(SEED);

export function termsOf(instrument: Instrument): ProductTerms {
  const drawn = random.fork(instrument.key);
  const assets = drawn.integer(20, 4000) * 1_000_000;
  const product = managedProductOf(instrument);
  if (!product) return { region: regionOf(instrument.country), goal: INCOME, style: BUY_AND_HOLD, manager: '', assets };
  const { theme, goal, style } = product;
  return { region: theme.region, goal, style, manager: drawn.pick(storeProviders).id, assets };
}

const riskClasses = new WeakMap<Market, Map<SymbolKey, number>>();

/** 1 low to 5 high: how strongly the value moved in the year before the market began. */
export function riskClassOf(market: Market, { key, extra }: Instrument): number {
  const known = riskClasses.get(market) ?? new Map<SymbolKey, number>();
  riskClasses.set(market, known);
  const riskClass = known.get(key) ?? classOf(figuresAtStart(market, key).risk, extra['rating']);
  known.set(key, riskClass);
  return riskClass;
}

function classOf(risk: number, rating: unknown): number {
  const limit = riskLimits.findIndex(highest => risk <= highest);
  const riskClass = limit < 0 ? riskLimits.length + 1 : limit + 1;
  return rating === BELOW_INVESTMENT_GRADE ? Math.max(riskClass, WEAK_ISSUER_CLASS) : riskClass;
}

/**
 * In the currency of the product. Funds and strategies set an amount, bonds their face value; anything else is bought by
 * the unit.
 */
export function smallestInvestment(
  { extra, equityMinQty, priceFactor, assetClass }: Instrument,
  price: number,
): number {
  const { minInvest } = extra;
  if (typeof minInvest === 'number') return minInvest;
  if (assetClass === Number(AssetClassTypes.FixedIncome)) return equityMinQty;
  return (equityMinQty * price) / priceFactor;
}
