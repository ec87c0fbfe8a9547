import { FinanceRequestTypes as Type } from '@protocol/trade/message-types';
import type { DepositRequest, Outcome, TradeRecord } from '../../accounts/accounts';
import { Fields } from '../../orders/fields';
import type { Environment } from '../../server/environment';
import { HandlerGroup, HandlerTable, TradeAnswer, TradeHandler, WRONG_PARAMETERS } from '../handlers';
import { withTradingPassword } from '../trading-password';
import { restrictedCurrencies } from './transfer-rules';

/** The smallest card payment, in the currency of cards. */
const SMALLEST_CARD_PAYMENT = { deposits: 5, currency: 'KWD' };

/** Money in, out and between accounts. */
export const cashRequestHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts } = environment;

  const request =
    (ask: (userId: string, request: DepositRequest) => Outcome<TradeRecord>): TradeHandler =>
    ({ userId }, data) => {
      const fields = new Fields(data);
      const account = cashAccountOf(environment, userId, fields);
      if (account === undefined) return WRONG_PARAMETERS;
      const paymentMethod = fields.text('paymentMethod');
      return requestAnswer(ask(userId, { cashAccount: account, amount: fields.number('amount'), paymentMethod }));
    };

  return {
    [Type.Deposit]: withTradingPassword(
      environment,
      request((userId, asked) => accounts.requestDeposit(userId, asked)),
    ),
    [Type.Withdraw]: withTradingPassword(
      environment,
      request((userId, asked) => accounts.requestWithdrawal(userId, asked)),
    ),
    [Type.Cancel]: withTradingPassword(environment, ({ userId }, data) => {
      const requestId = String(data['requestId']);
      return requestAnswer(accounts.cancelRequest(userId, requestId), { requestId });
    }),
    [Type.CashTransfer]: withTradingPassword(environment, transfer(environment)),
    [Type.RequestHistory]: ({ userId }, data) => {
      const fields = new Fields(data);
      const [from, to] = [fields.text('fromDate'), fields.text('toDate') || undefined];
      const type = fields.number('type');
      const requests = accounts.requestHistory(userId, from, to);
      return { data: { requestList: type === 0 ? requests : requests.filter(entry => entry['type'] === type) } };
    },
    [Type.MinKnetPayment]: () => ({ data: SMALLEST_CARD_PAYMENT }),
  };
};

/** A transfer that the customer has declared carries the code that was sent to him for it. */
function transfer({ access, accounts }: Environment): TradeHandler {
  return ({ userId }, data) => {
    const fields = new Fields(data);
    const isDeclared = fields.text('transferPurpose') !== '' || fields.text('otpId') !== '';
    const code = isDeclared ? access.codes.check('request', data['otpId'], data['pinNumber']) : undefined;
    if (code && !(code.right && code.userId === userId)) return failed('This code is wrong or no longer valid');
    const [fromCashAccount, toCashAccount] = [fields.text('fromCashAccount'), fields.text('toCashAccount')];
    const restricted = currenciesOf(accounts.portfolios(userId), [fromCashAccount, toCashAccount]).find(currency =>
      restrictedCurrencies.includes(currency),
    );
    if (restricted !== undefined) return failed(`Transfers in ${restricted} are not possible`);
    return requestAnswer(
      accounts.transfer(userId, { fromCashAccount, toCashAccount, amount: fields.number('amount') }),
    );
  };
}

/** The cash account behind a portfolio, if the request is meant for its currency. */
function cashAccountOf({ accounts }: Environment, userId: string, fields: Fields): string | undefined {
  const portfolio = accounts
    .portfolios(userId)
    .find(record => record['securityAccountNumber'] === fields.text('portfolioID'));
  const isItsCurrency = ['', portfolio?.['cashAccountCurrency']].includes(fields.text('currency'));
  return portfolio && isItsCurrency ? String(portfolio['cashAccountNumber']) : undefined;
}

function currenciesOf(portfolios: readonly TradeRecord[], cashAccounts: readonly string[]): readonly string[] {
  return portfolios
    .filter(portfolio => cashAccounts.includes(String(portfolio['cashAccountNumber'])))
    .map(portfolio => String(portfolio['cashAccountCurrency']));
}

function requestAnswer(outcome: Outcome<TradeRecord>, more: TradeRecord = {}): TradeAnswer {
  if (outcome.refused) return { ...failed(outcome.reason), errorCode: outcome.errorCode };
  const { requestId, paymentMethod } = outcome.value;
  return { data: { status: 1, paymentMethod, referenceId: requestId, ...more } };
}

function failed(rejectReason: string): TradeAnswer {
  return { responseStatus: 0, rejectReason, data: { status: 0 } };
}
