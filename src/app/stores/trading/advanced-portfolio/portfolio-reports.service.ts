import { Injectable, computed, inject, signal } from '@angular/core';
import { TradeRecord } from '@protocol/trade/data';
import { TradeRequests } from '@protocol/trade/requests';
import { AllOption } from '@app/constants/filters';
import { PortfolioCacheToken } from '@app/constants/portfolio';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { RequestRecord, TradeRequestValues } from '@app/core/trade/request-values';
import { AnswerState } from '../../market-data/asked-once';
import { AccountSummaryDataStore } from '../accounts/account-summary-data-store';
import { isAll } from '../accounts/valuation';
import { PortfolioDataStore } from '../portfolio/portfolio-data-store';
import { LatestInquiry } from '../response-handler/latest-inquiry';
import { InquiryAnswer } from '../response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { WealthPortfolioDataStore } from '../wealth/wealth-portfolio-data-store';
import { ReportRequest, takeReport } from './take-reports';

/** Reports that are kept on the device for a while. */
const deviceTokens: Readonly<Partial<Record<ReportRequest, PortfolioCacheToken>>> = {
  [TradeRequests.AdvancedPortfolioNetValueChartData]: PortfolioCacheToken.PortfolioNetValue,
  [TradeRequests.PnLHistory]: PortfolioCacheToken.PnLHistory,
  [TradeRequests.PnLPositions]: PortfolioCacheToken.PnLPositions,
  [TradeRequests.AdvancedPortfolioDividends]: PortfolioCacheToken.DividendsDetails,
};

interface KeptReport {
  readonly data: TradeRecord;
  readonly currency: string;
  /** What the customer owned when the report was made. */
  readonly owned: string;
}

/** Where a report stands, and what it was asked for last. */
class Report {
  readonly inquiry = new LatestInquiry();
  readonly state = signal<AnswerState | InquiryAnswer>('awaited');
  readonly currency = signal('');
  question = '';
  /** What the customer owned when he asked. */
  owned = '';
  /** Counts the wishes: only the latest one is fulfilled. */
  wish = 0;

  /** Figures of the same accounts and period stay until newer ones have come. */
  await(question: string, owned: string): void {
    const hasAnswer = typeof this.state() === 'string' && question === this.question;
    if (!hasAnswer) this.state.set('awaited');
    this.question = question;
    this.owned = owned;
  }

  forget(): void {
    this.wish++;
    this.question = '';
    this.state.set('awaited');
  }
}

/**
 * Asks the trade back end for reports on a period and hands them to the portfolio store. What stands there belongs to the
 * latest wish as long as `stateOf()` says "there"; a report that the customer no longer wants never gets there.
 */
@Injectable({ providedIn: 'root' })
export class PortfolioReports {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly cacheService = inject(CacheService);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly reports = new Map(
    Object.keys(takeReport).map(request => [Number(request) as ReportRequest, new Report()]),
  );

  /** Changes with the holdings and the cash, not with prices: all reports are out of date then. */
  readonly owned = computed(() => {
    const holdings = [this.portfolioDataStore.portfolioStore, this.wealthPortfolioDataStore.wealthPortfolioStore];
    const quantities = holdings.flatMap(books =>
      [...(books.get(AllOption.All) ?? [])].map(([key, { qty }]) => [key, qty]),
    );
    const cash = [...this.accountSummaryDataStore.cashAccountSummaryList].map(([key, accounts]) => [
      key,
      accounts.map(({ balance }) => balance),
    ]);
    return JSON.stringify([...quantities, ...cash]);
  });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      for (const report of this.reports.values()) report.forget();
    });
  }

  /** For `<app-data-state>`: awaited, there, none, or refused with the reason. */
  stateOf(request: ReportRequest): AnswerState | InquiryAnswer {
    const { inquiry, state } = this.report(request);
    const asked = inquiry.state();
    const hasNoLine = asked !== 'awaited' && asked.kind === 'refused' && asked.isUnsent;
    return hasNoLine && state() === 'awaited' ? asked : state();
  }

  /** Of the amounts in the report that is there: who shows them in another one converts them. */
  currencyOf(request: ReportRequest): string {
    return this.report(request).currency();
  }

  /** The customer has bought, sold, paid in or taken out something since he asked. */
  isOutdated(request: ReportRequest): boolean {
    return this.report(request).owned !== this.owned();
  }

  /** Asks anew, also for the same. "ALL" stands for every cash account. */
  async load<R extends ReportRequest>(request: R, ...values: TradeRequestValues<R>): Promise<void> {
    const report = this.report(request);
    const wish = ++report.wish;
    const wished = readWish(values[0]);
    const { question, currency } = readQuestion(wished);
    const made = { currency, owned: this.owned() };
    report.await(question, made.owned);
    const token = deviceToken(request, wished);
    const kept = token ? await this.find(token, made) : undefined;
    if (wish !== report.wish) return;
    const data = kept ?? (await report.inquiry.ask(request, ...this.withAccounts<R>(values)));
    if (wish !== report.wish) return;
    if (data) {
      takeReport[request](this.portfolioDataStore, data);
      report.currency.set(currency);
    }
    report.state.set(data ? stateOf(data) : report.inquiry.state());
    if (data && token && !kept) await this.keep(token, { ...made, data });
  }

  private report(request: ReportRequest): Report {
    const report = this.reports.get(request);
    if (!report) throw new Error(`There is no report ${request}`);
    return report;
  }

  private async find(token: string, made: Omit<KeptReport, 'data'>): Promise<TradeRecord | undefined> {
    const kept = await this.cacheService.find<KeptReport>({ token, category: CacheCategory.Portfolio });
    return kept?.owned === made.owned && kept.currency === made.currency ? kept.data : undefined;
  }

  private async keep(token: string, data: KeptReport): Promise<void> {
    await this.cacheService.put({ token, category: CacheCategory.Portfolio, data });
  }

  private withAccounts<R extends ReportRequest>([wish, ...others]: TradeRequestValues<R>): TradeRequestValues<R> {
    const { cashAccounts } = readWish(wish);
    if (!cashAccounts || !isAll(cashAccounts)) return [wish, ...others] as TradeRequestValues<R>;
    const numbers = [...this.tradeUserDataStore.userEntity.cashAccountMap.keys()].join(',');
    return [{ ...wish, cashAccounts: numbers }, ...others] as unknown as TradeRequestValues<R>;
  }
}

/** What a report may be asked for by. */
type Wish = Readonly<Partial<Record<'cashAccounts' | 'currency' | 'endDate' | 'startDate', string>>>;

function readWish(wish: RequestRecord | undefined): Wish {
  return (wish ?? {}) as Wish;
}

function deviceToken(request: ReportRequest, { cashAccounts, endDate, startDate }: Wish): string | undefined {
  const first = deviceTokens[request];
  return first && [first, cashAccounts, ...[startDate, endDate].map(day => day?.replaceAll('-', ''))].join('|');
}

/** What the customer wants to know. In which currency he reads it is no part of it where amounts can be converted. */
function readQuestion(wish: Wish) {
  const { currency = '', ...others } = wish;
  return { question: JSON.stringify(wish.cashAccounts === undefined ? wish : others), currency };
}

/** Nothing has happened when every list of the answer is empty, or when it tells nothing at all. */
function stateOf(data: TradeRecord): AnswerState {
  const lists = Object.values(data).filter(value => Array.isArray(value));
  const isEmpty = lists.every(list => list.length === 0) && (lists.length > 0 || Object.keys(data).length === 0);
  return isEmpty ? 'none' : 'there';
}
