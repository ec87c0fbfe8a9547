import { isRecord } from '@protocol/json';
import type {
  AdvisoryOutcome,
  LandingPageAnswer,
  ManagedPortfolioRecord,
  PortfolioDetailsAnswer,
  PortfolioDraftAnswer,
  PortfolioPerformanceAnswer,
} from '@protocol/services/advisory-records';
import type { Clock } from '../clock/clock';
import type { Market } from '../market/market';
import type { SavedPart } from '../server/environment';
import { BackTest } from './back-test';
import { compose, textOf } from './composition';
import { Holdings, buy, detailsOf, partsOf, worthOf } from './holdings';
import { BENCHMARK, Mix, modelPortfolios } from './models';

const DAY_MS = 86_400_000;
const SMALLEST_PORTFOLIO = 1000;
const HISTORY_DAYS = 252;
const FIRST_CUSTOMER = 4711;
const DONE = { actionStatus: 1, narration: '' };

interface Draft {
  readonly id: number;
  readonly userId: string;
  readonly name: string;
  readonly mix: Mix;
  /** Of the portfolio that it has become. */
  readonly portfolioId?: string;
}

interface Portfolio {
  readonly id: string;
  readonly userId: string;
  readonly name: string;
  readonly mix: Mix;
  readonly holdings: Holdings;
  readonly invested: number;
  readonly created: number;
}

interface State {
  customers: Record<string, number>;
  drafts: Draft[];
  portfolios: Portfolio[];
}

type Fields = Readonly<Record<string, unknown>>;

/** Builds portfolios for customers and keeps what they make of them, with money that is only counted. */
export class AdvisoryDesk implements SavedPart {
  private readonly backTest: BackTest;
  private state: State = { customers: {}, drafts: [], portfolios: [] };

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
  ) {
    this.backTest = new BackTest(market);
  }

  snapshot(): unknown {
    return this.state;
  }

  restore(data: unknown): void {
    const isState = isRecord(data) && Array.isArray(data['drafts']) && Array.isArray(data['portfolios']);
    if (!isState || !isRecord(data['customers'])) throw new TypeError('Customers, drafts and portfolios are missing');
    this.state = data as unknown as State;
  }

  /** The same number each time. */
  customerNumber(userId: string): string {
    const { customers } = this.state;
    customers[userId] ??= FIRST_CUSTOMER + Object.keys(customers).length;
    return String(customers[userId]);
  }

  landingPage(userId: string): LandingPageAnswer {
    const models = modelPortfolios(this.market);
    const own = this.own(userId);
    const chartOf = (portfolios: readonly { readonly id: string; readonly mix: Mix }[]) => {
      const tests = portfolios.map(({ id, mix }) => ({ id, days: this.backTest.days(mix, HISTORY_DAYS) }));
      const dates = tests[0]?.days.map(({ date }) => date) ?? [];
      const data = dates.map((date, index) => ({
        date,
        ...Object.fromEntries(tests.map(({ id, days }) => [id, days[index]?.value ?? null])),
      }));
      return { head: ['date', ...tests.map(({ id }) => id)], data };
    };
    const days = this.backTest.days({ weights: {}, benchmark: BENCHMARK }, HISTORY_DAYS);
    const benchmark = {
      head: ['date', BENCHMARK],
      data: days.map(day => ({ date: day.date, [BENCHMARK]: day.benchmark })),
    };
    return {
      dataList: [
        ...own.map(({ id, name }) => ({ id, name, type: 2, country: 'US', sector: '0', benchmark: BENCHMARK })),
        ...models.map(({ id, name, country, sector }) => ({
          id,
          name,
          type: 1,
          country,
          sector,
          benchmark: BENCHMARK,
        })),
      ],
      portfolioChartData: chartOf(own),
      samplePortfolioChartData: chartOf(models.map(model => ({ id: model.id, mix: model }))),
      benchmarkChartData: benchmark,
      sampleBenchmarkChartData: benchmark,
    };
  }

  create(userId: string, request: Fields): PortfolioDraftAnswer {
    const mix = compose(this.market, request);
    if (!mix) return failed('No portfolio can be built from this choice');
    const id = FIRST_CUSTOMER + this.state.drafts.length;
    const name = textOf(request['modelPortfolioName']) || 'My portfolio';
    this.state.drafts.push({ id, userId, name, mix });
    return {
      ...DONE,
      draftPortfolioId: id,
      minPortfolioSize: SMALLEST_PORTFOLIO,
      currency: 'USD',
      summary: this.backTest.summary(mix) ?? [],
      backTest: this.backTest.charts(mix),
    };
  }

  details(userId: string, request: Fields): PortfolioDetailsAnswer | undefined {
    const portfolio = this.find(userId, request['portfolioId']);
    if (portfolio) return detailsOf(this.market, portfolio.holdings);
    const draft = this.draft(userId, request['draftId']);
    const amount = Number(request['amount']);
    return draft && amount > 0 ? detailsOf(this.market, buy(this.market, draft.mix, amount)) : undefined;
  }

  performance(userId: string, id: unknown): PortfolioPerformanceAnswer | undefined {
    const own = this.find(userId, id);
    const mix = own?.mix ?? modelPortfolios(this.market).find(model => model.id === id);
    if (!mix) return undefined;
    const holdings = own?.holdings ?? buy(this.market, mix, SMALLEST_PORTFOLIO * 10);
    const { head, data } = this.backTest.chart(mix, HISTORY_DAYS);
    const invested = Object.values(mix.weights).reduce((sum, weight) => sum + weight, 0);
    return {
      performanceData: { head: [...head, 'weight'], data: data.map(row => ({ ...row, weight: invested })) },
      decisionData: data.length ? [{ date: data[0]?.['date'] ?? 0, text: 'Composed' }] : [],
      ...partsOf(this.market, holdings),
      pnlData: this.results(mix, holdings),
    };
  }

  /** Asking again gives the same answer. */
  finalize(userId: string, request: Fields): AdvisoryOutcome & { readonly portfolioId?: string } {
    const draft = this.draft(userId, request['draftId']);
    const amount = Number(request['amount']);
    if (!draft) return failed('This draft is not yours');
    if (draft.portfolioId) return { ...DONE, portfolioId: draft.portfolioId };
    if (!(amount >= SMALLEST_PORTFOLIO)) return failed(`The smallest amount is ${SMALLEST_PORTFOLIO} USD`);
    const id = `P${this.state.drafts.indexOf(draft) + 11}`;
    const holdings = buy(this.market, draft.mix, amount);
    const created = Math.floor(this.clock.now() / DAY_MS);
    this.state.portfolios.push({ id, userId, name: draft.name, mix: draft.mix, holdings, invested: amount, created });
    this.state.drafts[this.state.drafts.indexOf(draft)] = { ...draft, portfolioId: id };
    return { ...DONE, portfolioId: id };
  }

  portfolios(userId: string): readonly ManagedPortfolioRecord[] {
    return this.own(userId).map(({ id, name, holdings, invested, created }) => {
      const value = worthOf(this.market, holdings);
      const returnPercentage = Number(((value / invested - 1) * 100).toFixed(2));
      return { portfolioId: id, name, isVirtual: 1, currency: 'USD', value, returnPercentage, status: 1, created };
    });
  }

  rename(userId: string, { portfolioId, name }: Fields): AdvisoryOutcome {
    const portfolio = this.find(userId, portfolioId);
    const text = textOf(name).trim();
    if (!portfolio || !text) return failed('Enter a name');
    this.state.portfolios[this.state.portfolios.indexOf(portfolio)] = { ...portfolio, name: text };
    return DONE;
  }

  /** One that is gone counts as done: whoever got no answer asks again. */
  liquidate(userId: string, { portfolioId }: Fields): AdvisoryOutcome {
    const portfolio = this.find(userId, portfolioId);
    this.state.portfolios = this.state.portfolios.filter(other => other !== portfolio);
    return DONE;
  }

  private results(mix: Mix, holdings: Holdings): PortfolioPerformanceAnswer['pnlData'] {
    const list = Object.entries(holdings.units).map(([CODE, count]) => {
      const bars = this.market.dayBars(CODE).slice(-HISTORY_DAYS);
      return { CODE, VALUE: Number((count * ((bars.at(-1)?.close ?? 0) - (bars[0]?.close ?? 0))).toFixed(2)) };
    });
    const total = Number(list.reduce((sum, { VALUE }) => sum + VALUE, 0).toFixed(2));
    // The total stands last: bars before it lead up to it.
    return { currency: 'USD', total, list: [...list, { CODE: 'TOTAL', VALUE: total }] };
  }

  private own(userId: string): readonly Portfolio[] {
    return this.state.portfolios.filter(portfolio => portfolio.userId === userId);
  }

  private find(userId: string, id: unknown): Portfolio | undefined {
    return this.own(userId).find(portfolio => portfolio.id === id);
  }

  private draft(userId: string, id: unknown): Draft | undefined {
    return this.state.drafts.find(draft => draft.userId === userId && draft.id === Number(id));
  }
}

function failed(narration: string): AdvisoryOutcome {
  return { actionStatus: -1, narration };
}
