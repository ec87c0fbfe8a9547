import { Injectable, Injector, computed, inject, runInInjectionContext, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { recordsIn } from '@protocol/price/answer-sections';
import { TreasuryBillRecord } from '@protocol/trade/report-records';
import { TradeRequests } from '@protocol/trade/requests';
import { SessionEndService } from '@app/core/events/session-end.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { KeptInquiry, stateOfAll } from './kept-inquiry';

/** A treasury bill with the portfolio that has paid for it. */
export interface HeldBill extends TreasuryBillRecord {
  readonly portfolio: string;
}

/** What one portfolio has lent. */
class PortfolioSavings {
  private readonly inquiry = new KeptInquiry(true);

  readonly state = this.inquiry.state;
  readonly bills = signal<readonly HeldBill[]>([]);

  constructor(private readonly portfolio: string) {}

  async load(): Promise<void> {
    const data = await this.inquiry.ask(TradeRequests.TreasuryBillPositions, [this.portfolio]);
    const records = recordsIn<TreasuryBillRecord>(data?.['portfolioRecords']);
    if (data) this.bills.set(records.map(record => ({ ...record, portfolio: this.portfolio })));
  }
}

/**
 * What the customer has lent to the treasury. Answers don't say through which portfolio, so each of those that may buy
 * bills is asked about by itself.
 */
@Injectable({ providedIn: 'root' })
export class TreasurySavings {
  private readonly injector = inject(Injector);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly balances = new Map<string, number>();
  private readonly portfolios = signal<ReadonlyMap<string, PortfolioSavings>>(new Map());

  /** All bills, each time they have been told anew. */
  readonly changed$ = new Subject<readonly HeldBill[]>();
  readonly bills = computed(() => [...this.portfolios().values()].flatMap(({ bills }) => bills()));
  readonly state = computed(() => stateOfAll([...this.portfolios().values()]));

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.balances.clear();
      this.portfolios.set(new Map());
    });
  }

  load(): void {
    const known = this.portfolios();
    const numbers = this.tradeUserDataStore.userEntity.treasuryEnabledportfolioList.map(
      ({ securityAccountNumber }) => securityAccountNumber,
    );
    this.portfolios.set(new Map(numbers.map(number => [number, known.get(number) ?? this.create(number)])));
    for (const savings of this.portfolios().values()) void this.renew(savings);
  }

  /** Bills are paid, and paid back, without a word of their own: the cash of the portfolio tells it. */
  noteBalance(portfolio: string, balance: number): void {
    const before = this.balances.get(portfolio);
    this.balances.set(portfolio, balance);
    const savings = this.portfolios().get(portfolio);
    if (savings && before !== undefined && before !== balance) void this.renew(savings);
  }

  private async renew(savings: PortfolioSavings): Promise<void> {
    await savings.load();
    this.changed$.next(this.bills());
  }

  private create(portfolio: string): PortfolioSavings {
    return runInInjectionContext(this.injector, () => new PortfolioSavings(portfolio));
  }
}
