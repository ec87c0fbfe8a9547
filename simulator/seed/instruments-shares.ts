/*
 * Creates the shares: two fixed ones first, then as many random ones as each exchange's range asks
 * for. One random generator, one source of company names and one set of taken symbols are shared
 * by all ranges. The ranges are therefore worked through in order, and changing the count or place
 * of one changes the shares that come after it.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SeededRandom } from '../clock/random';
import { Exchange } from '../market/exchange';
import { Listing } from '../market/listing';
import { CompanyNames } from './company-names';
import { exchangeOf, InstrumentForm, list } from './instrument-form';

interface ShareRange {
  readonly exchangeCode: string;
  readonly count: number;
  readonly minPrice: number;
  readonly maxPrice: number;
  readonly maxVolume: number;
  /** First of the numbers that serve as symbols; left out where letters do. */
  readonly firstNumber?: number;
}

/**
 * Numbers go up in steps of 5, so GLF covers 1011 to 1806 and SND 2010 to 3005. The two do not
 * meet, and neither hits the fixed 1010.
 */
const ranges: readonly ShareRange[] = [
  { exchangeCode: 'GLF', count: 160, minPrice: 30, maxPrice: 1200, maxVolume: 9_000_000, firstNumber: 1011 },
  { exchangeCode: 'SND', count: 200, minPrice: 9, maxPrice: 190, maxVolume: 4_000_000, firstNumber: 2010 },
  { exchangeCode: 'NSDQ', count: 580, minPrice: 6, maxPrice: 640, maxVolume: 6_000_000 },
  { exchangeCode: 'NYSE', count: 480, minPrice: 8, maxPrice: 420, maxVolume: 5_000_000 },
  { exchangeCode: 'AMEX', count: 90, minPrice: 4, maxPrice: 90, maxVolume: 800_000 },
];

const commonStock = { EN: 'Common stock', AR: 'أسهم عادية' };
const shareType = { assetClass: AssetClassTypes.Equity, tcl1: 3, tcl2: 18, typeName: commonStock } as const;

/** Shares that examples, settings and tests name. */
function namedShares(today: number): Listing[] {
  const bank: InstrumentForm = {
    ...shareType,
    symbolCode: '1010',
    shortDesc: { EN: 'Sample Bank', AR: 'بنك النموذج' },
    longDesc: { EN: 'Sample Bank of the Gulf', AR: 'بنك النموذج الخليجي' },
    companyNumber: 10,
    sectorCode: '40',
    marketID: 'PM',
    isSharia: true,
  };
  // Other code looks for this share by name: it gets the long option chain, and `busiestUsShares`
  // puts its key NSDQ~ACME first.
  const acme: InstrumentForm = {
    ...shareType,
    symbolCode: 'ACME',
    shortDesc: { EN: 'Acme', AR: 'أكمي' },
    longDesc: { EN: 'Acme Corporation', AR: 'شركة أكمي' },
    companyNumber: 17,
    sectorCode: '20',
    isSharia: true,
  };
  const walk = { source: { kind: 'walk' }, dailyTrades: 1400 } as const;
  return [
    list(exchangeOf('GLF'), today, bank, { ...walk, startPrice: 250.5, volatility: 0.011, dailyVolume: 5_100_000 }),
    list(exchangeOf('NSDQ'), today, acme, { ...walk, startPrice: 101.25, volatility: 0.014, dailyVolume: 1_100_000 }),
  ];
}

/** Prices and volumes spread by their size: many small ones, few large ones. */
function spread(random: SeededRandom, min: number, max: number): number {
  // Needs `min` above zero. Between 6 and 640 a draw of 0.5 gives about 62, far below the midpoint
  // of 323.
  return min * (max / min) ** random.next();
}

/**
 * Tries the first three initials, then ever longer beginnings. It only reads `taken`; the caller
 * must add the result before asking for the next code.
 */
function letters(initials: string, taken: ReadonlySet<string>): string {
  for (let length = 3; length <= initials.length; length++) {
    const code = initials.slice(0, length);
    if (!taken.has(code)) return code;
  }
  // When every beginning is in use, a letter is appended to the first three: ABC becomes ABCA,
  // ABCB and so on, and after ABCZ comes ABCAX.
  for (let letter = 0; ; letter++) {
    const code = initials.slice(0, 3) + String.fromCharCode(65 + (letter % 26)) + (letter < 26 ? '' : 'X');
    if (!taken.has(code)) return code;
  }
}

function subMarket(exchange: Exchange, index: number): string {
  // The larger half of an exchange with sub-markets stands in the first of them.
  return exchange.subMarkets[index % 5 < 2 ? 0 : 1]?.marketID ?? '-';
}

/** `taken` collects the codes of letters, which no two US exchanges share. */
function shares(
  random: SeededRandom,
  range: ShareRange,
  names: CompanyNames,
  taken: Set<string>,
  today: number,
): Listing[] {
  const exchange = exchangeOf(range.exchangeCode);
  return Array.from({ length: range.count }, (_, index) => {
    const company = names.next();
    const symbolCode = range.firstNumber ? String(range.firstNumber + index * 5) : letters(company.initials, taken);
    // Numeric symbols go in as well, because the size of the set also numbers the companies. It
    // starts with 4 reserved codes, so the first random share gets 1005, and each new symbol
    // raises the number by one.
    taken.add(symbolCode);
    // Squaring favours quiet shares, and the one value drives both volume and trades so that they
    // agree. A draw of 0.5 gives 0.25, which on GLF means 2,340,000 shares and 265 trades.
    const activity = random.next() ** 2;
    const form: InstrumentForm = {
      ...shareType,
      shortDesc: company.shortDesc,
      longDesc: company.longDesc,
      sectorCode: company.sectorCode,
      symbolCode,
      companyNumber: 1000 + taken.size,
      marketID: subMarket(exchange, index),
      isSharia: random.chance(0.4),
      symbolFlag: exchange.subMarkets.length > 0 && random.chance(0.08) ? random.integer(1, 3) : 0,
    };
    return list(exchange, today, form, {
      source: { kind: 'walk' },
      startPrice: spread(random, range.minPrice, range.maxPrice),
      volatility: random.between(0.007, 0.028),
      dailyVolume: Math.round(range.maxVolume * (0.01 + activity)),
      dailyTrades: Math.round(40 + 900 * activity),
    });
  });
}

export function shareListings(random: SeededRandom, today: number): Listing[] {
  // Shared by all ranges, so that names continue from one exchange to the next.
  const names = new CompanyNames(random);
  // Reserved before any code is drawn, so that no random share can take the symbol of a fixed one.
  const taken = new Set(['ACME', '1010', 'WRLD', 'BNDX']);
  return [...namedShares(today), ...ranges.flatMap(range => shares(random, range, names, taken, today))];
}
