/*
 * Rates shares by their indicators and returns the strongest bullish and bearish ones, once for
 * day bars and once for hourly candles. The request settles which shares are looked at, each gets
 * one record per bar size, and the four lists are then cut from these records. Nothing is kept
 * between requests.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { SignalRecord, SignalsSection } from '@protocol/price/research-records';
import { Indicator, indicatorsOf } from '../../content/indicators';
import { busiestShares } from '../../content/shares';
import type { Instrument } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

const HOUR_MS = 3_600_000;
const ROWS = 10;
/** Of an exchange only the shares that are traded most are looked at. */
const WATCHED_SHARES = 60;

/** What indicators say of shares at the end of the last day and of the last hour. */
export function signals(market: Market): MetaHandler {
  return request => {
    const instruments = wantedShares(market, request);
    if (instruments.length === 0) return nothingFound;
    const daily = records(instruments, ({ key }) => market.dayBars(key));
    const hourly = records(instruments, ({ key }) => market.candles(key, HOUR_MS));
    // The lists stop at ten rows but the total does not: it counts every record that is not
    // neutral, and a share with both a daily and an hourly signal counts twice.
    const SIGNALS: SignalsSection = {
      recentDailyBullishSignals: strongest(daily, 1),
      recentDailyBearishSignals: strongest(daily, -1),
      recentHourlyBullishSignals: strongest(hourly, 1),
      recentHourlyBearishSignals: strongest(hourly, -1),
      totalSignalCount: [...daily, ...hourly].filter(({ value }) => value !== 0).length,
    };
    return { STC: PriceAnswerStatus.Good, SIGNALS };
  };
}

function wantedShares(market: Market, request: PriceRequest): readonly Instrument[] {
  // Named shares go before the exchange. If none of the names is known, the request is treated as
  // one for the exchange.
  const named = splitList(request.SYM).flatMap(key => market.instruments.get(key) ?? []);
  if (named.length > 0) return named;
  return busiestShares(market, splitList(request.EXG), WATCHED_SHARES);
}

/** `value` is the number of indicators that advise to buy, without those that advise to sell. */
function records(
  instruments: readonly Instrument[],
  barsOf: (instrument: Instrument) => readonly Bar[],
): readonly SignalRecord[] {
  return instruments.map(instrument => {
    const closes = barsOf(instrument).map(({ close }) => close);
    const last = indicatorsOf(closes);
    // The session before is the same series without its last bar, so for candles it means the
    // previous hour and not the previous day.
    const previous = indicatorsOf(closes.slice(0, -1));
    // With 5 indicators for buying and 2 for selling the value is 3. Equal numbers give 0, and
    // such a share appears in no list.
    return {
      exchangeCode: instrument.exchangeCode,
      symbolCode: instrument.symbolCode,
      value: names(last, 'BUY').length - names(last, 'SELL').length,
      buyIndicatorsLastSession: names(last, 'BUY').join(),
      sellIndicatorsLastSession: names(last, 'SELL').join(),
      buyIndicatorsPrevSession: names(previous, 'BUY').join(),
      sellIndicatorsPrevSession: names(previous, 'SELL').join(),
    };
  });
}

function names(indicators: readonly Indicator[], action: Indicator['action']): readonly string[] {
  return indicators.filter(indicator => indicator.action === action).map(({ name }) => name);
}

/** The strongest first, with the strength as a positive number. */
function strongest(all: readonly SignalRecord[], direction: 1 | -1): readonly SignalRecord[] {
  // The direction turns a bearish -4 into 4, so one filter and one order serve both sides. The
  // records are copied first, because the same ones are used for the other direction and for the
  // total.
  return all
    .map(record => ({ ...record, value: record.value * direction }))
    .filter(({ value }) => value > 0)
    .sort((one, other) => other.value - one.value)
    .slice(0, ROWS);
}
