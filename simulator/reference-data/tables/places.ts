/*
 * Lists countries and regions for the segments and finds the investment region of a country. One
 * table of country rows feeds both the full country list and the list of bond issuers, so a
 * country is added in one place. Regions refer to countries by code in comma-separated text.
 */
import { BilingualRecord, described } from '../text';

type CountryRow = readonly [code: string, english: string, arabic: string];

/**
 * `GO` is no country but stands for the whole world. A watchlist uses it as its country code,
 * while the issuer list filters it out.
 */
const countryRows: readonly CountryRow[] = [
  ['AE', 'United Arab Emirates', 'الإمارات العربية المتحدة'],
  ['BH', 'Bahrain', 'البحرين'],
  ['CH', 'Switzerland', 'سويسرا'],
  ['CN', 'China', 'الصين'],
  ['DE', 'Germany', 'ألمانيا'],
  ['EG', 'Egypt', 'مصر'],
  ['FR', 'France', 'فرنسا'],
  ['GB', 'United Kingdom', 'المملكة المتحدة'],
  ['GO', 'Global', 'عالمي'],
  ['HK', 'Hong Kong', 'هونغ كونغ'],
  ['IN', 'India', 'الهند'],
  ['JO', 'Jordan', 'الأردن'],
  ['JP', 'Japan', 'اليابان'],
  ['KW', 'Kuwait', 'الكويت'],
  ['LU', 'Luxembourg', 'لوكسمبورغ'],
  ['OM', 'Oman', 'عُمان'],
  ['QA', 'Qatar', 'قطر'],
  ['SA', 'Saudi Arabia', 'المملكة العربية السعودية'],
  ['US', 'United States', 'الولايات المتحدة'],
];

/** `CNT`. */
export const countries: readonly BilingualRecord[] = countryRows.map(([countryCode, EN, AR]) => ({
  countryCode,
  countryName: { EN, AR },
}));

/** `ISUR_CNT`: countries of bond issuers. */
export const issuerCountries = described(countryRows.filter(([code]) => code !== 'GO'));

/** `RD`: regions of the screener with their countries. */
export const regions: readonly BilingualRecord[] = [
  { id: 'GCC', description: { EN: 'Gulf states', AR: 'دول الخليج' }, countryList: 'KW,SA,AE,QA,BH,OM' },
  { id: 'MENA', description: { EN: 'Middle East', AR: 'الشرق الأوسط' }, countryList: 'KW,SA,AE,QA,BH,OM,EG,JO' },
  { id: 'NAM', description: { EN: 'North America', AR: 'أمريكا الشمالية' }, countryList: 'US' },
  { id: 'EUR', description: { EN: 'Europe', AR: 'أوروبا' }, countryList: 'GB,DE,FR,CH,LU' },
  { id: 'ASIA', description: { EN: 'Asia', AR: 'آسيا' }, countryList: 'JP,CN,HK,IN' },
];

/** `REG`: regions in which store products invest. */
export const investmentRegions = described([
  ['GCC', 'Gulf states', 'دول الخليج'],
  ['GLOBAL', 'Global', 'عالمي'],
  ['NAM', 'North America', 'أمريكا الشمالية'],
  ['EUR', 'Europe', 'أوروبا'],
  ['ASIA', 'Asia', 'آسيا'],
  ['EM', 'Emerging markets', 'الأسواق الناشئة'],
]);

/** The narrowest of these regions in which a country lies. */
export function regionOf(country: string): string {
  // The first match wins, so `GCC` has to stand before `MENA`, which contains the same six
  // countries: `KW` gives `GCC`. Splitting the text compares whole codes instead of parts of it.
  const region = regions.find(({ countryList }) => String(countryList).split(',').includes(country));
  // The screener has regions that store products lack. `EG` is found in `MENA`, which is not an
  // investment region, and so becomes `EM`. A country found in no region, such as `GO`, ends there
  // too.
  return investmentRegions.some(({ id }) => id === region?.['id']) ? String(region?.['id']) : 'EM';
}
