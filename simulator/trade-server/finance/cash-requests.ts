/*
 * Handles deposits, withdrawals, transfers, cancellations and the history of cash requests.
 * Requests that move or cancel money pass a check of the trading password and, unless the
 * environment is terse, a guard against repetition. The handlers then make sure that the accounts
 * belong to the customer, and the books decide on the rest. Each outcome is turned into the same
 * form of answer, with a status of 1 or 0 in its data.
 */
import { PaymentMethod } from '@protocol/codes/cash';
import { FinanceRequestTypes as Type } from '@protocol/trade/message-types';
import type { DepositRequest, Outcome, TradeRecord } from '../../accounts/accounts';
import { Fields } from '../../orders/fields';
import type { Environment } from '../../server/environment';
import { HandlerGroup, HandlerTable, TradeAnswer, TradeHandler, WRONG_PARAMETERS } from '../handlers';
import { customerBanks } from '../../seed/customer-banks';
import { withTradingPassword } from '../trading-password';
import { onlyOnce } from './only-once';
import { SMALLEST_CARD_PAYMENT, restrictedCurrencies, transferTypeOf } from './transfer-rules';

/** Money in, out and between accounts. */
export const cashRequestHandlers: HandlerGroup = (environment): HandlerTable => {
  const { accounts, isTerse } = environment;
  // Wraps each handler that changes something; history and smallest payment only read and do
  // without.
  const once = (handler: TradeHandler): TradeHandler => {
    const checked = withTradingPassword(environment, handler);
    // The guard lies outside the password check, so it sees a request before its password is
    // looked at.
    return isTerse ? checked : onlyOnce(checked);
  };

  // Deposits and withdrawals differ only in the call to the books, which is passed in as ask;
  // reading the fields and finding the account is shared.
  const request =
    (ask: (userId: string, request: DepositRequest) => Outcome<TradeRecord>): TradeHandler =>
    ({ userId }, data) => {
      const fields = new Fields(data);
      const account = cashAccountOf(environment, userId, fields);
      // Covers an unknown or foreign portfolio as well as a currency that is not the portfolio's.
      if (account === undefined) return WRONG_PARAMETERS;
      const paymentMethod = fields.text('paymentMethod');
      return requestAnswer(ask(userId, { cashAccount: account, amount: fields.number('amount'), paymentMethod }));
    };

  return {
    [Type.Deposit]: once(request((userId, asked) => accounts.requestDeposit(userId, asked))),
    [Type.Withdraw]: once((session, data, call) => {
      // The destination is checked before anything is booked; the portfolio that pays is checked
      // afterwards, in request.
      if (!isOwnBankAccount(environment, session.userId, new Fields(data))) return WRONG_PARAMETERS;
      return request((userId, asked) => accounts.requestWithdrawal(userId, asked))(session, data, call);
    }),
    [Type.Cancel]: once(({ userId }, data) => {
      const requestId = String(data['requestId']);
      // The id is given again as requestId, next to the referenceId that answers of this kind
      // have.
      return requestAnswer(accounts.cancelRequest(userId, requestId), { requestId });
    }),
    [Type.CashTransfer]: once(transfer(environment)),
    [Type.RequestHistory]: ({ userId }, data) => {
      const fields = new Fields(data);
      // An empty end date becomes undefined, which leaves the period open at its end.
      const [from, to] = [fields.text('fromDate'), fields.text('toDate') || undefined];
      const type = fields.number('type');
      const requests = accounts.requestHistory(userId, from, to);
      // Type 0 asks for all kinds of requests; any other number keeps only the entries of that
      // type.
      return { data: { requestList: type === 0 ? requests : requests.filter(entry => entry['type'] === type) } };
    },
    [Type.MinKnetPayment]: () => ({ data: SMALLEST_CARD_PAYMENT }),
  };
};

/** A transfer to another currency is declared by the customer, who gives the code that was sent to him for it. */
function transfer({ access, accounts }: Environment): TradeHandler {
  return ({ userId }, data) => {
    const fields = new Fields(data);
    const [fromCashAccount, toCashAccount] = [fields.text('fromCashAccount'), fields.text('toCashAccount')];
    const portfolios = accounts.portfolios(userId);
    // Currencies come from the customer's own portfolios, so somebody else's account finds no
    // currency here.
    const [from = '', to = ''] = [fromCashAccount, toCashAccount].map(account => currencyOf(portfolios, account));
    // One restricted side is enough to stop the transfer, whether money would leave or enter that
    // currency.
    const restricted = [from, to].find(currency => restrictedCurrencies.includes(currency));
    if (restricted !== undefined) return failed(`Transfers in ${restricted} are not possible`);
    // A transfer within one currency needs neither declaration nor code. From USD to KWD it needs
    // a purpose, the matching transfer type and a code.
    if (from !== to) {
      const isDeclared =
        fields.text('transferPurpose') && fields.number('transferType') === Number(transferTypeOf(from, to));
      if (!isDeclared) return failed('Declare the purpose and the kind of this transfer');
      // Comes after the declaration, so an incomplete request is refused before its code is looked
      // at.
      const code = access.codes.check('request', data['otpId'], data['pinNumber']);
      // A right code is not enough: it must have been issued to this same customer.
      if (!(code.right && code.userId === userId)) return failed('This code is wrong or no longer valid');
    }
    return requestAnswer(
      accounts.transfer(userId, { fromCashAccount, toCashAccount, amount: fields.number('amount') }),
    );
  };
}

/** Money leaves for accounts of the customer alone; where his record says so, for those in the same currency. */
function isOwnBankAccount({ accounts }: Environment, userId: string, fields: Fields): boolean {
  const number = fields.text('bankAccountNumber');
  // Without an account number there is nothing to compare, which is fine for ways of payment other
  // than the bank; a bank payment without a number goes on and has to match.
  if (number === '' && fields.text('paymentMethod') !== String(PaymentMethod.Bank)) return true;
  // The account must be found under the bank that is named. An unknown bank, or a number that
  // belongs to another bank, leaves account undefined and so fails.
  const bank = customerBanks(userId).find(({ bankCode }) => bankCode === fields.text('bankCode'));
  const account = bank?.bankAccount.find(({ bankAccNum }) => bankAccNum === number);
  const isChecked = Number(accounts.userRecord(userId)['validateWithdrawCurrency']) === 1;
  // The currency matters only where the customer's record has validateWithdrawCurrency set to 1.
  return account !== undefined && (!isChecked || account.currency === fields.text('currency'));
}

/** The cash account behind a portfolio, if the request is meant for its currency. */
function cashAccountOf({ accounts }: Environment, userId: string, fields: Fields): string | undefined {
  const portfolio = accounts
    .portfolios(userId)
    .find(record => record['securityAccountNumber'] === fields.text('portfolioID'));
  // No currency means the portfolio's own: a KWD portfolio takes '' and 'KWD' but not 'USD'.
  const isItsCurrency = ['', portfolio?.['cashAccountCurrency']].includes(fields.text('currency'));
  return portfolio && isItsCurrency ? String(portfolio['cashAccountNumber']) : undefined;
}

function currencyOf(portfolios: readonly TradeRecord[], cashAccount: string): string {
  const portfolio = portfolios.find(({ cashAccountNumber }) => cashAccountNumber === cashAccount);
  // An unknown account is read as an empty record, so the caller gets a text in any case and no
  // exception.
  return new Fields(portfolio ?? {}).text('cashAccountCurrency');
}

function requestAnswer(outcome: Outcome<TradeRecord>, more: TradeRecord = {}): TradeAnswer {
  // Keeps the error code of the books, which failed alone would not carry.
  if (outcome.refused) return { ...failed(outcome.reason), errorCode: outcome.errorCode };
  const { requestId, paymentMethod } = outcome.value;
  // The extra fields come last and could replace the standard ones, so callers must choose their
  // names with care.
  return { data: { status: 1, paymentMethod, referenceId: requestId, ...more } };
}

/**
 * The failure shows in the header status and again in the data, where clients find the 1 of a
 * success.
 */
function failed(rejectReason: string): TradeAnswer {
  return { responseStatus: 0, rejectReason, data: { status: 0 } };
}
