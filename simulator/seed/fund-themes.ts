import type { Text } from '../market/exchange';

/** What a fund invests in. */
export interface Theme {
  readonly code: string;
  readonly name: Text;
  /** Third type level as an exchange traded fund: 511 countries, 512 a sector, 513 bonds, 514 commodities. */
  readonly level3: number;
  /** Code of `REG`. */
  readonly region: string;
  /** Where the money lies, most of it first. Commodities lie nowhere: these are the homes of their producers. */
  readonly countries: readonly string[];
  /** Codes of `GICSL1`, the largest first. */
  readonly sectors: readonly string[];
  /** Usual move of a day: 0.01 is 1 %. */
  readonly volatility: number;
}

type ThemeRow = readonly [string, string, string, number, string, string, string, number];

const rows: readonly ThemeRow[] = [
  ['GULF', 'Gulf', 'الخليج', 511, 'GCC', 'SA KW AE QA', '40 10 50 60', 0.005],
  ['USAX', 'America', 'أمريكا', 511, 'NAM', 'US', '45 35 40 25 20', 0.0054],
  ['EURO', 'Europe', 'أوروبا', 511, 'EUR', 'GB FR DE CH', '40 20 30 35', 0.0056],
  ['ASIA', 'Asia', 'آسيا', 511, 'ASIA', 'JP CN IN HK', '45 40 25 20', 0.0072],
  ['JAPN', 'Japan', 'اليابان', 511, 'ASIA', 'JP', '20 25 45 40', 0.0068],
  ['EMRG', 'Emerging Markets', 'الأسواق الناشئة', 511, 'EM', 'CN IN SA EG', '40 45 10 15', 0.011],
  ['TECH', 'Technology', 'التقنية', 512, 'GLOBAL', 'US JP DE', '45', 0.0115],
  ['HLTH', 'Health', 'الصحة', 512, 'GLOBAL', 'US CH GB', '35', 0.0055],
  ['ENRG', 'Energy', 'الطاقة', 512, 'GLOBAL', 'US SA GB FR', '10', 0.0105],
  ['BANK', 'Banking', 'المصارف', 512, 'GLOBAL', 'US GB SA KW', '40', 0.0075],
  ['WATR', 'Water', 'المياه', 512, 'GLOBAL', 'US FR GB', '55 20', 0.005],
  ['FOOD', 'Food', 'الغذاء', 512, 'GLOBAL', 'US CH FR', '30', 0.0043],
  ['GOVT', 'Government Bond', 'السندات الحكومية', 513, 'GLOBAL', 'US GB DE SA', '', 0.0014],
  ['CORP', 'Corporate Bond', 'سندات الشركات', 513, 'GLOBAL', 'US GB DE FR', '', 0.0026],
  ['SUKK', 'Sukuk', 'الصكوك', 513, 'GCC', 'SA AE QA', '', 0.0024],
  ['GOLD', 'Gold', 'الذهب', 514, 'GLOBAL', 'US', '15', 0.0074],
  ['METL', 'Metals', 'المعادن', 514, 'GLOBAL', 'US', '15', 0.0102],
  ['CROP', 'Harvest', 'المحاصيل', 514, 'GLOBAL', 'US', '30', 0.0104],
  ['INFR', 'Infrastructure', 'البنية التحتية', 512, 'GLOBAL', 'US GB SA', '20 55', 0.0048],
];

export const themes: readonly Theme[] = rows.map(themeOf);

/** Of the two funds that hold a little of everything. */
export const worldShares = themeOf(['WRLD', 'World', 'العالم', 511, 'GLOBAL', 'US JP GB CN', '45 40 35 20', 0.0052]);
export const worldBonds = themeOf(['BNDX', 'Bond', 'السندات', 513, 'GLOBAL', 'US GB DE SA', '', 0.0016]);

function themeOf([code, EN, AR, level3, region, countries, sectors, volatility]: ThemeRow): Theme {
  return {
    code,
    level3,
    region,
    volatility,
    name: { EN, AR },
    countries: countries.split(' '),
    sectors: sectors.split(' ').filter(sector => sector !== ''),
  };
}
