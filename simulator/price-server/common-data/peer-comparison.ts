/*
 * Answers a request with up to two sections: return series for a chart and changes over a week, a
 * month and a year for a table. The categories decide which sections are built, and the first part
 * of the token decides whether the group is a base instrument with its peers or the instruments
 * named in the request. Both sections read the same day bars and count back in bars, not in
 * calendar days.
 */
import { PriceAnswerStatus, splitPriceToken } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { PeerTrendRecord } from '@protocol/price/research-records';
import type { CompanyBook } from '../../content/company-figures';
import { industryOf, peersOf } from '../../content/company-peers';
import type { Instrument } from '../../market/instrument';
import type { Bar, Market } from '../../market/market';
import type { Language } from '../../reference-data/text';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';

const DAY_MS = 86_400_000;
const PEER_GROUP = '1';
/**
 * Lengths in bars. Twelve chart months of 21 make 252, the same as a year here, and the chart of a
 * year agrees with the yearly change only while that holds.
 */
const TRADING_DAYS = { week: 5, month: 21, year: 252 } as const;
const DEFAULT_MONTHS = 3;
/** Charts begin where the changes beside them do, so that both end with the same figure. */
const chartMonths: ReadonlyMap<unknown, number> = new Map([
  ['1MO', 1],
  ['3MO', 3],
  ['6MN', 6],
  ['1YR', 12],
]);

/** How companies have done beside each other: the peers of one, or those that the customer names. */
export function peerComparison(market: Market, companies: CompanyBook): MetaHandler {
  const groupOf = (request: PriceRequest, list: string): readonly Instrument[] => {
    const named = textsOf(request.APM?.[list]).flatMap(splitList);
    // Unknown keys drop out, and of those left only the first serves as base.
    const [base] = splitList(request.SYM).flatMap(key => market.instruments.get(key) ?? []);
    // Without a known base even a request for the peer group falls back to the named instruments.
    if (splitPriceToken(request.TKN)[0] !== PEER_GROUP || !base) {
      return named.flatMap(key => market.instruments.get(key) ?? []);
    }
    const peers = peersOf(industryOf(market, companies, base), base);
    // The base comes first, and both sections keep this order.
    return [base, ...peers.map(({ instrument }) => instrument)];
  };
  return (request, { language }) => {
    const categories = textsOf(request.APM?.['CAT']);
    // A period that is absent or unknown to the map gives three months, that is 63 bars.
    const months = chartMonths.get(request.APM?.['PERFORMANCE_PRD']) ?? DEFAULT_MONTHS;
    const ofChart = categories.includes('PERFORMANCE') ? groupOf(request, 'PERFORMANCE_SYM') : [];
    const ofTrend = categories.includes('TREND') ? groupOf(request, 'TREND_SYM') : [];
    if (ofChart.length + ofTrend.length === 0) return nothingFound;
    return {
      STC: PriceAnswerStatus.Good,
      ...(ofChart.length > 0 && { PERFORMANCE: performances(market, ofChart, months * TRADING_DAYS.month) }),
      ...(ofTrend.length > 0 && { TREND: ofTrend.map(instrument => trend(market, instrument, language)) }),
    };
  };
}

/** Return since the start in per cent, a text a day; a pipe also parts exchange and symbol here. */
function performances(market: Market, instruments: readonly Instrument[], days: number): Record<string, string[]> {
  const series = instruments.map(({ key }) => {
    // One bar more than the days asked for, since the first is the base: 21 days take 22 bars. A
    // shorter history is used whole.
    const bars = market.dayBars(key).slice(-days - 1);
    const first = bars[0]?.close ?? 1;
    const points = bars.map(({ time, close }) => `${time / DAY_MS}|${((close / first - 1) * 100).toFixed(2)}`);
    // Only the first tilde is replaced, so NSDQ~ACME becomes NSDQ|ACME.
    return [key.replace('~', '|'), points] as const;
  });
  return Object.fromEntries(series);
}

function trend(market: Market, instrument: Instrument, language: Language): PeerTrendRecord {
  const bars = market.dayBars(instrument.key);
  const { exchangeCode, symbolCode, shortDesc } = instrument;
  return {
    exchangeCode,
    symbolCode,
    name: shortDesc[language],
    week: changeOver(bars, TRADING_DAYS.week),
    month: changeOver(bars, TRADING_DAYS.month),
    year: changeOver(bars, TRADING_DAYS.year),
  };
}

function changeOver(bars: readonly Bar[], days: number): number {
  // For 5 days this is the sixth bar from the end. A shorter history starts at its oldest bar, as
  // the chart does, and no bars at all give a change of 0.
  const start = bars.at(-days - 1)?.close ?? bars[0]?.close ?? 1;
  return Number((((bars.at(-1)?.close ?? start) / start - 1) * 100).toFixed(2));
}
