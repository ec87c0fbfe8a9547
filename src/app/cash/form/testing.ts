import { TestBed } from '@angular/core/testing';
import { AccountCategory } from '@protocol/codes/accounts';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { SentRequest, TradingDesk } from '@app/stores/trading/submission/testing';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';

/** Money that can leave, and what of it comes from sales that are not settled yet. */
const CASH = { cashForTransfer: 500, cashForWithdraw: 400, unrealizedSales: 100 };

const settle = () => new Promise(resolve => setTimeout(resolve));

/** 500 dinars and 500 dollars, of which 100 each come from sales that are not settled yet. */
export class CashCustomer {
  readonly desk = new TradingDesk();
  readonly userEntity = TestBed.inject(TradeUserDataStore).userEntity;

  constructor({ cash = CASH, dollarAccount = 'C2' }: { readonly cash?: object; readonly dollarAccount?: string } = {}) {
    const accounts = [
      { securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'KWD' },
      { securityAccountNumber: 'S2', cashAccountNumber: dollarAccount, currency: 'USD' },
    ];
    this.userEntity.userId = '700123';
    this.userEntity.portfolioList = accounts.map(({ currency, ...account }) => ({
      ...account,
      cashAccountCurrency: currency,
      accountCategory: AccountCategory.EQUITY,
    }));
    TestBed.inject(AccountSummaryDataStore);
    const buyingPowerList = accounts.map(account => ({ ...account, ...cash }));
    this.desk.surroundings.answers.receive(TradeMetaGroups.Inquiry, InquiryResponseTypes.BuyingPower, {
      buyingPowerList,
    });
  }

  /** What leaves, once the brokerage has given the list of former requests. */
  async sent(type: TradeRequests): Promise<readonly SentRequest['value'][]> {
    await settle();
    this.desk.answer(this.desk.requests(TradeRequests.RequestHistory).at(-1), { requestList: [] });
    await settle();
    return this.desk.requests(type).map(({ value }) => value);
  }
}
