import { AssetClassTypes } from '@protocol/codes/instruments';
import { SeededRandom } from '../clock/random';
import { Text } from '../market/exchange';
import { Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

type Theme = readonly [code: string, english: string, arabic: string, level3: number];

/** What a fund invests in; the last number is its third type level as an exchange traded fund. */
const themes: readonly Theme[] = [
  ['GULF', 'Gulf', 'الخليج', 511],
  ['USAX', 'America', 'أمريكا', 511],
  ['EURO', 'Europe', 'أوروبا', 511],
  ['ASIA', 'Asia', 'آسيا', 511],
  ['JAPN', 'Japan', 'اليابان', 511],
  ['EMRG', 'Emerging Markets', 'الأسواق الناشئة', 511],
  ['TECH', 'Technology', 'التقنية', 512],
  ['HLTH', 'Health', 'الصحة', 512],
  ['ENRG', 'Energy', 'الطاقة', 512],
  ['BANK', 'Banking', 'المصارف', 512],
  ['WATR', 'Water', 'المياه', 512],
  ['FOOD', 'Food', 'الغذاء', 512],
  ['GOVT', 'Government Bond', 'السندات الحكومية', 513],
  ['CORP', 'Corporate Bond', 'سندات الشركات', 513],
  ['SUKK', 'Sukuk', 'الصكوك', 513],
  ['GOLD', 'Gold', 'الذهب', 514],
  ['METL', 'Metals', 'المعادن', 514],
  ['CROP', 'Harvest', 'المحاصيل', 514],
  ['INFR', 'Infrastructure', 'البنية التحتية', 512],
];

type Style = readonly [letter: string, english: string, arabic: string];

const etfStyles: readonly Style[] = [
  ['', 'ETF', 'صندوق متداول'],
  ['D', 'Dividend ETF', 'صندوق التوزيعات'],
];

const strategyStyles: readonly (readonly [...Style, level3: number])[] = [
  ['G', 'Growth', 'نمو', 521],
  ['I', 'Income', 'دخل', 522],
  ['B', 'Balanced', 'توازن', 523],
];

const types = {
  etf: { EN: 'Exchange traded fund', AR: 'صندوق مؤشر متداول' },
  strategy: { EN: 'Investment strategy', AR: 'استراتيجية استثمار' },
  fund: { EN: 'Mutual fund', AR: 'صندوق استثمار' },
} as const satisfies Record<string, Text>;

interface Etf {
  readonly symbolCode: string;
  readonly shortDesc: Text;
  readonly tcl3: number;
  readonly startPrice: number;
}

function etfs(random: SeededRandom): Etf[] {
  const named: Etf[] = [
    { symbolCode: 'WRLD', shortDesc: { EN: 'World ETF', AR: 'صندوق العالم' }, tcl3: 511, startPrice: 84.1 },
    { symbolCode: 'BNDX', shortDesc: { EN: 'Bond ETF', AR: 'صندوق السندات' }, tcl3: 513, startPrice: 52.4 },
  ];
  const others = etfStyles.flatMap(([letter, EN, AR]) =>
    themes.map(([code, theme, themeArabic, tcl3]) => ({
      symbolCode: code + letter,
      shortDesc: { EN: `${theme} ${EN}`, AR: `${AR} ${themeArabic}` },
      tcl3,
      startPrice: random.between(18, 220),
    })),
  );
  return [...named, ...others];
}

function etfListings(random: SeededRandom, today: number): Listing[] {
  return etfs(random).map(({ startPrice, ...etf }, index) =>
    list(
      exchangeOf('NSDQ'),
      today,
      { ...etf, assetClass: AssetClassTypes.ETF, tcl1: 8, tcl2: 51, companyNumber: 200 + index, typeName: types.etf },
      {
        source: { kind: 'walk' },
        startPrice,
        volatility: etf.tcl3 === 513 ? 0.003 : 0.009,
        dailyVolume: random.integer(60_000, 2_000_000),
        dailyTrades: random.integer(60, 500),
      },
    ),
  );
}

function strategyListings(random: SeededRandom, today: number): Listing[] {
  return strategyStyles.flatMap(([letter, english, arabic, tcl3], style) =>
    themes.slice(0, 5).map(([code, theme, themeArabic], index) =>
      list(
        exchangeOf('CFSFUNDS'),
        today,
        {
          symbolCode: `S${letter}${code}`,
          shortDesc: { EN: `${theme} ${english} Strategy`, AR: `استراتيجية ${arabic} ${themeArabic}` },
          assetClass: AssetClassTypes.InvestmentStrategy,
          tcl1: 8,
          tcl2: 52,
          tcl3,
          companyNumber: 300 + style * 5 + index,
          typeName: types.strategy,
          equityMinQty: 0.0001,
        },
        fundModel(random),
      ),
    ),
  );
}

function fundListings(random: SeededRandom, today: number): Listing[] {
  return Array.from({ length: 30 }, (_, index) => {
    const [code, theme, themeArabic, level3] = themes[index % themes.length] ?? themes[0] ?? ['', '', '', 0];
    const series = index < themes.length ? 'A' : 'B';
    return list(
      exchangeOf('CFSFUNDS'),
      today,
      {
        symbolCode: `F${code}${series}`,
        shortDesc: { EN: `${theme} Fund ${series}`, AR: `صندوق ${themeArabic} ${series}` },
        assetClass: AssetClassTypes.MutualFund,
        tcl1: 5,
        tcl2: level3 === 513 ? 32 : index % 4 === 3 ? 33 : 31,
        companyNumber: 400 + index,
        typeName: types.fund,
        equityMinQty: 0.0001,
      },
      fundModel(random),
    );
  });
}

function fundModel(random: SeededRandom): Listing['model'] {
  return {
    source: { kind: 'fund' },
    startPrice: random.between(8, 160),
    volatility: random.between(0.002, 0.009),
    dailyVolume: 0,
    dailyTrades: 0,
  };
}

/** Exchange traded funds, managed strategies and mutual funds. */
export function managedListings(random: SeededRandom, today: number): Listing[] {
  return [...etfListings(random, today), ...strategyListings(random, today), ...fundListings(random, today)];
}
