import { NewsSentimentRecord } from '@protocol/price/research-records';

type Figure = 'buzz' | 'buzzWeeklyAverage' | 'buzzArticleLastWeek' | 'companyNewsScore' | 'newsSentimentBulishPersent';

export type SentimentFigures = NewsSentimentRecord & Required<Pick<NewsSentimentRecord, Figure>>;

/** Of a company that is hardly written about nobody knows the tone: there are only counts. */
export function hasFigures(record: NewsSentimentRecord | undefined): record is SentimentFigures {
  const { buzz, buzzWeeklyAverage, buzzArticleLastWeek, companyNewsScore, newsSentimentBulishPersent } = record ?? {};
  const needed = [buzz, buzzWeeklyAverage, buzzArticleLastWeek, companyNewsScore, newsSentimentBulishPersent];
  return needed.every(figure => typeof figure === 'number');
}
