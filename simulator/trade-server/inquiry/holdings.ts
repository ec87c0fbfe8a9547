import { AccountCategory } from '@protocol/codes/accounts';
import { InquiryRequestTypes as Type } from '@protocol/trade/message-types';
import { HandlerGroup, HandlerTable, TradeHandler, WRONG_PARAMETERS } from '../handlers';
import { ownAccounts } from '../own-accounts';

/** Holdings by kind of account, and cash. */
export const holdingHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts } = environment;

  const holdings =
    (belongs: (category: unknown) => boolean): TradeHandler =>
    (session, data) => {
      const asked = ownAccounts(accounts, session.userId, data['securityAccountList']);
      if (!asked) return WRONG_PARAMETERS;
      const holdingList = accounts.holdings(asked).filter(holding => belongs(holding['accountCategory']));
      return { data: { isFullList: 1, securityAccountList: asked, holdingList } };
    };

  const only = (category: AccountCategory): TradeHandler => holdings(other => other === category);

  return {
    [Type.Portfolio]: holdings(() => true),
    [Type.FundPortfolio]: only(AccountCategory.INVESTMENT),
    [Type.InvestmentStrategiesPortfolio]: only(AccountCategory.INVESTMENT),
    [Type.FixedIncomePortfolio]: only(AccountCategory.FIXED_INCOME),
    [Type.BuyingPower]: (session, data) => {
      const asked = ownAccounts(accounts, session.userId, data['securityAccountList']);
      return asked ? { data: { buyingPowerList: accounts.summaries(asked) } } : WRONG_PARAMETERS;
    },
  };
};
