/*
 * Makes a listing of each managed product, whether exchange traded fund, strategy or mutual fund.
 * What they have in common goes through `list`; the kind decides type, numbering, minimum and
 * price model. The random source is drawn on in the order of the products, so moving one changes
 * the prices of others.
 */
import { SeededRandom } from '../clock/random';
import type { Text } from '../market/exchange';
import type { Listing, MarketModel } from '../market/listing';
import { exchangeOf, list } from './instrument-form';
import { assetClassOfKind, ManagedProduct, managedProducts } from './managed-products';

const typeNames = {
  etf: { EN: 'Exchange traded fund', AR: 'صندوق مؤشر متداول' },
  strategy: { EN: 'Investment strategy', AR: 'استراتيجية استثمار' },
  fund: { EN: 'Mutual fund', AR: 'صندوق استثمار' },
} as const satisfies Record<ManagedProduct['kind'], Text>;

/**
 * Each kind counts from its own start, which leaves room for 100 exchange traded funds before
 * their numbers would run into those of the strategies.
 */
const firstNumbers = { etf: 200, strategy: 300, fund: 400 } as const;
/** Prices that examples name. */
const startPrices: Readonly<Record<string, number>> = { 'NSDQ~WRLD': 84.1, 'NSDQ~BNDX': 52.4 };

/** Exchange traded funds, managed strategies and mutual funds. */
export function managedListings(random: SeededRandom, today: number): Listing[] {
  // A copy, because the numbers are counted up below: a second call has to begin at 200, 300 and
  // 400 again.
  const numbers: Record<ManagedProduct['kind'], number> = { ...firstNumbers };
  return managedProducts.map(product => {
    const { key, kind, tcl2, tcl3, shortDesc, isSharia, minInvest } = product;
    const [exchangeCode = '', symbolCode = ''] = key.split('~');
    // Only the exchange traded funds keep the default minimum of 1; the other two kinds can be
    // bought in fractions from 0.0001 and state a minimum investment.
    const isEtf = kind === 'etf';
    return list(
      exchangeOf(exchangeCode),
      today,
      {
        symbolCode,
        shortDesc,
        tcl2,
        tcl3,
        isSharia,
        assetClass: assetClassOfKind[kind],
        tcl1: kind === 'fund' ? 5 : 8,
        companyNumber: numbers[kind]++,
        typeName: typeNames[kind],
        ...(isEtf ? {} : { equityMinQty: 0.0001, extra: { minInvest } }),
      },
      isEtf ? etfModel(random, product) : fundModel(random, product),
    );
  });
}

/**
 * A named start price is used without a draw, so adding one shifts all later random values.
 * `payout` is left out altogether when the product has none.
 */
function etfModel(random: SeededRandom, { key, volatility, payout }: ManagedProduct): MarketModel {
  return {
    source: { kind: 'walk' },
    startPrice: startPrices[key] ?? random.between(18, 220),
    volatility,
    dailyVolume: random.integer(60_000, 2_000_000),
    dailyTrades: random.integer(60, 500),
    ...(payout === undefined ? {} : { payout }),
  };
}

/**
 * Serves strategies as well as mutual funds. Their volume and number of trades are 0, so the start
 * price is the only draw.
 */
function fundModel(random: SeededRandom, { volatility }: ManagedProduct): MarketModel {
  return {
    source: { kind: 'fund' },
    startPrice: random.between(8, 160),
    volatility,
    dailyVolume: 0,
    dailyTrades: 0,
  };
}
