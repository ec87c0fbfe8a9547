/*
 * Holds the fixed tables about research: categories and sub-categories of documents, technical
 * indicators, and the firms, actions and grades of analysts. Categories are kept as short rows and
 * expanded into records with a `longDesc`, whereas the other tables go through `described` and
 * carry a `description`. All texts remain bilingual here and are resolved when the segments are
 * built.
 */
import { BilingualRecord, described } from '../text';

/**
 * Columns are read by position and all are strings, so the compiler does not notice English and
 * Arabic in the wrong order.
 */
type NamedRow = readonly [id: string, english: string, arabic: string];
/**
 * `parent` is the second column, ahead of the texts, and becomes `companyId` in the record.
 */
type SubCategoryRow = readonly [id: string, parent: string, english: string, arabic: string];

/**
 * These ids are what the sub-categories below point to; renumbering one means changing its
 * children as well.
 */
const categoryRows: readonly NamedRow[] = [
  ['1', 'Equity research', 'أبحاث الأسهم'],
  ['2', 'Technical research', 'أبحاث فنية'],
  ['3', 'Strategy and economy', 'الاستراتيجية والاقتصاد'],
  ['4', 'Daily reports', 'تقارير يومية'],
  ['5', 'Real-time advisories', 'توصيات فورية'],
];

/**
 * The second column must be an id from `categoryRows`, which no type enforces. Row `12` with
 * parent `1` is an earnings preview below equity research.
 */
const subCategoryRows: readonly SubCategoryRow[] = [
  ['11', '1', 'Company report', 'تقرير شركة'],
  ['12', '1', 'Earnings preview', 'توقعات الأرباح'],
  ['21', '2', 'Chart of the day', 'رسم اليوم'],
  ['31', '3', 'Market outlook', 'نظرة على السوق'],
  ['41', '4', 'Morning note', 'نشرة الصباح'],
  ['51', '5', 'Call to trade', 'توصية تداول'],
];

/** `DCAT`. */
export const researchCategories: readonly BilingualRecord[] = categoryRows.map(([id, EN, AR]) => ({
  id,
  longDesc: { EN, AR },
}));

/** `DSCAT`; `companyId` is the category above. */
export const researchSubCategories: readonly BilingualRecord[] = subCategoryRows.map(([id, companyId, EN, AR]) => ({
  id,
  companyId,
  longDesc: { EN, AR },
}));

/** `IND`: indicators that signals name. */
export const technicalIndicators = described([
  ['RSI', 'Relative strength index', 'مؤشر القوة النسبية'],
  ['MACD', 'Moving average convergence', 'تقارب وتباعد المتوسطات'],
  ['SMA', 'Simple moving average', 'المتوسط المتحرك البسيط'],
  ['EMA', 'Exponential moving average', 'المتوسط المتحرك الأسي'],
  ['BOLINGER', 'Bollinger bands', 'نطاقات بولينجر'],
  ['CCI', 'Commodity channel index', 'مؤشر قناة السلع'],
  ['MOM', 'Momentum', 'الزخم'],
  ['SAR', 'Parabolic stop and reverse', 'نظام التوقف والانعكاس'],
  ['WLR', 'Williams %R', 'مؤشر وليامز'],
  ['OBV', 'On-balance volume', 'حجم التوازن'],
]);

/** `AC`: firms whose analysts rate shares. */
export const analystFirms = described([
  ['1', 'Lighthouse Research', 'المنارة للأبحاث'],
  ['2', 'Northline Securities', 'نورث لاين للأوراق المالية'],
  ['3', 'Dunes Capital', 'الكثبان كابيتال'],
]);

/** `AA`. */
export const analystActions = described([
  ['1', 'Upgrade', 'رفع التقييم'],
  ['2', 'Downgrade', 'خفض التقييم'],
  ['3', 'Reiterated', 'تأكيد التقييم'],
  ['4', 'Initiated', 'بدء التغطية'],
]);

/** `AG`. */
export const analystGrades = described([
  ['0', 'Strong sell', 'بيع قوي'],
  ['1', 'Sell', 'بيع'],
  ['2', 'Hold', 'احتفاظ'],
  ['3', 'Buy', 'شراء'],
  ['4', 'Strong buy', 'شراء قوي'],
]);
