import { issuers as bondIssuers } from '../../seed/instruments-bonds';
import { BilingualRecord, described } from '../text';

/** `RISK`: risk classes of store products. */
export const riskClasses = described([
  ['1', 'Low', 'منخفضة'],
  ['2', 'Moderate low', 'منخفضة إلى متوسطة'],
  ['3', 'Moderate', 'متوسطة'],
  ['4', 'Moderate high', 'متوسطة إلى مرتفعة'],
  ['5', 'High', 'مرتفعة'],
]);

/** `STRG_GOAL`. */
export const investmentGoals = described([
  ['1', 'Capital growth', 'نمو رأس المال'],
  ['2', 'Regular income', 'دخل منتظم'],
  ['3', 'Capital preservation', 'حماية رأس المال'],
]);

/** `STRG_STYLE`. */
export const strategyStyles = described([
  ['1', 'Active', 'نشط'],
  ['2', 'Passive', 'غير نشط'],
  ['3', 'Thematic', 'موضوعي'],
  ['4', 'Buy and hold', 'الشراء والاحتفاظ'],
]);

/** `RATING`. */
export const bondRatings = described([
  ['1', 'Investment grade', 'درجة استثمارية'],
  ['2', 'Below investment grade', 'دون الدرجة الاستثمارية'],
]);

/** `CMP_TYPE`: kinds of bond issuers, by the numbers of the store's filter. */
export const issuerTypes = described([
  ['4', 'Government', 'حكومي'],
  ['19', 'Company', 'شركات'],
]);

/** `ISSUER`: issuers by company id. */
export const issuers: readonly BilingualRecord[] = bondIssuers.map(({ id, name }) => ({ id, description: name }));

/** `MGR_PRV`: providers of store products. */
export const storeProviders = [
  { id: 'WEINVEST', shortDesc: { EN: 'Harbour Invest', AR: 'الميناء للاستثمار' }, country: 'KW' },
  { id: 'DUNES', shortDesc: { EN: 'Dunes Asset Management', AR: 'الكثبان لإدارة الأصول' }, country: 'AE' },
  { id: 'NORTHLINE', shortDesc: { EN: 'Northline Funds', AR: 'نورث لاين للصناديق' }, country: 'US' },
] as const satisfies readonly BilingualRecord[];
