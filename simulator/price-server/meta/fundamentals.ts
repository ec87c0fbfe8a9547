import { wireTime } from '../../accounts/times';
import { SeededRandom } from '../../clock/random';
import type { Clock } from '../../clock/clock';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { CompanyBook, CompanyFigures } from '../../content/company-figures';
import type { NewsArchive } from '../../content/news-archive';
import { contentOf } from '../common-data/news-answers';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound } from './meta-handler';

const QUARTERS = 8;
const TRADING_DAYS = { month: 20, year: 252 } as const;
const DAY_MS = 86_400_000;

interface Period {
  readonly year: number;
  /** Spelt as the records spell it. */
  readonly quater: number;
  /** Size against the newest quarter. */
  readonly scale: number;
}

interface Company {
  readonly instrument: Instrument;
  readonly figures: CompanyFigures;
  readonly periods: readonly Period[];
}

type Page = (company: Company) => readonly unknown[];

/** Accounts, key figures and news of a company, one list a segment, newest period first. */
export function fundamentals(clock: Clock, market: Market, companies: CompanyBook, archive: NewsArchive): MetaHandler {
  const pages: Readonly<Record<string, Page>> = {
    BSHEET: balanceSheet,
    EARN: earnings,
    FNSTMT: financialStatements,
    INSTMT: incomeStatement,
    KEY_STAT: ({ instrument, figures }) => [keyStatistics(market, instrument, figures)],
    RTA: ({ instrument, figures }) => advisoryCall(clock, market, instrument, figures),
  };
  return (request, { language }) => {
    const instrument = market.instruments.get(request.SYM ?? '');
    if (!instrument) return nothingFound;
    const figures = companies.figuresOf(instrument);
    const company = figures && { instrument, figures, periods: periodsBefore(clock.now(), instrument.key) };
    const answer: Record<string, unknown> = {};
    for (const segment of splitList(request.SEG)) {
      const records = company && Object.hasOwn(pages, segment) ? pages[segment]?.(company) : undefined;
      answer[segment] = records?.map(record => ({ ...codesOf(instrument), ...(record as object) })) ?? [];
    }
    if (!('NEWS' in answer)) return answer;
    const content = contentOf(archive, instrument.key, language);
    return { ...answer, NEWS: content, NOR: content.length };
  };
}

function codesOf({ exchangeCode, symbolCode }: Instrument) {
  return { exchangeCode, symbolCode };
}

/** The last complete quarters, newest first, each a little smaller than the one after it. */
function periodsBefore(now: number, key: string): Period[] {
  const random = new SeededRandom(QUARTERS).fork(key);
  const date = new Date(now);
  const newest = date.getUTCFullYear() * 4 + Math.floor(date.getUTCMonth() / 3) - 1;
  let scale = 1;
  return Array.from({ length: QUARTERS }, (_, index) => {
    const count = newest - index;
    const period = { year: Math.floor(count / 4), quater: (count % 4) + 1, scale };
    scale *= random.between(0.93, 1.02);
    return period;
  });
}

function balanceSheet({ figures, periods }: Company): readonly unknown[] {
  return periods.map(({ year, quater, scale }) => ({
    year,
    quater,
    totalAssets: Math.round(figures.assets * scale),
    totalLiabilities: Math.round(figures.liabilities * scale),
    debtToAsset: Number((figures.liabilities / figures.assets).toFixed(2)),
  }));
}

function netIncome({ shares, earningsPerShare }: CompanyFigures, scale: number): number {
  return Math.round((shares * earningsPerShare * scale) / 4);
}

/** A year in a record; quarters that are not over yet are 0. */
function earnings({ figures, periods }: Company): readonly unknown[] {
  return [...new Set(periods.map(({ year }) => year))].map(year => {
    const ofQuarter = (quater: number) => {
      const period = periods.find(each => each.year === year && each.quater === quater);
      return period ? netIncome(figures, period.scale) : 0;
    };
    return { year, q1: ofQuarter(1), q2: ofQuarter(2), q3: ofQuarter(3), q4: ofQuarter(4) };
  });
}

function financialStatements({ instrument, figures, periods }: Company): readonly unknown[] {
  return periods.map(({ year, quater, scale }) => {
    const assets = Math.round(figures.assets * scale);
    const liabilities = Math.round(figures.liabilities * scale);
    return {
      year,
      quater,
      currency: instrument.settlementCurrency,
      netIncome: netIncome(figures, scale),
      eps: Number(((figures.earningsPerShare * scale) / 4).toFixed(4)),
      assets,
      liabilities,
      equity: assets - liabilities,
    };
  });
}

function incomeStatement({ figures, periods }: Company): readonly unknown[] {
  return periods.map(({ year, quater, scale }) => {
    const income = netIncome(figures, scale);
    const revenue = Math.max(Math.round(figures.revenue * scale), income * 2);
    return { year, quater, revenue, netIncome: income, profitMargin: Number(((income / revenue) * 100).toFixed(2)) };
  });
}

function keyStatistics(market: Market, instrument: Instrument, figures: CompanyFigures): unknown {
  const bars = market.dayBars(instrument.key);
  const last = market.quote(instrument.key)?.lastTradePrice ?? 0;
  const yearAgo = bars[Math.max(0, bars.length - 1 - TRADING_DAYS.year)]?.close;
  const price = last / instrument.priceFactor;
  return {
    avgMarketCap: Math.round(figures.shares * price),
    percentageChange1Year: yearAgo ? Number(((last / yearAgo - 1) * 100).toFixed(2)) : 0,
    volume20Days: bars.slice(-TRADING_DAYS.month).reduce((sum, bar) => sum + bar.volume, 0),
    share: figures.shares,
    FFPERatio: Number((price / figures.earningsPerShare).toFixed(2)),
  };
}

/** A call to buy for companies that analysts see clearly higher; the others have none. */
function advisoryCall(
  clock: Clock,
  market: Market,
  instrument: Instrument,
  figures: CompanyFigures,
): readonly unknown[] {
  const entry = market.quote(instrument.key)?.previousClosePrice;
  if (!entry || figures.upside < 0.05) return [];
  const inTicks = (price: number) => {
    const tick = market.tickSize(instrument.key, price);
    return Number((Math.round(price / tick) * tick).toFixed(instrument.decimalPlaces));
  };
  return [
    {
      title: 'Buy on pullback',
      action: 'BUY',
      entryPrice: entry,
      takeProfit: inTicks(entry * (1 + figures.upside)),
      stopLoss: inTicks(entry * 0.94),
      startDate: wireTime(Math.floor(clock.now() / DAY_MS) * DAY_MS - DAY_MS),
      report: '',
    },
  ];
}
