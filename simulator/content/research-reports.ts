/*
 * Makes up a fixed number of research reports on prominent and randomly drawn companies. Every
 * prominent company gets one report of each kind; these are mixed with random ones, given a time,
 * sorted and only then numbered, so that ids follow age. An advisory report takes its time and its
 * call from the advisory desk, which is why the final order is known only after sorting.
 */
import { SeededRandom } from '../clock/random';
import type { Text } from '../market/exchange';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import type { Advisory, AdvisoryDesk } from './advisories';
import { prominentKeys, sharesOf } from './shares';

const SEED = 1618;
const REPORT_COUNT = 60;
/**
 * Sixty reports at one and a half days each span 90 days.
 */
const INTERVAL_MS = 1.5 * 86_400_000;
const ADVISORY = '5';

export interface ResearchReport {
  /** Also the name of its document: `/reports/r1.pdf`. */
  readonly id: string;
  readonly time: number;
  readonly instrument: Instrument;
  readonly category: string;
  readonly subCategory: string;
  readonly type: Text;
  readonly title: Text;
  readonly advisory: Advisory | undefined;
}

/**
 * The title is still a template here; inWords fills it in for the finished report.
 */
interface ReportKind {
  readonly category: string;
  readonly subCategory: string;
  readonly type: Text;
  readonly title: Text;
}

const usualKind: ReportKind = {
  category: '1',
  subCategory: '11',
  type: { EN: 'Equity research', AR: 'أبحاث الأسهم' },
  title: { EN: '|NAME|: what the balance sheet tells', AR: '|NAME|: قراءة في الميزانية' },
};

const kinds: readonly ReportKind[] = [
  usualKind,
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
    category: '4',
    subCategory: '41',
    type: { EN: 'Daily report', AR: 'تقرير يومي' },
    title: { EN: 'Morning note: |NAME| in focus', AR: 'نشرة الصباح: التركيز على |NAME|' },
  },
  {
    category: ADVISORY,
    subCategory: '51',
    type: { EN: 'Real-time advisory', AR: 'توصية فورية' },
    title: { EN: '|NAME|: |CALL|', AR: '|NAME|: |CALL|' },
  },
];

/** Reports of the last three months, newest first. Of a company that nobody advises to trade there is no advisory. */
export function createResearchReports(market: Market, desk: AdvisoryDesk, now: number): readonly ResearchReport[] {
  const random = new SeededRandom(SEED);
  // Naming GLF twice gives it two of every three random reports.
  const companies = ['GLF', 'GLF', 'NSDQ'].map(code => sharesOf(market, [code]));
  // Keys that this market does not know are skipped.
  const prominent = prominentKeys.flatMap(key => market.instruments.get(key) ?? []);
  const oneOfEach = prominent.flatMap(instrument => kinds.map(kind => ({ instrument, kind })));
  const others = Array.from({ length: REPORT_COUNT - oneOfEach.length }, (_, index) => ({
    instrument: random.pick(companies[index % companies.length] ?? []),
    kind: random.pick(kinds),
  }));
  // Holds the companies that already have their advisory report, so that none gets a second. It
  // fills up while the reports are mapped, so the first in turn gets the advisory.
  const advised = new Set<Instrument>();
  return inTurns(oneOfEach, others)
    .map(({ instrument, kind }, index) => {
      const isAdvisory = kind.category === ADVISORY && !advised.has(instrument);
      const advisory = isAdvisory ? desk.callOn(instrument) : undefined;
      if (advisory) advised.add(instrument);
      // Without an advisory the place in the row sets the age: the first report lies 0.75 days
      // back, the last of sixty 89.25 days, cut to whole minutes.
      const time = advisory?.time ?? Math.floor((now - (index + 0.5) * INTERVAL_MS) / 60_000) * 60_000;
      // An advisory kind without an advisory becomes the usual kind, so no title is left with an
      // empty call.
      return { time, instrument, advisory, kind: advisory || kind.category !== ADVISORY ? kind : usualKind };
    })
    .sort((one, other) => other.time - one.time)
    .map(({ kind, ...report }, index) => ({
      ...kind,
      ...report,
      id: `r${REPORT_COUNT - index}`,
      title: inWords(kind.title, report),
    }));
}

/** One of the first after every five of the others. */
function inTurns<T>(some: readonly T[], others: readonly T[]): readonly T[] {
  // Others beyond five for each of the first are dropped, and an empty first list gives an empty
  // result. Ten of the first, for instance, have room for fifty others.
  return some.flatMap((each, index) => [each, ...others.slice(index * 5, index * 5 + 5)]);
}

function inWords(title: Text, { instrument, advisory }: Pick<ResearchReport, 'instrument' | 'advisory'>): Text {
  const write = (language: keyof Text): string =>
    title[language]
      .replace('|NAME|', instrument.shortDesc[language])
      .replace('|CALL|', advisory?.title[language] ?? '');
  return { EN: write('EN'), AR: write('AR') };
}
