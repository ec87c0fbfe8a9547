import { SeededRandom } from '../clock/random';
import type { Text } from '../market/exchange';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { sharesOf } from './shares';

const SEED = 1618;
const REPORT_COUNT = 20;
const INTERVAL_MS = 4 * 86_400_000;

export interface ResearchReport {
  /** Also the name of its document: `/reports/r1.pdf`. */
  readonly id: string;
  readonly time: number;
  readonly instrument: Instrument;
  readonly category: string;
  readonly subCategory: string;
  readonly type: Text;
  readonly title: Text;
}

interface ReportKind {
  readonly category: string;
  readonly subCategory: string;
  readonly type: Text;
  readonly title: Text;
}

const kinds: readonly ReportKind[] = [
  {
    category: '1',
    subCategory: '11',
    type: { EN: 'Equity research', AR: 'أبحاث الأسهم' },
    title: { EN: '|NAME|: what the balance sheet tells', AR: '|NAME|: قراءة في الميزانية' },
  },
  {
    category: '2',
    subCategory: '21',
    type: { EN: 'Technical research', AR: 'أبحاث فنية' },
    title: { EN: '|NAME|: chart of the day', AR: '|NAME|: رسم اليوم' },
  },
  {
    category: '3',
    subCategory: '31',
    type: { EN: 'Strategy and economy', AR: 'الاستراتيجية والاقتصاد' },
    title: { EN: 'Market outlook, with a look at |NAME|', AR: 'نظرة على السوق وسهم |NAME|' },
  },
  {
    category: '5',
    subCategory: '51',
    type: { EN: 'Weekly report', AR: 'تقرير أسبوعي' },
    title: { EN: 'Weekly outlook: |NAME| in focus', AR: 'النظرة الأسبوعية: التركيز على |NAME|' },
  },
];

/** Reports of the last weeks, newest first. */
export function createResearchReports(market: Market, now: number): ResearchReport[] {
  const random = new SeededRandom(SEED);
  const companies = ['GLF', 'GLF', 'NSDQ'].map(code => sharesOf(market, [code]));
  return Array.from({ length: REPORT_COUNT }, (_, index) => {
    const instrument = random.pick(companies[index % companies.length] ?? []);
    const { title, ...kind } = random.pick(kinds);
    return {
      ...kind,
      id: `r${REPORT_COUNT - index}`,
      time: Math.floor((now - (index + 0.5) * INTERVAL_MS) / 60_000) * 60_000,
      instrument,
      title: {
        EN: title.EN.replace('|NAME|', instrument.shortDesc.EN),
        AR: title.AR.replace('|NAME|', instrument.shortDesc.AR),
      },
    };
  });
}
