import { computed, inject, signal } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeRequests } from '@protocol/trade/requests';
import { WidgetTypes } from '@app/config/views/widget-types';
import { generateKey } from '@app/core/formatting/keys';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { Change, settledChange } from '@app/stores/trading/submission/change';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** In which built portfolios are paid for. */
const CURRENCY = 'USD';

/** The accounts that built portfolios come into, with the money behind them. */
export class InvestmentAccounts {
  private readonly accountInquiries = inject(AccountInquiries);
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly creation = new Change({ refused: 'ACCOUNT_NOT_CREATED', status: 'status' });

  readonly isCreating = this.creation.isSending;
  readonly isRefreshing = signal(false);
  readonly options = computed(() =>
    this.userEntity.portfolioOptions(
      this.userEntity.live().portfolioDropDownList(false, AccountCategory.PORTFOLIO_BUILDER),
    ),
  );

  /** Nothing until the brokerage has told it. */
  buyingPower(account: string, currency: string): number | undefined {
    const summary = this.accountSummaryDataStore.getAccount(account)?.live();
    return summary && this.accountSummaryDataStore.getBuyingPowerRawValue(account, currency);
  }

  /** The number that transfers know it by. */
  cashAccountOf(account: string): string | undefined {
    return this.userEntity.portfolioMap.get(account)?.cashAccountNumber;
  }

  /** Gives the number of the new account. */
  async create(): Promise<string | undefined> {
    const settled = await settledChange(await this.creation.send(TradeRequests.CreateCashAccount, CURRENCY));
    if (settled?.kind !== 'accepted') return undefined;
    await this.refresh();
    const { securityAccountNumber: number } = settled.data;
    return typeof number === 'string' ? number : undefined;
  }

  /** There may be another account, or other money. */
  async refresh(): Promise<void> {
    this.isRefreshing.set(true);
    await this.tradeInquiries.ask(TradeRequests.PortfolioHeaders);
    this.isRefreshing.set(false);
    this.accountInquiries.loadSummary();
  }

  /** To the account that pays for portfolios. Leaves at once: the accounts come meanwhile. */
  goToTransfer(account: string | undefined): void {
    void this.refresh();
    const { cashAccountCurrency, cashAccountNumber } = this.userEntity.portfolioMap.get(account ?? '') ?? {};
    this.navigationService.navigateToRootView(WidgetTypes.TradeRequests, {
      directlyNavigateTab: 'currency-conversion',
      toAccount: cashAccountNumber && generateKey(cashAccountNumber, cashAccountCurrency),
    });
  }
}
