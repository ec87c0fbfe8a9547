import { isRecord, textOf } from '@protocol/json';
import type {
  AdvisoryOutcome,
  LandingPageAnswer,
  ManagedOrderRecord,
  ManagedPortfolioRecord,
  PortfolioDetailsAnswer,
  PortfolioDraftAnswer,
  PortfolioPerformanceAnswer,
} from '@protocol/services/advisory-records';
import type { TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import type { Clock } from '../clock/clock';
import type { SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { YEAR } from '../market/returns';
import type { Order } from '../orders/order';
import type { PortfolioDrafts } from '../orders/portfolio-drafts';
import type { SavedPart } from '../server/environment';
import type { AdvisoryState, Draft, Portfolio } from './advisory-state';
import { BackTest } from './back-test';
import { compose } from './composition';
import { buy, detailsOf, partsOf, worthOfEach } from './holdings';
import { KeptPortfolios, PortfolioStatus, ordersFor, realIdOf } from './kept-portfolios';
import { BENCHMARK, type Mix, modelPortfolios } from './models';
import { DAY_MS, DONE, failed } from './requests';

const SMALLEST_PORTFOLIO = 1000;
/** What a model is shown with: so much was put in a year ago. */
const EXAMPLE_AMOUNT = 10_000;
const FIRST_CUSTOMER = 4711;

type Fields = Readonly<Record<string, unknown>>;
type Gain = PortfolioPerformanceAnswer['pnlData']['list'][number];

/** Drafts portfolios for customers, who keep them as virtual or order them as any other investment. */
export class AdvisoryDesk implements PortfolioDrafts, SavedPart {
  readonly kept: KeptPortfolios;
  private readonly backTest: BackTest;
  private state: AdvisoryState = { customers: {}, drafts: [], portfolios: [] };

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    accounts: TradingAccounts,
  ) {
    this.backTest = new BackTest(market);
    this.kept = new KeptPortfolios(clock, market, accounts, () => this.state);
  }

  snapshot(): unknown {
    return this.state;
  }

  restore(data: unknown): void {
    const isState = isRecord(data) && Array.isArray(data['drafts']) && Array.isArray(data['portfolios']);
    if (!isState || !isRecord(data['customers'])) throw new TypeError('Customers, drafts and portfolios are missing');
    this.state = data as unknown as AdvisoryState;
    this.kept.resume();
  }

  /** The same number each time. */
  customerNumber(userId: string): string {
    const { customers } = this.state;
    customers[userId] ??= FIRST_CUSTOMER + Object.keys(customers).length;
    return String(customers[userId]);
  }

  landingPage(userId: string): LandingPageAnswer {
    const models = modelPortfolios(this.market);
    const own = this.kept.of(userId);
    const chartOf = (portfolios: readonly { readonly id: string; readonly mix: Mix }[]) => {
      const tests = portfolios.map(({ id, mix }) => ({ id, days: this.backTest.days(mix, YEAR) }));
      const dates = tests[0]?.days.map(({ date }) => date) ?? [];
      const data = dates.map((date, index) => ({
        date,
        ...Object.fromEntries(tests.map(({ id, days }) => [id, days[index]?.value ?? null])),
      }));
      return { head: ['date', ...tests.map(({ id }) => id)], data };
    };
    const days = this.backTest.days({ weights: {}, benchmark: BENCHMARK }, YEAR);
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

  /** Asking again gives the same draft, until it has become a portfolio. */
  create(userId: string, request: Fields): PortfolioDraftAnswer {
    const mix = compose(this.market, request);
    if (!mix) return failed('No portfolio can be built from this choice');
    const name = textOf(request['modelPortfolioName']) || 'My portfolio';
    const { id } = this.unusedDraft(userId, name, mix) ?? this.addDraft(userId, name, mix);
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
    const portfolio = this.kept.find(userId, request['portfolioId']);
    if (portfolio) return detailsOf(this.market, this.kept.holdingsOf(portfolio));
    const draft = this.draft(userId, request['draftId']);
    const amount = Number(request['amount']);
    return draft && amount > 0 ? detailsOf(this.market, buy(this.market, draft.mix, amount)) : undefined;
  }

  performance(userId: string, id: unknown): PortfolioPerformanceAnswer | undefined {
    const own = this.kept.find(userId, id);
    const mix = own?.mix ?? modelPortfolios(this.market).find(model => model.id === id);
    if (!mix) return undefined;
    const gains = own ? gainsSince(worthOfEach(this.market, this.kept.holdingsOf(own)), own.costs) : this.yearOf(mix);
    const total = cents(gains.reduce((sum, { VALUE }) => sum + VALUE, 0));
    const holdings = own ? this.kept.holdingsOf(own) : buy(this.market, mix, cents(EXAMPLE_AMOUNT + total));
    const { head, data } = this.backTest.chart(mix, YEAR);
    const [firstDay, lastDay] = [data[0]?.['date'] ?? 0, data.at(-1)?.['date'] ?? 0];
    const decision = own
      ? { date: Math.min(Math.floor(own.boughtAt / DAY_MS), lastDay), text: 'Bought' }
      : { date: firstDay, text: 'Composed' };
    const cash = 100 - Object.values(mix.weights).reduce((sum, weight) => sum + weight, 0);
    const investedOf = (value: number): number => Number((100 - (cash / value) * 100).toFixed(4));
    return {
      performanceData: {
        head: [...head, 'weight'],
        data: data.map(row => ({ ...row, weight: investedOf(row['value'] ?? 100) })),
      },
      decisionData: data.length ? [decision] : [],
      ...partsOf(this.market, holdings),
      // The total stands last: bars before it lead up to it.
      pnlData: { currency: 'USD', total, list: [...gains, { CODE: 'TOTAL', VALUE: total }] },
    };
  }

  /** Asking again gives the same answer. */
  finalize(userId: string, request: Fields): AdvisoryOutcome & { readonly portfolioId?: string } {
    const draft = this.draft(userId, request['draftId']);
    const amount = Number(request['amount']);
    if (!draft) return failed('This draft is not yours');
    if (draft.portfolioId) return { ...DONE, portfolioId: draft.portfolioId };
    if (!(amount >= SMALLEST_PORTFOLIO)) return failed(`The smallest amount is ${SMALLEST_PORTFOLIO} USD`);
    const portfolioId = `P${draft.id}`;
    this.kept.add(draft, portfolioId, amount);
    this.state.drafts[this.state.drafts.indexOf(draft)] = { ...draft, portfolioId };
    return { ...DONE, portfolioId };
  }

  reasonAgainst({ userId, ticket }: Order): string | undefined {
    const draft = this.ordered(userId, ticket.key);
    if (!draft) return 'There is no such portfolio';
    if (draft.portfolioId) return 'This portfolio has been ordered already';
    return ticket.quantity >= SMALLEST_PORTFOLIO ? undefined : `The smallest amount is ${SMALLEST_PORTFOLIO} USD`;
  }

  buy({ id: orderId, userId, ticket }: Order): void {
    const draft = this.ordered(userId, ticket.key);
    if (!draft) return;
    const portfolioId = realIdOf(draft.id);
    this.kept.add(draft, portfolioId, ticket.quantity, { orderId, account: ticket.account });
    this.state.drafts[this.state.drafts.indexOf(draft)] = { ...draft, portfolioId };
  }

  /** What is still being bought, of the customer's orders for drafts. */
  beingBought(userId: string, orders: readonly TradeRecord[]): readonly ManagedPortfolioRecord[] {
    return orders.flatMap(({ symbol, investmentAmount }) => {
      const draft = this.draft(userId, textOf(symbol).split('.')[0]);
      const value = Number(investmentAmount);
      const created = Math.floor(this.clock.now() / DAY_MS);
      const shared = { isVirtual: 0, currency: 'USD', value, returnPercentage: 0, created };
      return draft
        ? [{ portfolioId: realIdOf(draft.id), name: draft.name, status: PortfolioStatus.BeingBought, ...shared }]
        : [];
    });
  }

  /** Each symbol of a portfolio, also of one that is still being bought. */
  orders(userId: string, id: unknown, beingBought: readonly ManagedPortfolioRecord[]): readonly ManagedOrderRecord[] {
    const awaited = beingBought.find(({ portfolioId }) => portfolioId === id);
    const draft = awaited && this.state.drafts.find(other => realIdOf(other.id) === awaited.portfolioId);
    if (draft) return ordersFor(buy(this.market, draft.mix, awaited.value), false);
    return this.kept.orders(userId, id) ?? [];
  }

  private unusedDraft(userId: string, name: string, mix: Mix): Draft | undefined {
    const isSame = (draft: Draft) => draft.name === name && JSON.stringify(draft.mix) === JSON.stringify(mix);
    return this.state.drafts.find(draft => draft.userId === userId && !draft.portfolioId && isSame(draft));
  }

  private addDraft(userId: string, name: string, mix: Mix): Draft {
    const draft = { id: FIRST_CUSTOMER + this.state.drafts.length, userId, name, mix };
    this.state.drafts.push(draft);
    return draft;
  }

  /** What each part has added to an amount that was put into a model a year ago: the same as its chart shows. */
  private yearOf(mix: Mix): readonly Gain[] {
    const growths = Object.entries(this.backTest.growthOfEach(mix, YEAR));
    return growths.map(([CODE, growth]) => ({
      CODE,
      VALUE: cents(((mix.weights[CODE] ?? 0) / 100) * EXAMPLE_AMOUNT * growth),
    }));
  }

  private ordered(userId: string, key: SymbolKey): Draft | undefined {
    return this.draft(userId, key.slice(key.indexOf('~') + 1));
  }

  private draft(userId: string, id: unknown): Draft | undefined {
    return this.state.drafts.find(draft => draft.userId === userId && draft.id === Number(id));
  }
}

function gainsSince(worth: Portfolio['costs'], costs: Portfolio['costs']): readonly Gain[] {
  return Object.entries(worth).map(([CODE, value]) => ({ CODE, VALUE: cents(value - (costs[CODE] ?? 0)) }));
}

function cents(amount: number): number {
  return Number(amount.toFixed(2));
}
