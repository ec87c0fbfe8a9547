/*
 * Holds two levels of sectors and shapes them into records for three segments. Both levels pass
 * through the same function, which reads the parent from the code itself, so no separate column
 * links a group to its sector. The first level is also repeated for each exchange, in a different
 * form of record.
 */
import { BilingualRecord } from '../text';

type SectorRow = readonly [code: string, english: string, arabic: string];

/**
 * These two-digit codes are the parents of the groups below and the entries repeated for each
 * exchange.
 */
const levelOne: readonly SectorRow[] = [
  ['10', 'Energy', 'الطاقة'],
  ['15', 'Materials', 'المواد الأساسية'],
  ['20', 'Industrials', 'الصناعة'],
  ['25', 'Consumer discretionary', 'السلع الكمالية'],
  ['30', 'Consumer staples', 'السلع الأساسية'],
  ['35', 'Health care', 'الرعاية الصحية'],
  ['40', 'Financials', 'الخدمات المالية'],
  ['45', 'Information technology', 'تقنية المعلومات'],
  ['50', 'Communication services', 'خدمات الاتصالات'],
  ['55', 'Utilities', 'المرافق العامة'],
  ['60', 'Real estate', 'العقارات'],
];

/**
 * The first two digits have to be a code of `levelOne`, since the link between group and sector
 * rests on them alone.
 */
const levelTwo: readonly SectorRow[] = [
  ['1010', 'Energy producers', 'منتجو الطاقة'],
  ['1510', 'Basic materials', 'المواد الخام'],
  ['2010', 'Capital goods', 'السلع الرأسمالية'],
  ['2020', 'Commercial services', 'الخدمات التجارية'],
  ['2030', 'Transportation', 'النقل'],
  ['2510', 'Vehicles and parts', 'المركبات وقطعها'],
  ['2520', 'Durables and apparel', 'السلع المعمرة والملابس'],
  ['2530', 'Consumer services', 'خدمات المستهلك'],
  ['2550', 'Retail', 'التجزئة'],
  ['3010', 'Food retail', 'تجزئة الأغذية'],
  ['3020', 'Food and beverage', 'الأغذية والمشروبات'],
  ['3510', 'Medical equipment', 'المعدات الطبية'],
  ['3520', 'Pharmaceuticals', 'الأدوية'],
  ['4010', 'Banks', 'البنوك'],
  ['4020', 'Financial services', 'الخدمات المالية المتنوعة'],
  ['4030', 'Insurance', 'التأمين'],
  ['4510', 'Software', 'البرمجيات'],
  ['4520', 'Hardware', 'الأجهزة'],
  ['4530', 'Semiconductors', 'أشباه الموصلات'],
  ['5010', 'Telecommunication', 'الاتصالات'],
  ['5020', 'Media', 'الإعلام'],
  ['5510', 'Utilities', 'المرافق العامة'],
  ['6010', 'Property companies', 'الشركات العقارية'],
  ['6020', 'Property management', 'إدارة العقارات'],
];

function sectorRecord([code, EN, AR]: SectorRow): BilingualRecord {
  // The first two digits name the sector: `4510` gets section `45`, and a first-level code such as
  // `45` names itself. There is one wording per sector, so the short and long descriptions are
  // equal.
  return { code, section: code.slice(0, 2), shortDesc: { EN, AR }, longDesc: { EN, AR } };
}

/** `GICSL1`: the sectors that symbols name in `sectorCode`. */
export const sectors = levelOne.map(sectorRecord);

/** `GICSL2`: industry groups; `section` is their sector. */
export const industryGroups = levelTwo.map(sectorRecord);

/** `SECT`: the same sectors for each exchange that lists shares. */
export function sectorsByExchange(exchangeCodes: readonly string[]): BilingualRecord[] {
  // Gives every pair of exchange and sector, grouped by exchange: two exchanges and eleven sectors
  // make 22 records. The code is called `id` here, not `code` as in the other two segments.
  return exchangeCodes.flatMap(exchangeCode =>
    levelOne.map(([id, EN, AR]) => ({ exchangeCode, id, description: { EN, AR } })),
  );
}
