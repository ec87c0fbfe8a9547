/*
 * Keeps standing orders that buy a product for a fixed amount, and places their purchases when
 * they fall due. Setting one up checks the product, the account and the terms, works out the first
 * date and stores the payment in the customer's file. An hourly check on the clock then goes
 * through these files and sends each due payment to the orders as a normal request. Setup and
 * purchase build that request in the same way, so what is checked at first is what is ordered
 * later. Dates are counted from the day of setup.
 */
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { paymentTime } from '@protocol/trade/payment-days';
import type { Accounts, Outcome, TradeRecord } from '../accounts/accounts';
import { kindOf, numberField, type InstrumentKind } from '../accounts/instrument-kind';
import { done, notFound, refuse } from '../accounts/outcome';
import { dayOf } from '../accounts/reports/report-scope';
import { customerDay, wireDate, wireTime } from '../accounts/times';
import type { Clock } from '../clock/clock';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { Fields } from '../orders/fields';
import type { OrderRequest, Orders } from '../orders/orders';
import { rulesByExchange } from '../orders/rules';
import type { SavedState } from '../server/environment';
import type { CustomerFiles, RecurringPayment } from './customer-files';

/**
 * A payment is ordered at the first check after it falls due, so up to an hour late.
 */
const CHECK_MS = 3_600_000;
const DAY_MS = 86_400_000;
const ACTIVE = 1;
const ACCEPTED = 1;

/** The request that buys each kind of product by its amount. */
const purchases: Partial<Record<InstrumentKind, TradingRequestTypes>> = {
  share: TradingRequestTypes.NormalOrder,
  fund: TradingRequestTypes.NewFundOrder,
  strategy: TradingRequestTypes.NewInvestmentOrder,
};

export interface RecurringPaymentParts {
  readonly clock: Clock;
  readonly market: Market;
  readonly accounts: Accounts;
  readonly orders: Orders;
  readonly files: CustomerFiles;
  readonly state: Pick<SavedState, 'changed'>;
}

/** Standing orders to buy a product for the same amount; they are ordered like the customer would. */
export class RecurringPayments {
  constructor(private readonly parts: RecurringPaymentParts) {
    // Starts with the object itself, so building it is enough to have payments made. Files that
    // are restored or added later are seen too, since the user ids are read anew at each check.
    parts.clock.every(CHECK_MS, () => {
      for (const userId of parts.files.userIds) this.orderDue(userId);
    });
  }

  list(userId: string): readonly TradeRecord[] {
    // A payment that never succeeded gets no last date at all, rather than an empty one.
    return this.parts.files.of(userId).recurringPayments.map(payment => {
      const [exchange, symbol] = payment.key.split('~');
      return {
        recurringPaymentId: payment.id,
        symbol,
        exchange,
        portfolio: payment.account,
        amount: payment.amount,
        currency: payment.currency,
        frequency: payment.frequency,
        creationTime: wireTime(payment.createdAt),
        ...(payment.lastAt === undefined ? {} : { lastPayDate: wireDate(payment.lastAt) }),
        nextPayDate: wireDate(payment.nextAt),
        status: ACTIVE,
      };
    });
  }

  create(userId: string, data: TradeRecord): Outcome<TradeRecord> {
    const fields = new Fields(data);
    const [key, account] = [`${fields.text('exchangeCode')}~${fields.text('symbolCode')}`, fields.text('portfolioID')];
    const instrument = this.parts.market.instruments.get(key);
    // An unknown product, an account of somebody else and a product that cannot be bought by
    // amount get the same answer, so the customer does not learn which it was.
    if (!instrument || !this.parts.accounts.owns(userId, account) || !isOffered(instrument)) return notFound();
    const [amount, frequency] = [fields.number('amount'), fields.number('frequency')];
    const now = this.parts.clock.now();
    const createdAt = setUpDay(fields.text('creationTime'), now);
    const nextAt = paymentTime(createdAt, frequency, 1);
    // No date comes back for a frequency that is not known, such as 9.
    if (nextAt === undefined) return notFound();
    const currency = instrument.settlementCurrency;
    // The moment of setup is part of the id, so an order that is cancelled and set up again later
    // gets a new one.
    const id = `RP${now.toString(36).toUpperCase()}-${account}-${instrument.symbolCode}`;
    const payment = { id, account, key, amount, currency, frequency, createdAt, nextAt };
    // A request without a currency is taken to mean the settlement currency.
    const reason = this.reasonAgainst(userId, payment, instrument, fields.text('currency') || currency);
    if (reason) return refuse(reason);
    this.parts.files.of(userId).recurringPayments.push(payment);
    return done({ recurringPaymentId: id });
  }

  cancel(userId: string, id: string): Outcome<TradeRecord> {
    const file = this.parts.files.of(userId);
    const left = file.recurringPayments.filter(payment => payment.id !== id);
    // Nothing was removed, so the id is unknown or belongs to another customer.
    if (left.length === file.recurringPayments.length) return notFound();
    file.recurringPayments = left;
    return done({ status: 1 });
  }

  /** In words that the customer reads. */
  private reasonAgainst(
    userId: string,
    payment: RecurringPayment,
    instrument: Instrument,
    wantedCurrency: string,
  ): string | undefined {
    const { key, account, amount, currency } = payment;
    if (wantedCurrency !== currency) return `Payments are made in ${currency}`;
    // Written as a negation so that NaN is refused too.
    if (!(amount > 0)) return 'Enter an amount above 0';
    const smallest = numberField(instrument, 'minInvest');
    if (amount < smallest) return `The smallest payment is ${smallest} ${currency}`;
    const { recurringPayments } = this.parts.files.of(userId);
    // The same product may be bought for another account, but not twice for one.
    const isKnown = recurringPayments.some(known => known.key === key && known.account === account);
    if (isKnown) return 'This account already invests in this product';
    // Asked last, because it takes a complete order: the rules for orders decide whether this one
    // could be placed now.
    return this.parts.orders.reasonAgainst(purchaseOf(userId, payment, instrument));
  }

  private orderDue(userId: string): void {
    const now = this.parts.clock.now();
    for (const payment of this.parts.files.of(userId).recurringPayments) {
      if (payment.nextAt > now) continue;
      const dueAt = payment.nextAt;
      // Moved on before the order is sent and whatever its answer is: a refused payment waits for
      // its next date instead of being tried again every hour.
      payment.nextAt = nextAfter(payment, now);
      const instrument = this.parts.market.instruments.get(payment.key);
      const answer = instrument && this.parts.orders.handle(purchaseOf(userId, payment, instrument));
      // Keeps the day on which it was due, not the moment of the check.
      if (answer?.responseStatus === ACCEPTED) payment.lastAt = dueAt;
      // Else a restart would pay a second time.
      this.parts.state.changed();
    }
  }
}

/** The customer reads on which day he pays: it follows from that of his own calendar, unless his device is wrong. */
function setUpDay(creationTime: string, now: number): number {
  // A time that cannot be read becomes NaN, which fails the comparison below and leaves today. If
  // today is the 25th, the 26th is accepted, while the 27th is replaced by the 25th.
  const [told = NaN, today] = [dayOf(creationTime), customerDay(now)];
  return Math.abs(told - today) <= DAY_MS ? told : today;
}

/** The order that the customer would send himself. */
function purchaseOf(userId: string, { account, amount }: RecurringPayment, instrument: Instrument): OrderRequest {
  // Shares are ordered by their value with consent to fractions, funds and strategies by an
  // investment amount.
  const type = purchases[kindOf(instrument)] ?? TradingRequestTypes.NormalOrder;
  const data = {
    securityAccountNumber: account,
    portfolioID: account,
    exchangeCode: instrument.exchangeCode,
    symbolCode: instrument.symbolCode,
    side: OrderSides.Buy,
    orderType: OrderTypes.Market,
    ...(type === TradingRequestTypes.NormalOrder
      ? { orderValue: amount, agreedToFractionalTrading: 1 }
      : { investmentAmount: amount }),
  };
  return { userId, type, requestId: '', data };
}

/** What was missed while the brokerage stood still is not made up for. */
function nextAfter({ createdAt, frequency }: RecurringPayment, now: number): number {
  // Counts from the day of setup each time, so a short month does not shift the later ones. Set up
  // on 31 January and checked on 15 May, it passes 28 February, 31 March and 30 April and stops at
  // 31 May.
  let nth = 1;
  let next = paymentTime(createdAt, frequency, nth);
  while (next !== undefined && next <= now) next = paymentTime(createdAt, frequency, ++nth);
  // Without a further date the payment does not fall due again.
  return next ?? Infinity;
}

/** Shares must be sold in parts, because an amount seldom buys whole ones. */
function isOffered(instrument: Instrument): boolean {
  const kind = kindOf(instrument);
  // An exchange without rules counts as one that sells no fractions.
  return kind === 'share'
    ? (rulesByExchange.get(instrument.exchangeCode)?.allowsFractions ?? false)
    : purchases[kind] !== undefined;
}
