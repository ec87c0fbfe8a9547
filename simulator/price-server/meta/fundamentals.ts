/*
 * Answers requests for the accounts, ratios, research and news of a company. The handler looks up
 * the instrument and its figures, derives eight quarters by scaling those figures, and bundles it
 * all into one company value. Each requested segment picks a page function from a table, which
 * turns that value into records; the handler then adds the codes of the instrument to each. News
 * takes a path of its own, because it comes from the archive and needs no figures.
 */
import type { ValuationRatios } from '@protocol/price/fundamentals-records';
import { percentOf } from '@protocol/price/written-values';
import { wireTime } from '../../accounts/times';
import { SeededRandom } from '../../clock/random';
import type { CompanyFigures, CompanyRatios } from '../../content/company-figures';
import { industryOf, spreadOf } from '../../content/company-peers';
import type { Content } from '../../content/content';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { Language } from '../../reference-data/text';
import type { Environment } from '../../server/environment';
import { contentOf } from '../common-data/news-answers';
import { advisoryRecord, reportAddress } from '../common-data/research-answers';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound } from './meta-handler';

/**
 * Length of the period lists, and also what the random generator in `periodsBefore` starts from:
 * another number changes the scales as well as the length.
 */
const QUARTERS = 8;
/**
 * Counted in day bars, not in calendar days.
 */
const TRADING_DAYS = { month: 20, year: 252 } as const;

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
  readonly language: Language;
  readonly periods: readonly Period[];
}

/**
 * Pages leave out the codes of the instrument, which the handler adds. A field of the same name in
 * a record would win over them.
 */
type Page = (company: Company) => readonly unknown[];

/** Accounts, key figures and news of a company, one list a segment, newest period first. */
export function fundamentals(environment: Environment, content: Content): MetaHandler {
  // `httpAddress` is not taken out here: the pages read it from the environment at each request,
  // so they see its value at that time.
  const { clock, market } = environment;
  const { archive, companies } = content;
  const pages: Readonly<Record<string, Page>> = {
    BSHEET: balanceSheet,
    EARN: earnings,
    FNSTMT: financialStatements,
    INSTMT: incomeStatement,
    KEY_STAT: ({ instrument, figures }) => [keyStatistics(market, instrument, figures)],
    RATIO: company => sectorRatios(market, content, company),
    RFUND: company => research(content, '1', company, environment.httpAddress),
    RTA: company => advisoryCall(content, company, environment.httpAddress),
    RTECH: company => research(content, '2', company, environment.httpAddress),
  };
  return (request, { language }) => {
    // A missing symbol is looked up as an empty key. Without an instrument the answer has no
    // segments at all, only the status and a count of 0.
    const instrument = market.instruments.get(request.SYM ?? '');
    if (!instrument) return nothingFound;
    const figures = companies.figuresOf(instrument);
    // Without figures `company` is undefined, and each requested segment becomes an empty list
    // instead of an error.
    const company = figures && { instrument, figures, language, periods: periodsBefore(clock.now(), instrument.key) };
    const answer: Record<string, unknown> = {};
    for (const segment of splitList(request.SEG)) {
      // `Object.hasOwn` keeps a requested name such as `toString` from reaching a method that the
      // table inherits. Unknown names give an empty list.
      const records = company && Object.hasOwn(pages, segment) ? pages[segment]?.(company) : undefined;
      answer[segment] = records?.map(record => ({ ...codesOf(instrument), ...(record as object) })) ?? [];
    }
    // The loop has already put an empty list under `NEWS`, which has no page, so the key is there
    // exactly when it was asked for. `NOR` counts the news alone, whatever other segments are in
    // the answer.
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
  // Built from the constant and the key, without the time: the factors belong to places in the
  // list, not to calendar quarters.
  const random = new SeededRandom(QUARTERS).fork(key);
  const date = new Date(now);
  // Quarters are numbered through from year 0, so stepping back crosses a year without a special
  // case. In January 2026 this is 8104 + 0 - 1 = 8103, which reads back as year 2025, quarter 4.
  const newest = date.getUTCFullYear() * 4 + Math.floor(date.getUTCMonth() / 3) - 1;
  let scale = 1;
  return Array.from({ length: QUARTERS }, (_, index) => {
    const count = newest - index;
    const period = { year: Math.floor(count / 4), quater: (count % 4) + 1, scale };
    // Multiplied after the period is made, so the newest keeps a scale of exactly 1. Factors of
    // 0.95 and 1.01 give 1, 0.95 and 0.9595: an older quarter can also be slightly larger.
    scale *= random.between(0.93, 1.02);
    return period;
  });
}

/**
 * Both sums carry the same scale, so the ratio comes from the unscaled figures and is equal in
 * every quarter.
 */
function balanceSheet({ figures, periods }: Company): readonly unknown[] {
  return periods.map(({ year, quater, scale }) => ({
    year,
    quater,
    totalAssets: Math.round(figures.assets * scale),
    totalLiabilities: Math.round(figures.liabilities * scale),
    debtToAsset: Number((figures.liabilities / figures.assets).toFixed(2)),
  }));
}

/**
 * Earnings per share are for a year, hence the quarter of them: 1,000,000 shares at 4 with scale
 * 0.95 earn 950,000.
 */
function netIncome({ shares, earningsPerShare }: CompanyFigures, scale: number): number {
  return Math.round((shares * earningsPerShare * scale) / 4);
}

/** A year in a record; quarters that are not over yet are 0. */
function earnings({ figures, periods }: Company): readonly unknown[] {
  // The set keeps the order of the periods, so years come newest first. Eight quarters up to the
  // second of 2026 touch three years; the first two quarters of 2024 lie before the list and are 0
  // too.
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
    // Equity is the difference of the rounded sums, so the three numbers of a record add up
    // exactly.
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
    // Revenue is at least twice the income, which caps the margin at 50 percent: an income of 950
    // lifts a revenue of 1500 to 1900. A loss leaves positive revenue as it is.
    const revenue = Math.max(Math.round(figures.revenue * scale), income * 2);
    return { year, quater, revenue, netIncome: income, profitMargin: Number(((income / revenue) * 100).toFixed(2)) };
  });
}

function keyStatistics(market: Market, instrument: Instrument, figures: CompanyFigures): unknown {
  const bars = market.dayBars(instrument.key);
  const last = market.quote(instrument.key)?.lastTradePrice ?? 0;
  // With 300 bars this is index 47; a shorter history falls back to its first bar, and an empty
  // one makes the change 0.
  const yearAgo = bars[Math.max(0, bars.length - 1 - TRADING_DAYS.year)]?.close;
  // Only what is set against figures per share needs the factor. The change over a year compares
  // two undivided prices.
  const price = last / instrument.priceFactor;
  // Without positive earnings `FFPERatio` is left out altogether, not sent as 0 or null.
  return {
    avgMarketCap: Math.round(figures.shares * price),
    percentageChange1Year: yearAgo ? Number(((last / yearAgo - 1) * 100).toFixed(2)) : 0,
    volume20Days: Math.round(averageVolume(bars.slice(-TRADING_DAYS.month))),
    share: figures.shares,
    ...(figures.earningsPerShare > 0 && { FFPERatio: Number((price / figures.earningsPerShare).toFixed(2)) }),
  };
}

function averageVolume(bars: readonly { readonly volume: number }[]): number {
  // The divisor is at least 1, so an empty list averages 0 instead of NaN.
  return bars.reduce((sum, { volume }) => sum + volume, 0) / Math.max(1, bars.length);
}

/** The call that is still open, if somebody advises to trade the share. */
function advisoryCall(
  { advisories, reports }: Content,
  { instrument, language }: Company,
  serverAddress: string,
): readonly unknown[] {
  const call = advisories.openCallOn(instrument);
  if (!call) return [];
  // Instruments are compared as objects, so reports must hold the very instances that the market
  // hands out. The first match wins.
  const document = reports.find(report => report.instrument === instrument && report.advisory);
  const report = document ? reportAddress(serverAddress, document) : '';
  return [{ title: call.title[language], ...advisoryRecord(call), startDate: wireTime(call.time), report }];
}

/** The ratios that every screen shows, beside the average of the trade. */
function sectorRatios(market: Market, { companies }: Content, { instrument }: Company): readonly unknown[] {
  const ratios = companies.ratiosOf(instrument);
  if (!ratios) return [];
  const industry = industryOf(market, companies, instrument);
  const average = (name: keyof CompanyRatios): number => spreadOf(industry, name).average;
  const symbol: ValuationRatios = [priceForProfit(ratios), ratios.priceBook, percentOf(ratios.dividendYield)];
  // A price-earnings average of 0 is sent as null, like that of a company without profit; a
  // price-book average of 0 stays 0.
  const sector: ValuationRatios = [
    average('priceEarnings') || null,
    average('priceBook'),
    percentOf(average('dividendYield')),
  ];
  return [{ symbol, sector }];
}

function priceForProfit({ priceEarnings }: CompanyRatios): number | null {
  return priceEarnings > 0 ? priceEarnings : null;
}

function research(
  { reports }: Content,
  category: string,
  { instrument, language }: Company,
  serverAddress: string,
): readonly unknown[] {
  // The reports keep the order they have in the content; nothing is sorted here.
  return reports
    .filter(report => report.instrument === instrument && report.category === category)
    .map(report => ({
      date: wireTime(report.time),
      title: report.title[language],
      url: reportAddress(serverAddress, report),
    }));
}
