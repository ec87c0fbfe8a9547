import { Injectable, computed, inject } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { AllOption } from '@app/constants/filters';
import { isManaged } from '../user/portfolio-lists';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { AccountSummaryDataStore, HeldKind } from './account-summary-data-store';
import { KeptInquiry, stateOfAll } from './kept-inquiry';
import { TreasurySavings } from './treasury-savings.service';

/**
 * Asks for the customer's money and for what he holds; the stores take the answers themselves. Here stands what has become
 * of the questions, so that nobody reads that he owns nothing when it is only not known.
 */
@Injectable({ providedIn: 'root' })
export class AccountInquiries {
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly treasurySavings = inject(TreasurySavings);
  private readonly summary = new KeptInquiry();
  private readonly holdings = new KeptInquiry();
  private readonly funds = new KeptInquiry(true);
  private readonly strategies = new KeptInquiry(true);
  private readonly bonds = new KeptInquiry(true);
  /** Without them amounts in several currencies can't be added up. */
  private readonly rates = new KeptInquiry();

  /** Of cash, and of what can be bought for. */
  readonly cashState = this.summary.state;
  /** Of what is held apart from managed products. */
  readonly holdingsState = this.holdings.state;
  /** Of all that is held, for lists that have it together. */
  readonly heldState = computed(() =>
    stateOfAll([this.holdings, this.treasurySavings, ...this.managedInquiriesOf(AllOption.All)]),
  );
  /** Of everything, for what counts it together. */
  readonly state = computed(() =>
    stateOfAll([
      this.summary,
      { state: this.heldState },
      ...(this.tradeUserDataStore.userEntity.currencyList.length > 1 ? [this.rates] : []),
    ]),
  );

  load(): void {
    void this.rates.ask(TradeRequests.ExchangeRate);
    this.loadSummary();
    void this.holdings.ask(TradeRequests.Portfolio, this.tradeUserDataStore.getSecurityAccountList());
    this.loadManaged();
    this.treasurySavings.load();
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
    return stateOfAll(this.managedInquiries(category));
  }

  /** Whether it is known what a portfolio, or all of them ("ALL"), are worth: cash without the holdings is no worth. */
  isWorthKnown(portfolio: string, currency: string): boolean {
    return this.worthState(portfolio) === 'there' && this.accountSummaryDataStore.canConvertAll(portfolio, currency);
  }

  /** The same of what is held alone: of managed products, or of everything else. */
  isHeldKnown(kind: HeldKind, portfolio: string, currency: string): boolean {
    const isTold = stateOfAll(this.heldInquiries(kind, portfolio)) === 'there';
    return isTold && this.accountSummaryDataStore.canConvertHeld(kind, portfolio, currency);
  }

  private heldInquiries(kind: HeldKind, portfolio: string): readonly KeptInquiry[] {
    const record = this.tradeUserDataStore.userEntity.portfolioMap.get(portfolio);
    if (record && isManaged(record) !== (kind === 'managed')) return []; // it holds nothing of the other kind
    return kind === 'managed' ? this.managedInquiriesOf(portfolio) : [this.holdings];
  }

  private worthState(portfolio: string) {
    const record = this.tradeUserDataStore.userEntity.portfolioMap.get(portfolio);
    if (!record) return this.state();
    return stateOfAll([
      this.summary,
      ...(isManaged(record) ? this.managedInquiriesOf(portfolio) : [this.holdings]),
      ...(record.treasuryEnabled ? [this.treasurySavings] : []),
    ]);
  }

  private managedInquiriesOf(portfolio: string): readonly KeptInquiry[] {
    const record = this.tradeUserDataStore.userEntity.portfolioMap.get(portfolio);
    if (record) return this.managedInquiries(record.accountCategory);
    const { investments, bonds } = this.managedAccounts;
    return [...(investments.length ? [this.funds, this.strategies] : []), ...(bonds.length ? [this.bonds] : [])];
  }

  private managedInquiries(category: AccountCategory | undefined): readonly KeptInquiry[] {
    return category === AccountCategory.FIXED_INCOME ? [this.bonds] : [this.funds, this.strategies];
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
