/*
 * Answers two questions about valuation and return, without keeping state between requests. The
 * first handler collects the ratios of the held instruments and of the shares of an exchange, and
 * sums up the former by mean and the latter by median. The second takes the day bars of an index
 * from the start of a period and measures each close against the first of them.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import { periodStart } from '../../accounts/reports/periods';
import { wireDate } from '../../accounts/times';
import type { Clock } from '../../clock/clock';
import type { CompanyBook, CompanyRatios } from '../../content/company-figures';
import { sharesOf } from '../../content/shares';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';
import { rounded } from '../../market/rounded';

const DAY_MS = 86_400_000;

/** Valuation of what a customer holds, on average, beside the median of an exchange. */
export function holdingRatios(market: Market, companies: CompanyBook): MetaHandler {
  // An instrument without ratios drops out here, so it adds nothing to a sum and does not raise
  // the divisor.
  const ratiosOf = (instruments: readonly Instrument[]): readonly CompanyRatios[] =>
    instruments.flatMap(instrument => companies.ratiosOf(instrument) ?? []);
  return request => {
    const keys = textsOf(request.APM?.['PRTF_SYM']).flatMap(splitList);
    const held = ratiosOf(keys.flatMap(key => market.instruments.get(key) ?? []));
    const listed = ratiosOf(sharesOf(market, textsOf(request.APM?.['EXG'])));
    // One side with figures is enough for an answer; the ratios of the empty side are then 0.
    if (held.length === 0 && listed.length === 0) return nothingFound;
    const RATIOS = {
      portfolioPER: mean(pricesForProfit(held)),
      portfolioPBR: mean(held.map(({ priceBook }) => priceBook)),
      portfolioDY: mean(held.map(({ dividendYield }) => dividendYield)),
      exchangePER: median(pricesForProfit(listed)),
      exchangePBR: median(listed.map(({ priceBook }) => priceBook)),
      exchangeDY: median(listed.map(({ dividendYield }) => dividendYield)),
    };
    return { STC: PriceAnswerStatus.Good, RATIOS };
  };
}

/** Companies that make losses have none. */
function pricesForProfit(companies: readonly CompanyRatios[]): readonly number[] {
  // A ratio of exactly 0 is left out too, so this figure can rest on fewer companies than the two
  // beside it.
  return companies.map(({ priceEarnings }) => priceEarnings).filter(value => value > 0);
}

/** How an index did over a period, in per cent, day by day. */
export function indexPerformance(clock: Clock, market: Market): MetaHandler {
  return request => {
    const [key = ''] = textsOf(request.APM?.['INDEX_SYM']);
    // Cuts the time to midnight UTC, the start of the current day.
    const today = Math.floor(clock.now() / DAY_MS) * DAY_MS;
    const start = periodStart(request.APM?.['PERIOD'], today);
    const bars = market.instruments.has(key) ? market.dayBars(key).filter(({ time }) => time >= start) : [];
    const [first] = bars;
    if (!first) return nothingFound;
    // The first bar is its own base, so the history opens at 0; closes of 200 and then 210 give 0
    // and 5.
    const INDEX_PER_HIST = bars.map(({ time, close }) => ({
      date: time / DAY_MS,
      value: rounded((close / first.close - 1) * 100, 2),
    }));
    const indexRatio = INDEX_PER_HIST.at(-1)?.value ?? 0;
    // The starting date is that of the period, which can lie before the first bar.
    const INDEX_PER = { indexRatio, startingDate: wireDate(start), endDate: wireDate(today) };
    return { STC: PriceAnswerStatus.Good, INDEX_PER, INDEX_PER_HIST };
  };
}

function mean(values: readonly number[]): number {
  // The divisor is at least 1, so an empty list gives 0 instead of NaN.
  return rounded(values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length), 4);
}

function median(values: readonly number[]): number {
  // Sorts a copy, as the input is read-only. An even count takes the upper of the two middle
  // values: 10, 20, 30 and 40 give 30.
  return rounded(values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0, 4);
}
