import { BilingualRecord, described } from '../text';

/** `AST`: asset classes, by the numbers of the wire. */
export const assetClasses = described([
  ['1', 'Equities', 'أسهم'],
  ['2', 'Warrants', 'أذونات شراء'],
  ['3', 'Options', 'خيارات'],
  ['4', 'Futures', 'عقود آجلة'],
  ['5', 'Mutual funds', 'صناديق استثمار'],
  ['6', 'Fixed income', 'دخل ثابت'],
  ['7', 'Currencies', 'عملات'],
  ['8', 'Indices', 'مؤشرات'],
  ['9', 'Money market', 'سوق النقد'],
  ['10', 'Commodities', 'سلع'],
  ['13', 'Alternatives', 'استثمارات بديلة'],
  ['14', 'Multi-asset', 'أصول متعددة'],
  ['15', 'Real estate', 'عقارات'],
  ['16', 'ETFs', 'صناديق متداولة'],
  ['17', 'Investment strategies', 'استراتيجيات استثمار'],
  ['18', 'Derivatives', 'مشتقات'],
  ['20', 'Crypto', 'عملات رقمية'],
  ['22', 'CFDs', 'عقود الفروقات'],
]);

/** `TCL1`: the first level of the classification of symbols. */
export const levelOneTypes = described([
  ['1', 'Commodities', 'سلع'],
  ['2', 'Currencies', 'عملات'],
  ['3', 'Equities', 'أسهم'],
  ['4', 'Fixed income', 'دخل ثابت'],
  ['5', 'Funds', 'صناديق'],
  ['6', 'Indices', 'مؤشرات'],
  ['7', 'Money market', 'سوق النقد'],
  ['8', 'Traded products', 'منتجات متداولة'],
  ['9', 'Crypto', 'عملات رقمية'],
  ['10', 'CFDs', 'عقود الفروقات'],
]);

/** `TCL2`. */
export const levelTwoTypes = described([
  ['18', 'Common stock', 'أسهم عادية'],
  ['19', 'Preferred stock', 'أسهم ممتازة'],
  ['21', 'Government bond', 'سندات حكومية'],
  ['22', 'Corporate bond', 'سندات شركات'],
  ['23', 'Sukuk', 'صكوك'],
  ['31', 'Equity fund', 'صندوق أسهم'],
  ['32', 'Bond fund', 'صندوق سندات'],
  ['33', 'Balanced fund', 'صندوق متوازن'],
  ['34', 'Commodity fund', 'صندوق سلع'],
  ['41', 'Equity option', 'خيار أسهم'],
  ['51', 'Exchange traded fund', 'صندوق مؤشر متداول'],
  ['52', 'Investment strategy', 'استراتيجية استثمار'],
  ['61', 'Currency pair', 'زوج عملات'],
  ['62', 'Spot metal', 'معدن فوري'],
  ['71', 'Crypto coin', 'عملة رقمية'],
]);

/** `TCL3`. */
export const levelThreeTypes = described([
  ['511', 'Country', 'دولة'],
  ['512', 'Sector', 'قطاع'],
  ['513', 'Bonds', 'سندات'],
  ['514', 'Commodity', 'سلعة'],
  ['521', 'Growth', 'نمو'],
  ['522', 'Income', 'دخل'],
  ['523', 'Balanced', 'متوازن'],
]);

/** `ASTX`: the asset class that a pair of type levels stands for; level two 0 means "any other". */
export const assetClassMapping: readonly BilingualRecord[] = [
  { tcl1: 3, tcl2: 0, assetClass: 1 },
  { tcl1: 8, tcl2: 41, assetClass: 3 },
  { tcl1: 5, tcl2: 0, assetClass: 5 },
  { tcl1: 4, tcl2: 0, assetClass: 6 },
  { tcl1: 2, tcl2: 0, assetClass: 7 },
  { tcl1: 6, tcl2: 0, assetClass: 8 },
  { tcl1: 7, tcl2: 0, assetClass: 9 },
  { tcl1: 1, tcl2: 0, assetClass: 10 },
  { tcl1: 8, tcl2: 51, assetClass: 16 },
  { tcl1: 8, tcl2: 52, assetClass: 17 },
  { tcl1: 9, tcl2: 0, assetClass: 20 },
  { tcl1: 10, tcl2: 0, assetClass: 22 },
];
