/*
 * Moves money between a customer's cash accounts and takes deposits and withdrawals through a
 * simulated approval. A transfer is posted to the books at once, while other requests are stored
 * as open and decided by a clock timer or a call to approve. A withdrawal reserves its cash when
 * it is asked for; the cash leaves the account on approval, and each decision releases the
 * reservation. The requests live in the books' data, not in this class, so timers look them up
 * again by id.
 */
import { PaymentMethod, TradeRequestStatus } from '@protocol/codes/cash';
import { FinanceRequestTypes } from '@protocol/trade/message-types';
import type { Clock } from '../clock/clock';
import type { CashDesk, DepositRequest, Outcome, TradeRecord, TransferRequest } from './accounts';
import type { Books } from './books';
import { amountOf, major, type Minor } from './money';
import { done, notFound, refuse } from './outcome';
import type { CashAccount, CashRequest, CashRequestKind } from './state';
import { customerDay, wireDate, wireTime } from './times';
import type { Valuation } from './valuation';

const APPROVAL_MS = 20_000;
/** Requests above this amount wait for a person. */
const LARGEST_AUTOMATIC_AMOUNT = 10_000;
/** Within this time the payment partner must have been asked to pay a withdrawal out. */
const PAYOUT_MS = 300_000;
/** The payment partner knows no other money. */
export const PARTNER_CURRENCY = 'KWD';
const OPEN = TradeRequestStatus.PENDING;
const PAYING_OUT = TradeRequestStatus.LEVEL_1_APPROVED;

const REQUEST_TYPES: Readonly<Record<CashRequestKind, FinanceRequestTypes>> = {
  deposit: FinanceRequestTypes.Deposit,
  withdrawal: FinanceRequestTypes.Withdraw,
  transfer: FinanceRequestTypes.CashTransfer,
};

/** What the customer's record says of his money. */
export interface CashRights {
  readonly mayWithdraw: (userId: string, currency: string) => boolean;
  /** The proceeds of sales that are not settled yet may move between his accounts. */
  readonly mayMovePendingSales: (userId: string) => boolean;
}

/** Deposits, withdrawals and transfers, with the back office that approves them. */
export class CashRequests implements Omit<CashDesk, 'createCashAccount'> {
  /**
   * Only approve calls notify; the other methods just hand the record back to their caller.
   */
  constructor(
    private readonly clock: Clock,
    private readonly books: Books,
    private readonly valuation: Valuation,
    private readonly rights: CashRights,
    private readonly notify: (userId: string, data: TradeRecord) => void,
  ) {}

  transfer(userId: string, { fromCashAccount, toCashAccount, amount }: TransferRequest): Outcome<TradeRecord> {
    const [from, to] = [this.own(userId, fromCashAccount), this.own(userId, toCashAccount)];
    if (!from || !to) return notFound();
    // Both lookups return the stored object, so comparing references is enough to spot the same
    // account given twice.
    if (from === to) return refuse('Choose two different accounts');
    const minor = wholeAmount(amount, from.currency);
    if (minor === undefined) return refuse('Enter an amount above 0');
    const { balance, blocked, unrealizedSales } = this.valuation.cash(from);
    const pendingSales = this.rights.mayMovePendingSales(userId) ? unrealizedSales : 0;
    // Pending sales are part of the balance, so they are taken off here and added back only for
    // customers who may move them. With balance 100, blocked 10 and pending 30, settled is 60: a
    // transfer of 80 needs that right.
    const settled = balance - blocked - unrealizedSales;
    if (minor > settled + pendingSales) return refuse('Not enough cash for this transfer');
    // Converted before anything is posted, so a missing rate refuses the transfer with both
    // accounts untouched.
    const received = this.valuation.convert(minor, from.currency, to.currency);
    if (received <= 0) return refuse('No exchange rate for these currencies');
    this.books.post(from.number, 'transfer', `Transfer to ${to.number}`, -minor);
    this.books.post(to.number, 'transfer', `Transfer from ${from.number}`, received);
    // The part that settled cash did not cover: with 60 settled and 80 sent it is 20, with 50 sent
    // it is -10. A negative settled counts as 0, so the part is never larger than the transfer
    // itself.
    this.books.movePendingSales(from, to, minor - Math.max(settled, 0));
    // Stored as already approved, so resume never schedules it and it cannot be cancelled.
    const request = this.add(userId, 'transfer', minor, from.currency, TradeRequestStatus.APPROVED, {
      fromCashAccount,
      toCashAccount,
    });
    return done(requestRecord(request));
  }

  requestDeposit(userId: string, request: DepositRequest): Outcome<TradeRecord> {
    return this.request(userId, 'deposit', request);
  }

  requestWithdrawal(userId: string, request: DepositRequest): Outcome<TradeRecord> {
    return this.request(userId, 'withdrawal', request);
  }

  /**
   * Books the money at once: the request is added as open and approved in the same call, without
   * schedule and its size limit. The customer is notified as for any approval.
   */
  deposit(userId: string, request: DepositRequest): Outcome<TradeRecord> {
    const account = this.own(userId, request.cashAccount);
    if (!account) return notFound();
    const minor = wholeAmount(request.amount, account.currency);
    if (minor === undefined) return refuse('Enter an amount above 0');
    const entry = this.add(userId, 'deposit', minor, account.currency, OPEN, {
      toCashAccount: account.number,
      ...(request.paymentMethod ? { paymentMethod: request.paymentMethod } : {}),
    });
    return this.approve(entry.id, TradeRequestStatus.APPROVED);
  }

  cancelRequest(userId: string, requestId: string): Outcome<TradeRecord> {
    const request = this.find(requestId);
    // An unknown id and another customer's request get the same answer.
    if (request?.userId !== userId) return notFound();
    if (!isOpen(request)) return refuse('This request was already decided');
    // A withdrawal that is being paid out still counts as open, so it needs its own check.
    if (request.status === Number(PAYING_OUT)) return refuse('This withdrawal is already on its way');
    return this.close(request, TradeRequestStatus.CANCELLED);
  }

  beginPayout(userId: string, requestId: string, amount: number): Outcome<TradeRecord> {
    const request = this.find(requestId);
    const isWaiting = request?.userId === userId && isForPartner(request) && request.status === Number(OPEN);
    // The amount must equal the requested one exactly, in whole currency units, or the request
    // counts as not found.
    if (!isWaiting || major(request.amount, request.currency) !== amount) return notFound();
    // Leaving the pending status is what disarms the timer of awaitPayout and blocks cancelling.
    // The cash stays reserved until approve decides.
    request.status = PAYING_OUT;
    return done(requestRecord(request));
  }

  approve(requestId: string, status: number, rejectReason?: string): Outcome<TradeRecord> {
    const request = this.find(requestId);
    if (!request) return notFound();
    // Keeps a request from being paid twice when a timer and a manual decision both reach it.
    if (!isOpen(request)) return refuse('This request was already decided');
    if (rejectReason) request.rejectReason = rejectReason;
    // Money moves only for the approved status; any other status just closes the request.
    if ((status as TradeRequestStatus) === TradeRequestStatus.APPROVED) this.pay(request);
    const outcome = this.close(request, status);
    // Comes after close, so that the customer's record carries the new status.
    this.notify(request.userId, requestRecord(request));
    return outcome;
  }

  requestHistory(userId: string, fromDate = '', toDate = '99999999'): readonly TradeRecord[] {
    return this.books
      .data()
      .requests.filter(request => request.userId === userId)
      .filter(({ time }) => wireDate(customerDay(time)) >= fromDate && wireDate(customerDay(time)) <= toDate)
      .map(requestRecord)
      .reverse();
  }

  /** Goes on with what waited for its approval when the data was saved. */
  resume(): void {
    // Timers are not part of the data. Ordinary requests wait the full approval time again, while
    // partner withdrawals keep the deadline counted from their stored time.
    for (const request of this.books.data().requests.filter(isOpen)) this.schedule(request);
  }

  private request(userId: string, kind: 'deposit' | 'withdrawal', asked: DepositRequest): Outcome<TradeRecord> {
    const account = this.own(userId, asked.cashAccount);
    if (!account) return notFound();
    const minor = wholeAmount(asked.amount, account.currency);
    if (minor === undefined) return refuse('Enter an amount above 0');
    // The currency matters only for partner payments: a partner withdrawal in another currency is
    // refused, while other payment methods need just the customer's right. Deposits skip this
    // check.
    const isPartnerMoney = asked.paymentMethod !== PaymentMethod.Partner || account.currency === PARTNER_CURRENCY;
    if (kind === 'withdrawal' && !(isPartnerMoney && this.rights.mayWithdraw(userId, account.currency))) {
      return refuse(`Withdrawals in ${account.currency} are not possible`);
    }
    const { balance, blocked, unrealizedSales } = this.valuation.cash(account);
    // Pending sales never count here, not even for customers who may transfer them.
    if (kind === 'withdrawal' && minor > balance - blocked - unrealizedSales) {
      return refuse('Not enough cash for this withdrawal');
    }
    const request = this.add(userId, kind, minor, account.currency, OPEN, {
      [kind === 'deposit' ? 'toCashAccount' : 'fromCashAccount']: account.number,
      ...(asked.paymentMethod ? { paymentMethod: asked.paymentMethod } : {}),
    });
    // Needs the id from add, because close releases the reservation under that same id.
    if (kind === 'withdrawal') this.books.reserve({ id: request.id, cashAccount: account.number, cash: minor });
    this.schedule(request);
    return done(requestRecord(request));
  }

  private schedule(request: CashRequest): void {
    if (isForPartner(request)) {
      this.awaitPayout(request);
      return;
    }
    // Measured in whole units of the request's own currency, without conversion. Exactly 10,000 is
    // still approved by the timer; anything above stays open until approve is called.
    if (major(request.amount, request.currency) > LARGEST_AUTOMATIC_AMOUNT) return;
    this.clock.after(APPROVAL_MS, () => {
      // Looked up again because the request may have been decided, or the data replaced by a
      // restore, while the timer ran.
      const current = this.find(request.id);
      if (current && isOpen(current)) this.approve(current.id, TradeRequestStatus.APPROVED);
    });
  }

  private awaitPayout({ id, time }: CashRequest): void {
    // The wait is what remains of the deadline: 240 seconds after the request, 60 seconds are
    // left. A deadline that passed before a restore gives 0 rather than a negative delay.
    this.clock.after(Math.max(0, time + PAYOUT_MS - this.clock.now()), () => {
      if (this.find(id)?.status !== Number(OPEN)) return;
      this.approve(id, TradeRequestStatus.REJECTED, 'Our partner was not asked to pay this withdrawal out');
    });
  }

  /**
   * Transfers have no branch, since transfer posts both sides itself.
   */
  private pay({ id, kind, amount, toCashAccount, fromCashAccount }: CashRequest): void {
    if (kind === 'deposit' && toCashAccount) this.books.post(toCashAccount, 'deposit', `Deposit ${id}`, amount);
    if (kind === 'withdrawal' && fromCashAccount) {
      this.books.post(fromCashAccount, 'withdrawal', `Withdrawal ${id}`, -amount);
    }
  }

  private close(request: CashRequest, status: number): Outcome<TradeRecord> {
    // Changes the stored request in place. The release also runs for deposits, which never
    // reserved anything.
    request.status = status;
    this.books.release(request.id);
    return done(requestRecord(request));
  }

  private add(
    userId: string,
    kind: CashRequestKind,
    amount: Minor,
    currency: string,
    status: TradeRequestStatus,
    accounts: Partial<CashRequest>,
  ): CashRequest {
    const id = this.books.nextId('R');
    // The shared fields come after the spread, so nothing in accounts can override them. The time
    // is the start of the payout deadline and the date that requestHistory filters by.
    const request: CashRequest = { ...accounts, id, userId, kind, amount, currency, status, time: this.clock.now() };
    this.books.data().requests.push(request);
    return request;
  }

  /**
   * Gives undefined for an unknown account as well as for another customer's, so callers answer
   * both alike.
   */
  private own(userId: string, cashAccount: string): CashAccount | undefined {
    const account = this.books.data().cash[cashAccount];
    return account?.userId === userId ? account : undefined;
  }

  /**
   * Returns the live object from the books, so setting its status changes the stored data.
   */
  private find(id: string): CashRequest | undefined {
    return this.books.data().requests.find(request => request.id === id);
  }
}

function isForPartner({ kind, paymentMethod }: CashRequest): boolean {
  return kind === 'withdrawal' && paymentMethod === PaymentMethod.Partner;
}

function isOpen(request: CashRequest): boolean {
  // Relies on the numeric order of the status codes: whatever lies below approved is undecided.
  return request.status < Number(TradeRequestStatus.APPROVED);
}

/** The amount in the smallest unit; nothing when it is not above 0 or finer than the currency. */
function wholeAmount(amount: number, currency: string): Minor | undefined {
  if (!Number.isFinite(amount) || amount <= 0) return undefined;
  const minor = amountOf(currency, [amount]);
  // Converting back must give the same number. With two decimals, 1.005 becomes 100 or 101 units,
  // neither of which is 1.005 again, so it is refused instead of rounded.
  return minor > 0 && Number.isSafeInteger(minor) && major(minor, currency) === amount ? minor : undefined;
}

/**
 * A copy of the request as it stands now, with the amount back in whole currency units; later
 * status changes do not show in it.
 */
function requestRecord(request: CashRequest): TradeRecord {
  return {
    requestId: request.id,
    type: REQUEST_TYPES[request.kind],
    status: request.status,
    amount: major(request.amount, request.currency),
    currency: request.currency,
    fromCashAccount: request.fromCashAccount,
    toCashAccount: request.toCashAccount,
    paymentMethod: request.paymentMethod,
    date: wireTime(request.time),
    rejectReason: request.rejectReason,
  };
}
