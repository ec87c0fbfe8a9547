/*
 * Holds the news sources and categories and names a provider for each exchange it is given.
 * Descriptions are bilingual and are resolved when the segments are built.
 */
import { BilingualRecord } from '../text';

/** `NEWS_SRC`: where news come from. */
export const newsSources: readonly BilingualRecord[] = [
  { id: 'SIM', description: { EN: 'Harbour News', AR: 'أخبار الميناء' }, longDesc: { EN: 'Harbour News Agency', AR: 'وكالة أخبار الميناء' } },
  { id: 'GWIRE', description: { EN: 'Gulf Wire', AR: 'برقية الخليج' }, longDesc: { EN: 'Gulf Business Wire', AR: 'برقية أعمال الخليج' } },
]; // prettier-ignore

/** `NPD`: the provider whose news belong to an exchange. */
export function newsProviders(exchangeCodes: readonly string[]): BilingualRecord[] {
  // Every exchange gets the same provider, whose id must also exist among the sources above. An
  // empty list of codes gives no records.
  return exchangeCodes.map(exchangeCode => ({
    provider: 'SIM',
    exchangeCode,
    description: { EN: 'Harbour News', AR: 'أخبار الميناء' },
  }));
}

/** `NEWS_CAT`. */
export const newsCategories: readonly BilingualRecord[] = [
  { id: 'COMP', description: { EN: 'Companies', AR: 'شركات' }, defaultCat: '1' },
  { id: 'MKT', description: { EN: 'Markets', AR: 'أسواق' }, defaultCat: '0' },
  { id: 'ECO', description: { EN: 'Economy', AR: 'اقتصاد' }, defaultCat: '0' },
  { id: 'COMM', description: { EN: 'Commodities', AR: 'سلع' }, defaultCat: '0' },
];
