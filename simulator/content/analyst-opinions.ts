/*
 * Invents what analysts and the press say of a company. Numbers come from generators forked by
 * symbol, sector or day, not from one running sequence, so the order in which companies are asked
 * for doesn't matter. Opinion and price target both start from the expected `upside`, which keeps
 * them in line. The news summary is computed from the daily history, so the two agree. Companies
 * listed as lacking analysts or press get empty or reduced answers.
 */
import type {
  AnalystViewRecord,
  NewsSentimentDayRecord,
  NewsSentimentRecord,
  PriceTargetRecord,
  StockRecommendationRecord,
} from '@protocol/price/research-records';
import { SeededRandom } from '../clock/random';
import type { Instrument, SymbolKey } from '../market/instrument';
import { lacks } from './company-gaps';

const SEED = 1729;
const HISTORY_DAYS = 90;
const random = new SeededRandom(SEED);

export interface AnalystOpinion {
  readonly view: Omit<AnalystViewRecord, 'consensusLastUpdated'>;
  readonly recommendation: StockRecommendationRecord;
}

/** No analyst follows the company. */
const silence: AnalystOpinion = {
  view: { analystCount: 0, concensusDisplay: 0 },
  recommendation: { strongBuyRecommendations: 0, buy: 0, holdings: 0, sell: 0, strongSellRecommendations: 0 },
};

/** Analysts like a share the more, the further its price is expected to rise. */
export function analystOpinion(key: SymbolKey, upside: number): AnalystOpinion {
  if (lacks(key, 'analysts')) return silence;
  const drawn = random.fork(key);
  // Indexed by rating, from 0 for strong sell over 2 for hold to 4 for strong buy.
  const counts = [0, 0, 0, 0, 0];
  const analystCount = drawn.integer(5, 30);
  for (let analyst = 0; analyst < analystCount; analyst++) {
    // Without upside the ratings centre on hold; an upside of 0.25 moves the centre by 2 to strong
    // buy. The normal draw spreads single analysts around it.
    const mood = Math.round(2 + upside * 8 + drawn.normal() * 0.8);
    // The spread can leave the scale, so what lies outside counts as the nearest end.
    const rating = Math.min(4, Math.max(0, mood));
    counts[rating] = (counts[rating] ?? 0) + 1;
  }
  const [strongSell = 0, sell = 0, hold = 0, buy = 0, strongBuy = 0] = counts;
  // With 2 hold, 5 buy and 3 strong buy the mean is (4 + 15 + 12) / 10 = 3.1: consensus 3, average
  // recommendation 4.1.
  const mean = (sell + 2 * hold + 3 * buy + 4 * strongBuy) / analystCount;
  return {
    view: {
      consensus: Math.round(mean),
      analystCount,
      // From 1, as analysts count.
      averageRecommendation: Number((mean + 1).toFixed(2)),
      concensusDisplay: 1,
    },
    recommendation: {
      strongBuyRecommendations: strongBuy,
      buy,
      holdings: hold,
      sell,
      strongSellRecommendations: strongSell,
    },
  };
}

export function priceTarget(
  { key, decimalPlaces }: Instrument,
  price: number,
  upside: number,
): PriceTargetRecord | undefined {
  if (lacks(key, 'analysts')) return undefined;
  const spread = random.fork(`${key} target`).between(0.05, 0.2);
  // At a price of 100, an upside of 0.1 and a spread of 0.15, the targets are 95, 110 and 125.
  const at = (distance: number) => Number((price * (1 + upside + distance)).toFixed(decimalPlaces));
  return { low: at(-spread), average: at(0), high: at(spread) };
}

/** How the news have spoken of a company and its trade, oldest first; `today` is a day number. */
export function sentimentHistory({ key, sectorCode }: Instrument, today: number): readonly NewsSentimentDayRecord[] {
  if (lacks(key, 'press')) return [];
  return Array.from({ length: HISTORY_DAYS }, (_, index) => {
    // Index 0 is 89 days ago and the last index is today, so the range includes today.
    const date = today - HISTORY_DAYS + 1 + index;
    // Forked per day, so a day keeps its buzz and stories when the window moves on.
    const drawn = random.fork(`${key} ${date}`);
    return {
      date,
      company: wave(key, date),
      sector: wave(sectorCode, date),
      buzz: Number(drawn.between(0.2, 1.6).toFixed(4)),
      stories: drawn.integer(0, 6),
    };
  });
}

/**
 * Expects the history oldest first, as its last entry is taken for today.
 */
export function newsSentiment(
  { key, sectorCode }: Instrument,
  history: readonly NewsSentimentDayRecord[],
): NewsSentimentRecord {
  if (history.length === 0) {
    const oneMonthCount = random.fork(`${key} stories`).integer(0, 2);
    // Without press a few stories are still counted, and three months always have one more than
    // the last.
    return { sectorCode, oneMonthCount, threeMonthCount: oneMonthCount + 1, isFHDataAvailable: false };
  }
  // A history shorter than `days` is summed whole.
  const stories = (days: number) => history.slice(-days).reduce((sum, day) => sum + day.stories, 0);
  const today = history.at(-1);
  const bullish = today?.company ?? 0.5;
  return {
    buzz: today?.buzz ?? 0,
    buzzWeeklyAverage: Number(((stories(HISTORY_DAYS) / HISTORY_DAYS) * 7).toFixed(1)),
    buzzArticleLastWeek: stories(7),
    companyNewsScore: bullish,
    newsSentimentBearishPercent: Number((1 - bullish).toFixed(4)),
    newsSentimentBulishPersent: bullish,
    sectorAverageBulishPersent: today?.sector ?? 0.5,
    sectorCode,
    oneMonthCount: stories(30),
    threeMonthCount: stories(HISTORY_DAYS),
    isFHDataAvailable: true,
  };
}

/** Between 0.2 and 0.8, changing slowly, and the same for the same day. */
function wave(label: string, day: number): number {
  // Forked without the day: the draws below then give one speed and one phase per label, and only
  // `day` moves along the curve. Companies of one sector share its curve.
  const drawn = random.fork(label);
  // The sine keeps the value within 0.3 of 0.5. Divisors of 6 to 20 make a full swing last about
  // 38 to 126 days.
  const value = 0.5 + 0.3 * Math.sin(day / drawn.between(6, 20) + drawn.between(0, 6));
  return Number(value.toFixed(4));
}
