import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { TradingRequestTypes } from '@protocol/trade/message-types';
import { paymentTime } from '@protocol/trade/payment-days';
import type { Accounts, Outcome, TradeRecord } from '../accounts/accounts';
import { kindOf, numberField, type InstrumentKind } from '../accounts/instrument-kind';
import { done, notFound, refuse } from '../accounts/outcome';
import { wireDate, wireTime } from '../accounts/times';
import type { Clock } from '../clock/clock';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { Fields } from '../orders/fields';
import type { Orders } from '../orders/orders';
import { rulesByExchange } from '../orders/rules';
import type { CustomerFiles, RecurringPayment } from './customer-files';

const CHECK_MS = 3_600_000;
const ACTIVE = 1;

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
}

/** Standing orders to buy a product for the same amount; they are ordered like the customer would. */
export class RecurringPayments {
  constructor(private readonly parts: RecurringPaymentParts) {
    parts.clock.every(CHECK_MS, () => {
      for (const userId of parts.files.userIds) this.orderDue(userId);
    });
  }

  list(userId: string): readonly TradeRecord[] {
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
    const key = `${fields.text('exchangeCode')}~${fields.text('symbolCode')}`;
    const account = fields.text('portfolioID');
    const [amount, frequency] = [fields.number('amount'), fields.number('frequency')];
    const { recurringPayments } = this.parts.files.of(userId);
    const instrument = this.parts.market.instruments.get(key);
    if (!instrument || !this.parts.accounts.owns(userId, account) || !isOffered(instrument)) return notFound();
    const currency = instrument.settlementCurrency;
    if (fields.has('currency') && fields.text('currency') !== currency)
      return refuse(`Payments are made in ${currency}`);
    if (!(amount > 0)) return refuse('Enter an amount above 0');
    const smallest = numberField(instrument, 'minInvest');
    if (amount < smallest) return refuse(`The smallest payment is ${smallest} ${currency}`);
    const createdAt = this.parts.clock.now();
    const nextAt = paymentTime(createdAt, frequency, 1);
    if (nextAt === undefined) return notFound();
    if (recurringPayments.some(payment => payment.key === key && payment.account === account)) {
      return refuse('This account already invests in this product');
    }
    const id = `RP${createdAt.toString(36).toUpperCase()}${recurringPayments.length}`;
    recurringPayments.push({
      id,
      account,
      key,
      amount,
      currency,
      frequency,
      createdAt,
      nextAt,
    });
    return done({ recurringPaymentId: id });
  }

  cancel(userId: string, id: string): Outcome<TradeRecord> {
    const file = this.parts.files.of(userId);
    const left = file.recurringPayments.filter(payment => payment.id !== id);
    if (left.length === file.recurringPayments.length) return notFound();
    file.recurringPayments = left;
    return done({ status: 1 });
  }

  private orderDue(userId: string): void {
    const now = this.parts.clock.now();
    for (const payment of this.parts.files.of(userId).recurringPayments) {
      if (payment.nextAt > now) continue;
      payment.lastAt = payment.nextAt;
      payment.nextAt = nextAfter(payment, now);
      this.order(userId, payment);
    }
  }

  private order(userId: string, { key, account, amount }: RecurringPayment): void {
    const instrument = this.parts.market.instruments.get(key);
    const type = instrument && purchases[kindOf(instrument)];
    if (!instrument || type === undefined) return;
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
    this.parts.orders.handle({ userId, type, requestId: '', data });
  }
}

/** What was missed while the brokerage stood still is not made up for. */
function nextAfter({ createdAt, frequency }: RecurringPayment, now: number): number {
  let nth = 1;
  let next = paymentTime(createdAt, frequency, nth);
  while (next !== undefined && next <= now) next = paymentTime(createdAt, frequency, ++nth);
  return next ?? Infinity;
}

/** Shares must be sold in parts, because an amount seldom buys whole ones. */
function isOffered(instrument: Instrument): boolean {
  const kind = kindOf(instrument);
  return kind === 'share'
    ? (rulesByExchange.get(instrument.exchangeCode)?.allowsFractions ?? false)
    : purchases[kind] !== undefined;
}
