import { AccountCategory } from '@protocol/codes/accounts';
import { InquiryRequestTypes as Type } from '@protocol/trade/message-types';
import type { HandlerGroup, HandlerTable, TradeHandler } from '../handlers';
import { askedAccounts } from '../own-accounts';

/** Holdings by kind of account, and cash. */
export const holdingHandlers: HandlerGroup = ({ accounts, orders }): HandlerTable => {
  /** The answer replaces what the client holds of its accounts, so it names only those of that kind. */
  const holdings =
    (category?: AccountCategory): TradeHandler =>
    ({ userId }, data) => {
      const categories = new Map(
        accounts.portfolios(userId).map(record => [record['securityAccountNumber'], record['accountCategory']]),
      );
      const securityAccountList = askedAccounts(accounts, userId, data['securityAccountList']).filter(
        account => category === undefined || categories.get(account) === category,
      );
      return { data: { isFullList: 1, securityAccountList, holdingList: accounts.holdings(securityAccountList) } };
    };

  return {
    [Type.Portfolio]: holdings(),
    [Type.FundPortfolio]: holdings(AccountCategory.INVESTMENT),
    [Type.InvestmentStrategiesPortfolio]: holdings(AccountCategory.INVESTMENT),
    [Type.FixedIncomePortfolio]: holdings(AccountCategory.FIXED_INCOME),
    [Type.BuyingPower]: ({ userId }, data) => ({
      data: { buyingPowerList: accounts.summaries(askedAccounts(accounts, userId, data['securityAccountList'])) },
    }),
    [Type.TreasuryBillPositions]: ({ userId }, data) => ({
      data: { portfolioRecords: orders.treasuryBills(askedAccounts(accounts, userId, data['securityAccountList'])) },
    }),
  };
};
