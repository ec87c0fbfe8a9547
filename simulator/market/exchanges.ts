/*
 * Defines the exchanges of the simulation as plain data: currencies, time zone, calendar, price
 * steps and limits. Entries with much in common spread a shared base and then override single
 * fields, so the spread has to come first. The market builds its symbol board from this list and
 * looks up STFX, BOND and OPRA by their literal codes, so renaming one of them here would break
 * currency rates, bond maturities or option renewal. GLF is the one entry that quotes and settles
 * in different currencies; its factor of 1000 must agree with the one that the currency rates keep
 * for KWF.
 */
import { Exchange, SubMarket, TickBand } from './exchange';
import * as calendars from '../seed/calendars';
import { timeZones } from '../seed/time-zones';

/**
 * Shared by the entries without a division into sub-markets.
 */
const noSubMarkets: readonly SubMarket[] = [];

/** Bands from their lower ends: each one reaches up to the next. */
function bands(
  ...rows: readonly (readonly [minPrice: number, tickValue: number, decimalPlaces: number])[]
): TickBand[] {
  // Rows must come in ascending order, as nothing sorts them. For [0, 0.0001, 4] and [1, 0.01, 2]
  // the first band ends at 1, the start of the second, and the last one gets -1 for no end. The
  // three numbers of a row are lower end, step and decimals, so the decimals must be enough to
  // write the step.
  return rows.map(([minPrice, tickValue, decimalPlaces], index) => ({
    minPrice,
    maxPrice: rows[index + 1]?.[0] ?? -1,
    decimalPlaces,
    tickValue,
  }));
}

/**
 * Four decimals below one dollar, whole cents from there on.
 */
const usTicks = bands([0, 0.0001, 4], [1, 0.01, 2]);
/**
 * One band without an end, for exchanges where the step is the same at every price.
 */
const cents = bands([0, 0.01, 2]);

/**
 * Leaves out kind, calendar, tick bands and quantity decimals on purpose of the type check: an
 * entry that forgets one does not compile as an `Exchange`. A change here reaches every entry that
 * spreads this object, also by way of `global` and `usShares`.
 */
const unitedStates = {
  currency: 'USD',
  settlementCurrency: 'USD',
  priceFactor: 1,
  countryCode: 'US',
  timeZone: timeZones.newYork,
  subMarkets: noSubMarkets,
  decimalPlaces: 2,
  delayTime: 0,
  priceLimitPercent: 0,
} as const;

/**
 * Keeps the dollar, the two decimals and the missing price limit, but counts its days in universal
 * time rather than New York's.
 */
const global = { ...unitedStates, countryCode: 'GO', timeZone: timeZones.universal } as const;

/**
 * `as const` keeps `kind` as the literal 'us'; as a mere string it would not fit `ExchangeKind`.
 * The overnight exchange replaces kind and calendar after the spread and keeps the ticks and
 * fractional quantities.
 */
const usShares = {
  ...unitedStates,
  kind: 'us',
  calendar: calendars.usCalendar,
  tickBands: usTicks,
  quantityDecimals: 4,
} as const;

/** Every exchange of the brokerage, in the order in which lists show them. */
export const exchanges: readonly Exchange[] = [
  {
    exchangeCode: 'GLF',
    kind: 'regional',
    longDesc: { EN: 'Gulf Exchange', AR: 'بورصة الخليج' },
    currency: 'KWF',
    settlementCurrency: 'KWD',
    priceFactor: 1000,
    countryCode: 'KW',
    timeZone: timeZones.kuwait,
    calendar: calendars.gulfCalendar,
    subMarkets: [
      { marketID: 'PM', longDesc: { EN: 'Premier market', AR: 'السوق الأول' }, isDefault: true },
      { marketID: 'MM', longDesc: { EN: 'Main market', AR: 'السوق الرئيسي' }, isDefault: false },
    ],
    tickBands: bands([0, 0.1, 1], [100, 0.5, 1], [500, 1, 1]),
    decimalPlaces: 1,
    quantityDecimals: 0,
    delayTime: 0,
    priceLimitPercent: 20,
  },
  {
    exchangeCode: 'SND',
    kind: 'regional',
    longDesc: { EN: 'Sands Exchange', AR: 'بورصة الرمال' },
    currency: 'SAR',
    settlementCurrency: 'SAR',
    priceFactor: 1,
    countryCode: 'SA',
    timeZone: timeZones.riyadh,
    calendar: calendars.sandsCalendar,
    subMarkets: noSubMarkets,
    tickBands: bands([0, 0.01, 2], [25, 0.02, 2], [50, 0.05, 2], [100, 0.1, 2]),
    decimalPlaces: 2,
    quantityDecimals: 0,
    delayTime: 15,
    priceLimitPercent: 10,
  },
  { ...usShares, exchangeCode: 'NSDQ', longDesc: { EN: 'National Dealer Quotations', AR: 'سوق التداول الوطني' } },
  { ...usShares, exchangeCode: 'NYSE', longDesc: { EN: 'Northern Yard Exchange', AR: 'بورصة الساحة الشمالية' } },
  { ...usShares, exchangeCode: 'AMEX', longDesc: { EN: 'Amber Exchange', AR: 'بورصة العنبر' } },
  {
    ...usShares,
    exchangeCode: 'USON',
    kind: 'overnight',
    longDesc: { EN: 'US Overnight Exchange', AR: 'جلسة السوق الأمريكي الليلية' },
    calendar: calendars.usOvernightCalendar,
  },
  {
    ...unitedStates,
    exchangeCode: 'US',
    kind: 'indices',
    longDesc: { EN: 'US indices', AR: 'المؤشرات الأمريكية' },
    calendar: calendars.usCalendar,
    tickBands: usTicks,
    quantityDecimals: 4,
  },
  {
    ...unitedStates,
    exchangeCode: 'OPRA',
    kind: 'options',
    longDesc: { EN: 'US options', AR: 'الخيارات الأمريكية' },
    calendar: calendars.usOptionsCalendar,
    tickBands: bands([0, 0.01, 2], [3, 0.05, 2]),
    quantityDecimals: 0,
  },
  {
    ...global,
    exchangeCode: 'CFSFUNDS',
    kind: 'funds',
    longDesc: { EN: 'Mutual funds', AR: 'صناديق الاستثمار' },
    calendar: calendars.bondCalendar,
    tickBands: bands([0, 0.0001, 4]),
    decimalPlaces: 4,
    quantityDecimals: 4,
  },
  {
    ...global,
    exchangeCode: 'BOND',
    kind: 'bonds',
    longDesc: { EN: 'Bonds and sukuk', AR: 'السندات والصكوك' },
    calendar: calendars.bondCalendar,
    tickBands: bands([0, 0.01, 2]),
    quantityDecimals: 0,
  },
  {
    ...global,
    exchangeCode: 'BINANCE',
    kind: 'crypto',
    longDesc: { EN: 'Crypto currencies', AR: 'العملات الرقمية' },
    calendar: calendars.alwaysCalendar,
    tickBands: bands([0, 0.000001, 6], [1, 0.0001, 4], [100, 0.01, 2]),
    quantityDecimals: 8,
  },
  {
    ...global,
    exchangeCode: 'STCFD',
    kind: 'cfd',
    longDesc: { EN: 'Contracts for difference', AR: 'عقود الفروقات' },
    calendar: calendars.weekCalendar,
    tickBands: cents,
    quantityDecimals: 2,
  },
  {
    ...global,
    exchangeCode: 'STFX',
    kind: 'currencies',
    longDesc: { EN: 'Currencies', AR: 'العملات' },
    calendar: calendars.weekCalendar,
    tickBands: bands([0, 0.00001, 5], [20, 0.001, 3]),
    decimalPlaces: 5,
    quantityDecimals: 2,
  },
  {
    ...global,
    exchangeCode: 'ZURAVER',
    kind: 'metals',
    longDesc: { EN: 'Spot metals', AR: 'المعادن الفورية' },
    calendar: calendars.weekCalendar,
    tickBands: cents,
    quantityDecimals: 4,
  },
];

/**
 * Holds the same objects as the list. Codes must be unique, since a later entry with the same code
 * would silently replace the earlier one here while both stay in the list. An unknown code gives
 * undefined.
 */
export const exchangeByCode: ReadonlyMap<string, Exchange> = new Map(
  exchanges.map(exchange => [exchange.exchangeCode, exchange]),
);
