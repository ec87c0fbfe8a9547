import { Injectable, computed, inject, signal } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { SessionEndService } from '@app/core/session/session-end.service';
import { InquiryRequests, TradeRequestValues } from '@app/core/trade/request-values';
import { LatestInquiry } from '../response-handler/latest-inquiry';
import { TradeUserDataStore } from '../user/trade-user-data-store';

/** Once the answer is there it stays, whatever becomes of later questions: what is shown then is only older. */
class KeptInquiry {
  private readonly inquiry = new LatestInquiry(true);
  private readonly isKept = signal(false);

  readonly state = computed(() => {
    const state = this.inquiry.state();
    return this.isKept() || (state !== 'awaited' && state.kind === 'answered') ? 'there' : state;
  });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.isKept.set(false);
    });
  }

  async ask<R extends InquiryRequests>(request: R, ...values: TradeRequestValues<R>): Promise<void> {
    if (await this.inquiry.ask(request, ...values)) this.isKept.set(true);
  }
}

/** What is refused counts before what is still awaited. */
function stateOf(inquiries: readonly KeptInquiry[]) {
  const missing = inquiries.map(({ state }) => state()).filter(state => state !== 'there');
  return missing.find(state => state !== 'awaited') ?? missing[0] ?? 'there';
}

/**
 * Asks for the customer's money and for what he holds; the stores take the answers themselves. Here stands what has become
 * of the questions, so that nobody reads that he owns nothing when it is only not known.
 */
@Injectable({ providedIn: 'root' })
export class AccountInquiries {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly summary = new KeptInquiry();
  private readonly holdings = new KeptInquiry();
  private readonly funds = new KeptInquiry();
  private readonly strategies = new KeptInquiry();
  private readonly bonds = new KeptInquiry();

  /** Of what is held apart from managed products. */
  readonly holdingsState = this.holdings.state;
  /** Of everything, for what counts it together. */
  readonly state = computed(() => {
    const { investments, bonds } = this.managedAccounts;
    return stateOf([
      ...[this.summary, this.holdings],
      ...(investments.length ? [this.funds, this.strategies] : []),
      ...(bonds.length ? [this.bonds] : []),
    ]);
  });

  load(): void {
    this.loadSummary();
    void this.holdings.ask(TradeRequests.Portfolio, this.tradeUserDataStore.getSecurityAccountList());
    this.loadManaged();
  }

  /** What the managed portfolios hold. */
  loadManaged(): void {
    const { investments, bonds } = this.managedAccounts;
    if (investments.length) {
      void this.funds.ask(TradeRequests.FundPortfolio, investments);
      void this.strategies.ask(TradeRequests.InvestmentStrategiesPortfolio, investments);
    }
    if (bonds.length) void this.bonds.ask(TradeRequests.FixedIncomePortfolio, bonds);
  }

  /** Of what the managed portfolios of a category hold. */
  managedState(category: AccountCategory | undefined) {
    return stateOf(category === AccountCategory.FIXED_INCOME ? [this.bonds] : [this.funds, this.strategies]);
  }

  loadSummary(): void {
    void this.summary.ask(TradeRequests.AccountSummary, this.tradeUserDataStore.getSecurityAccountList());
  }

  private get managedAccounts() {
    return {
      investments: this.tradeUserDataStore.getInvestmentSecurityAccountList(),
      bonds: this.tradeUserDataStore.getFixedIncomeSecurityAccountList(),
    };
  }
}
