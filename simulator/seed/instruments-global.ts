/*
 * Turns three constant tables, plus shares and indices handed in by the caller, into one flat
 * array of listings. Pairs, metals and coins carry a source of kind `walk`, while contracts for
 * difference and night-session shares carry the key of the listing they follow. The metals are
 * therefore made first and serve both as listings and as underlyings of contracts. Pairs and coins
 * draw from the same random generator, one after the other, so the order of those calls decides
 * which numbers each of them gets.
 */
import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { SeededRandom } from '../clock/random';
import { Text } from '../market/exchange';
import { Listing } from '../market/listing';
import { exchangeOf, InstrumentForm, list } from './instrument-form';

/**
 * `satisfies` checks every entry against `Text` while the keys stay known to the compiler, so a
 * misspelt `types.` name fails to compile.
 */
const types = {
  pair: { EN: 'Currency pair', AR: 'زوج عملات' },
  metal: { EN: 'Spot metal', AR: 'معدن فوري' },
  coin: { EN: 'Crypto coin', AR: 'عملة رقمية' },
  cfd: { EN: 'Contract for difference', AR: 'عقد فروقات' },
} as const satisfies Record<string, Text>;

/** Pairs, with the currency that comes first in them, its value in the second one and its usual move of a day. */
const pairs: readonly (readonly [symbolCode: string, startPrice: number, volatility: number])[] = [
  ['EURUSD', 1.0842, 0.004],
  ['GBPUSD', 1.2715, 0.005],
  ['AUDUSD', 0.6638, 0.005],
  ['NZDUSD', 0.6112, 0.005],
  ['USDCHF', 0.8934, 0.004],
  ['USDCAD', 1.3657, 0.004],
  ['USDJPY', 151.24, 0.005],
  ['USDSEK', 10.452, 0.005],
  ['USDNOK', 10.631, 0.005],
  ['USDTRY', 32.418, 0.006],
  ['USDINR', 83.42, 0.002],
  ['USDEGP', 47.85, 0.003],
  ['USDKWD', 0.30715, 0.0004],
  ['USDSAR', 3.75, 0.0001],
  ['USDAED', 3.6725, 0.0001],
  ['USDQAR', 3.64, 0.0001],
  ['USDBHD', 0.376, 0.0001],
  ['USDOMR', 0.385, 0.0001],
  ['EURGBP', 0.8527, 0.003],
  ['EURJPY', 163.97, 0.005],
  ['GBPJPY', 192.3, 0.006],
  ['EURCHF', 0.9686, 0.003],
];

/**
 * Prices are for one ounce, as the long description says. The place of a row becomes its company
 * number, 540 to 543 here, so a row put in the middle renumbers those after it, and ten rows fit
 * before the coins begin at 550.
 */
const metals: readonly (readonly [code: string, english: string, arabic: string, startPrice: number])[] = [
  ['XAU', 'Gold', 'الذهب', 2328.4],
  ['XAG', 'Silver', 'الفضة', 29.15],
  ['XPT', 'Platinum', 'البلاتين', 981.6],
  ['XPD', 'Palladium', 'البلاديوم', 1012.3],
];

/**
 * No prices stand here because `coinListings` draws them. The first row is the exception: it gets
 * a fixed price by its position, so moving another coin to the top hands that price over.
 */
const coins: readonly (readonly [code: string, english: string, arabic: string])[] = [
  ['ORB', 'Orbcoin', 'أورب كوين'],
  ['LUMI', 'Lumi Ring', 'لومي رينغ'],
  ['KITE', 'Kite', 'كايت'],
  ['DUNE', 'Dunecoin', 'ديون كوين'],
  ['PEBL', 'Pebble', 'بيبل'],
  ['MOSS', 'Moss', 'موس'],
  ['TIDE', 'Tide', 'تايد'],
  ['FERN', 'Fern', 'فيرن'],
  ['ECHO', 'Echo Chain', 'إيكو تشين'],
  ['BOLT', 'Boltcoin', 'بولت كوين'],
  ['BEEK', 'Beekeeper', 'بيكيبر'],
  ['NIMB', 'Nimbus Token', 'نيمبوس'],
  ['QUIL', 'Quill', 'كويل'],
  ['SPRK', 'Sparkle', 'سباركل'],
  ['ZEPH', 'Zephyr Coin', 'زفير'],
  ['OAKN', 'Oaken', 'أوكن'],
  ['PLUM', 'Plumcoin', 'بلوم كوين'],
  ['RAFT', 'Raft', 'رافت'],
  ['SODA', 'Sodacoin', 'صودا كوين'],
  ['WISP', 'Wisp', 'ويسب'],
];

/**
 * Calls the generator once for each row in table order. A row added or removed therefore shifts
 * the draws of the pairs below it and of the coins, which are made later from the same generator.
 */
function pairListings(random: SeededRandom, today: number): Listing[] {
  return pairs.map(([symbolCode, startPrice, volatility], index) => {
    // Splits after the third letter, so EURUSD becomes EUR/USD. This relies on codes made of two
    // currencies with three letters each.
    const name = `${symbolCode.slice(0, 3)}/${symbolCode.slice(3)}`;
    // A pair is priced in its second currency, so `currency` takes the last three letters: USDJPY
    // at 151.24 is quoted in JPY.
    const form: InstrumentForm = {
      symbolCode,
      dispCode: name,
      shortDesc: { EN: name, AR: name },
      assetClass: AssetClassTypes.Forex,
      instrumentType: InstrumentTypeCode.FOREX,
      tcl1: 2,
      tcl2: 61,
      currency: symbolCode.slice(3),
      companyNumber: 500 + index,
      typeName: types.pair,
      equityMinQty: 1000,
    };
    const dailyVolume = random.integer(5, 40) * 1_000_000;
    return list(exchangeOf('STFX'), today, form, {
      source: { kind: 'walk' },
      startPrice,
      volatility,
      dailyVolume,
      dailyTrades: 900,
    });
  });
}

/**
 * Takes no generator: everything comes from the table and constants, so metals do not disturb the
 * draws of the other groups.
 */
function metalListings(today: number): Listing[] {
  return metals.map(([symbolCode, EN, AR, startPrice], index) =>
    list(
      exchangeOf('ZURAVER'),
      today,
      {
        symbolCode,
        shortDesc: { EN, AR },
        longDesc: { EN: `${EN} spot, ounce`, AR: `${AR} فوري، أونصة` },
        assetClass: AssetClassTypes.Commodity,
        instrumentType: InstrumentTypeCode.SPOT,
        tcl1: 1,
        tcl2: 62,
        companyNumber: 540 + index,
        typeName: types.metal,
        equityMinQty: 0.1,
      },
      { source: { kind: 'walk' }, startPrice, volatility: 0.008, dailyVolume: 42_000, dailyTrades: 800 },
    ),
  );
}

/**
 * Prices spread evenly by order of magnitude: a draw of 0 gives 4000, 0.5 gives 4000 * 0.01 = 40,
 * and a draw close to 1 gives about 0.4. The first coin skips `random.next()` altogether, so
 * giving it a drawn price would shift the numbers of everything drawn after it.
 */
function coinListings(random: SeededRandom, today: number): Listing[] {
  return coins.map(([code, EN, AR], index) =>
    list(
      exchangeOf('BINANCE'),
      today,
      {
        symbolCode: `${code}USD`,
        dispCode: `${code}/USD`,
        shortDesc: { EN, AR },
        assetClass: AssetClassTypes.Crypto,
        instrumentType: InstrumentTypeCode.CRYPTO,
        tcl1: 9,
        tcl2: 71,
        companyNumber: 550 + index,
        typeName: types.coin,
        equityMinQty: 0.0001,
      },
      {
        source: { kind: 'walk' },
        startPrice: index === 0 ? 58_240 : 4000 * 0.0001 ** random.next(),
        volatility: random.between(0.02, 0.05),
        dailyVolume: random.integer(2000, 60_000),
        dailyTrades: random.integer(500, 1400),
      },
    ),
  );
}

/** Contracts on metals, and on the busiest shares and indices. */
function cfdListings(underlyings: readonly Listing[], today: number): Listing[] {
  // A contract keeps the symbol of its underlying and differs by exchange, while `follows` ties it
  // to the underlying's key. Commodities have a multiplier of 100 and a smallest quantity of 0.01,
  // so the smallest order still covers 0.01 * 100 = 1 unit, as it does for shares and indices.
  // Company numbers run up from 600, which leaves room for 100 underlyings before the indices
  // begin at 700.
  return underlyings.map(({ instrument, model }, index) =>
    list(
      exchangeOf('STCFD'),
      today,
      {
        symbolCode: instrument.symbolCode,
        shortDesc: { EN: `${instrument.shortDesc.EN} CFD`, AR: `عقد فروقات ${instrument.shortDesc.AR}` },
        assetClass: AssetClassTypes.Cfd,
        tcl1: 10,
        tcl2: 0,
        sectorCode: instrument.sectorCode,
        companyNumber: 600 + index,
        typeName: types.cfd,
        multiplier: instrument.assetClass === Number(AssetClassTypes.Commodity) ? 100 : 1,
        equityMinQty: instrument.assetClass === Number(AssetClassTypes.Commodity) ? 0.01 : 1,
        extra: { isCFD: true, underlyingExchange: instrument.exchangeCode, underlingStock: instrument.symbolCode },
      },
      {
        source: { kind: 'follows', underlying: instrument.key },
        startPrice: model.startPrice,
        volatility: model.volatility,
        dailyVolume: 9000,
        dailyTrades: 500,
      },
    ),
  );
}

/** The same shares in the night session, under the same symbols. */
function overnightListings(shares: readonly Listing[], today: number): Listing[] {
  // Volume and trades are cut to a fiftieth and a tenth of the day session: 1,100,000 shares and
  // 1400 trades become 22,000 and 140. Rounding up keeps at least 1 for any share that trades at
  // all. The night flag is spread in last so that it wins over anything in the share's own
  // `extra`.
  return shares.map(({ instrument, model }) =>
    list(
      exchangeOf('USON'),
      today,
      {
        symbolCode: instrument.symbolCode,
        shortDesc: instrument.shortDesc,
        longDesc: instrument.longDesc,
        assetClass: instrument.assetClass,
        tcl1: instrument.tcl1,
        tcl2: instrument.tcl2,
        sectorCode: instrument.sectorCode,
        isin: instrument.isin,
        isSharia: instrument.isSharia,
        companyNumber: 0,
        typeName: { EN: 'Common stock', AR: 'أسهم عادية' },
        extra: { ...instrument.extra, isOverNightTradeSession: true },
      },
      {
        source: { kind: 'follows', underlying: instrument.key },
        startPrice: model.startPrice,
        volatility: model.volatility,
        dailyVolume: Math.ceil(model.dailyVolume / 50),
        dailyTrades: Math.ceil(model.dailyTrades / 10),
      },
    ),
  );
}

/** Currencies, metals, crypto coins, contracts for difference and the night session. */
export function globalListings(
  random: SeededRandom,
  today: number,
  busyShares: readonly Listing[],
  indices: readonly Listing[],
): Listing[] {
  // Built once and used twice below, so that the contracts point to the keys of the very metals
  // that are returned.
  const spotMetals = metalListings(today);
  // The entries are evaluated from top to bottom, which is what makes pairs draw before coins.
  // Both slices take from the front, so `busyShares` has to arrive with the busiest first; a
  // shorter array simply gives fewer listings.
  return [
    ...pairListings(random, today),
    ...spotMetals,
    ...coinListings(random, today),
    ...cfdListings([...spotMetals, ...indices, ...busyShares.slice(0, 40)], today),
    ...overnightListings(busyShares.slice(0, 80), today),
  ];
}
