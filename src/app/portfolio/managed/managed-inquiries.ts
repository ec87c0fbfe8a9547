/*
 * Sends the requests for what managed portfolios hold and folds the states of the answers into one
 * for a category. Funds, strategies and bonds each have their own inquiry, so the refusal of one
 * does not hide how the others stand.
 */
import { inject } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';

/** Asks what the managed portfolios hold. The store takes the answers itself; here stands what has become of them. */
export class ManagedInquiries {
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly funds = new LatestInquiry();
  private readonly strategies = new LatestInquiry();
  private readonly bonds = new LatestInquiry();

  /** Of what portfolios of the category hold. */
  stateOf(category: AccountCategory | undefined): DataState {
    // An undefined category counts as funds and strategies too.
    const inquiries = category === AccountCategory.FIXED_INCOME ? [this.bonds] : [this.funds, this.strategies];
    const missing = inquiries.map(({ state }) => state()).filter(state => shownState(state) !== 'there');
    // What is no longer awaited goes first: with funds awaited and strategies refused, the refusal
    // is shown at once. Only when nothing is missing is the result 'there'.
    return missing.find(state => state !== 'awaited') ?? missing[0] ?? 'there';
  }

  requestWealthPortfolioData(): void {
    const investments = this.tradeUserDataStore.getInvestmentSecurityAccountList();
    const bonds = this.tradeUserDataStore.getFixedIncomeSecurityAccountList();
    // Without accounts nothing is sent, and the inquiries keep the state they had.
    if (investments.length) {
      void this.funds.ask(TradeRequests.FundPortfolio, investments);
      void this.strategies.ask(TradeRequests.InvestmentStrategiesPortfolio, investments);
    }
    if (bonds.length) void this.bonds.ask(TradeRequests.FixedIncomePortfolio, bonds);
  }
}
