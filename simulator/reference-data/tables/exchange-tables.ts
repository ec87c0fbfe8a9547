/*
 * Derives the exchange segments from the one list of exchanges: their descriptions, features,
 * sub-markets, tick bands and the exchanges with extended hours. These tables are built once when
 * the module loads, so they do not follow later changes to that list. The kind of an exchange
 * decides most of what differs between them, including its features and whether it counts as
 * listing shares. Time zones are the exception: they are computed on each call, since the dates of
 * summer time depend on the year.
 */
import { ExchangeFeature } from '@protocol/codes/market-data';
import { daylightPeriod } from '../../clock/time-zone';
import type { Exchange, ExchangeKind } from '../../market/exchange';
import { exchanges } from '../../market/exchanges';
import { timeZones } from '../../seed/time-zones';
import type { BilingualRecord } from '../text';

/**
 * The same id stands in the news tables as a source and as the provider of each exchange, so the
 * three have to change together.
 */
const NEWS_PROVIDER = 'SIM';

const { TimeAndSales, MarketDepthByPrice, Chart, MarketDepthByOrder, MarketTimeAndSales, OptionChain } =
  ExchangeFeature;
const { TopStocks, TradingMatrix } = ExchangeFeature;
/**
 * The features that the `regional`, `us` and `crypto` kinds have in common. A feature added here
 * reaches all three, while the other kinds spell out their own lists.
 */
const traded = [TimeAndSales, MarketDepthByPrice, Chart, MarketDepthByOrder];

/** What each kind of exchange offers. */
const featuresByKind: Readonly<Record<ExchangeKind, readonly number[]>> = {
  regional: [...traded, MarketTimeAndSales, TopStocks],
  us: [...traded, MarketTimeAndSales, OptionChain, TopStocks, TradingMatrix],
  overnight: [TimeAndSales, MarketDepthByPrice, Chart],
  indices: [Chart],
  options: [TimeAndSales, MarketDepthByPrice, Chart],
  funds: [Chart],
  bonds: [MarketDepthByPrice, Chart],
  crypto: traded,
  cfd: [TimeAndSales, Chart],
  currencies: [TimeAndSales, Chart],
  metals: [TimeAndSales, Chart],
};

/** Exchanges that list shares. */
export const shareExchangeCodes = exchanges
  .filter(exchange => exchange.kind === 'regional' || exchange.kind === 'us')
  .map(exchange => exchange.exchangeCode);

/** `EXG`. */
export const exchangeRecords: readonly BilingualRecord[] = exchanges.map(exchange => ({
  exchangeCode: exchange.exchangeCode,
  dispExgCode: exchange.exchangeCode,
  longDesc: exchange.longDesc,
  countryCode: exchange.countryCode,
  timeZoneId: exchange.timeZone.id,
  timeZoneOffset: exchange.timeZone.offsetMin,
  decimalPlaces: exchange.decimalPlaces,
  currency: exchange.currency,
  isVirtualExg: exchange.kind === 'indices',
  isCFD: exchange.kind === 'cfd',
  isExpandSubmarkes: exchange.subMarkets.length > 1,
  showMarketCenter: exchange.kind === 'us',
  newsProvider: NEWS_PROVIDER,
}));

/** `EXGFE`. What the brokerage offers is switched on for everyone; single rights stand in the user's entitlements. */
export const exchangeFeatures: readonly BilingualRecord[] = exchanges.map(exchange => ({
  exchangeCode: exchange.exchangeCode,
  offered: featuresByKind[exchange.kind].join(','),
  enabled: featuresByKind[exchange.kind].join(','),
  fractional: fractionalTrading(exchange),
}));

function fractionalTrading(exchange: Exchange): readonly BilingualRecord[] {
  // An exchange without such trading gets an empty list rather than a missing field.
  if (exchange.exchangeCode !== 'NSDQ') return [];
  // The text sits inside an object within an array. `inLanguage` walks down to it and picks one
  // language, which works only while both `EN` and `AR` are present.
  const message = {
    EN: 'Parts of a share are traded by the brokerage itself at the market price.',
    AR: 'يتم تداول أجزاء السهم عن طريق الوسيط بسعر السوق.',
  };
  return [{ securityAccountNumber: '*', enabled: true, message }];
}

/** `SUBM`. */
export const subMarkets: readonly BilingualRecord[] = exchanges.flatMap(({ exchangeCode, subMarkets: markets }) =>
  markets.map(({ marketID, longDesc, isDefault }) => ({
    exchangeCode,
    marketID,
    longDesc,
    default: Number(isDefault),
  })),
);

/** `TICK` and `TICKZ` share one form: bands that hold for a whole exchange leave `marketID` empty. */
export const tickBands: readonly BilingualRecord[] = exchanges.flatMap(exchange =>
  exchange.tickBands.map(band => ({ exchangeCode: exchange.exchangeCode, marketID: '', ...band })),
);

/** `PREPOST`: charts of these exchanges also show the time before and after the regular session. */
export const prePostExchanges: readonly BilingualRecord[] = exchanges
  .filter(exchange => exchange.kind === 'us')
  .map(({ exchangeCode }) => ({ exchangeCode }));

/** `TZD`, with the summer time of the given year. */
export function timeZoneRecords(year: number): BilingualRecord[] {
  return Object.values(timeZones).map(zone => {
    // A zone without summer time in that year gives a falsy result, which leads to an adjustment
    // of 0 and two empty dates below.
    const summer = daylightPeriod(zone, year);
    // Offsets in minutes become hours for the code: 180 gives `GMT+3` and -300 gives `GMT-5`,
    // where the minus comes from the number itself. Zero gets a plus sign, and a half hour stays a
    // decimal, so 330 gives `GMT+5.5`.
    const hours = zone.offsetMin / 60;
    // `offsetMin` stays the standard offset all year; the 60 minutes of summer are told apart from
    // it and go with the dates.
    return {
      timeZoneId: zone.id,
      timeZoneCode: `GMT${hours < 0 ? '' : '+'}${hours}`,
      offsetMin: zone.offsetMin,
      adjustOffsetMin: summer ? 60 : 0,
      startDate: summer ? dateText(summer.start) : '',
      endDate: summer ? dateText(summer.end) : '',
    };
  });
}

/**
 * Writes the UTC day of a time in milliseconds as eight digits: `2024-03-10T07:00:00.000Z` becomes
 * `20240310`. The local day of the zone may differ when the time lies close to midnight.
 */
function dateText(time: number): string {
  return new Date(time).toISOString().slice(0, 10).replaceAll('-', '');
}
