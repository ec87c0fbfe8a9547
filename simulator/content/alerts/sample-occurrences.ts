/*
 * Supplies made-up details for alerts that are demonstrated rather than set off by a trade. The
 * dates follow the given time and the news sample follows the given article; the rest is fixed.
 */
import { AlertTypeCode } from '@protocol/codes/alerts';
import { OrderSides } from '@protocol/codes/orders';
import type { AlertOccurrence } from '@protocol/price/alert-records';
import type { Article } from '../news-archive';

const DAY_MS = 86_400_000;

/** What alerts say that nothing in this market sets off. */
export function sampleOccurrence(
  type: AlertTypeCode,
  now: number,
  article: Article | undefined,
): Partial<AlertOccurrence> {
  // Eight digits, counted in UTC: on 9 March 2024 this gives 20240310.
  const tomorrow = new Date(now + DAY_MS).toISOString().slice(0, 10).replaceAll('-', '');
  const samples: Readonly<Partial<Record<AlertTypeCode, Partial<AlertOccurrence>>>> = {
    [AlertTypeCode.Earnings]: { date: tomorrow },
    [AlertTypeCode.News]: article && { title: article.title.EN, id: article.id },
    [AlertTypeCode.Options]: { expiryDate: tomorrow },
    [AlertTypeCode.AnalystRating]: { firm: '1', grade: '1' },
    [AlertTypeCode.SupportResistanceBreaking]: { early: false, breakOut: true, sr: 1 },
    [AlertTypeCode.TradingSignals]: { patterns: { KEY_LEVEL_BREAKOUT: '1' }, strategy: 'CROSS~LAST/SMA,20' },
    [AlertTypeCode.TradingTransactions]: { side: OrderSides.Buy, quantity: 100, price: 101.5 },
  };
  // A type without a sample, or news without an article, yields an empty record, so the alert
  // still speaks but without details.
  return samples[type] ?? {};
}
