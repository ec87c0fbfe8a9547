import { ExerciseStatus } from '@protocol/codes/options';
import { OrderStatus } from '@protocol/codes/orders';
import type { Outcome, TradeRecord } from '../accounts/accounts';
import type { TradingAccounts } from '../accounts/create-accounts';
import { feeFields } from '../accounts/fees';
import { major } from '../accounts/money';
import { done, notFound } from '../accounts/outcome';
import { isBuying } from '../accounts/sides';
import { customerDay, isoDate, wireDate, wireTime } from '../accounts/times';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { Fields } from './fields';
import { instrumentOf, maturityOf } from './off-market-symbols';
import { exchangeCodeOf, isOpen, type Order } from './order';
import { statusOf } from './order-records';
import type { OrderStore } from './order-store';
import { quoteFees } from './pricing';
import { isMarginable } from './rules';

const PAGE_SIZE = 20;
const exerciseStatus: Partial<Record<OrderStatus, ExerciseStatus>> = {
  [OrderStatus.FILLED]: ExerciseStatus.Exercised,
  [OrderStatus.REJECTED]: ExerciseStatus.Rejected,
  [OrderStatus.CANCELLED]: ExerciseStatus.Rejected,
};

/** Answers questions about orders; changes nothing. */
export class OrderInquiries {
  constructor(
    private readonly market: Market,
    private readonly accounts: TradingAccounts,
    private readonly store: OrderStore,
  ) {}

  list(securityAccounts: readonly string[]): readonly TradeRecord[] {
    const today = this.accounts.valuation.today();
    return this.ordersNewestFirst()
      .filter(order => securityAccounts.includes(order.ticket.account))
      .filter(order => isOpen(order) || customerDay(order.changedAt) === today)
      .map(order => this.store.record(order));
  }

  investments(securityAccounts: readonly string[]): readonly TradeRecord[] {
    return this.newestFirst()
      .filter(order => securityAccounts.includes(order.ticket.account))
      .filter(order => order.kind === 'fund' || order.kind === 'strategy')
      .map(order => this.store.record(order));
  }

  find(userId: string, clientOrderId: string): TradeRecord | undefined {
    const order = this.own(userId, clientOrderId);
    return order && this.store.record(order);
  }

  search(userId: string, filter: TradeRecord): { readonly orders: readonly TradeRecord[]; readonly total: number } {
    const fields = new Fields(filter);
    const found = this.ordersNewestFirst().filter(order => order.userId === userId && matches(order, fields, filter));
    const start = Math.max(0, fields.number('startSequence') - 1) || 0;
    const page = found.slice(start, start + (fields.number('pageSize') || PAGE_SIZE));
    return { orders: page.map(order => this.store.record(order)), total: found.length };
  }

  executions(userId: string, clientOrderId: string): readonly TradeRecord[] {
    const order = this.own(userId, clientOrderId);
    const currency = order && instrumentOf(this.market, order.ticket.key)?.settlementCurrency;
    let filled = 0;
    return (order?.executions ?? []).map(execution => {
      filled += execution.quantity;
      const isLast = order !== undefined && filled >= order.ticket.quantity;
      return {
        transactionTime: wireTime(execution.time),
        transactionId: execution.id,
        orderStatus: isLast ? OrderStatus.FILLED : OrderStatus.PARTIALLY_FILLED,
        lastPrice: execution.price,
        lastShare: execution.quantity,
        commission: major(execution.commission, currency ?? ''),
      };
    });
  }

  fees(userId: string, data: TradeRecord): Outcome<TradeRecord> {
    const fields = new Fields(data);
    const instrument = this.instrument(fields);
    if (!instrument || !this.accounts.owns(userId, fields.text('securityAccountNumber'))) return notFound();
    const [quantity, price, value] = [
      fields.number('orderQuantity'),
      fields.number('orderPrice'),
      fields.number('orderValue'),
    ];
    const side = fields.text('orderSide') || fields.text('side');
    const fees = quoteFees(instrument, side, quantity, price, value);
    const { exchangeCode: exchange, symbolCode: symbol, settlementCurrency } = instrument;
    return done({ exchange, symbol, ...feeFields(fees, settlementCurrency) });
  }

  initialMargin(userId: string, data: TradeRecord): Outcome<TradeRecord> {
    const fields = new Fields(data);
    const instrument = this.instrument(fields);
    const account = fields.text('securityAccountNumber');
    if (!instrument || !this.accounts.owns(userId, account)) return notFound();
    const price = fields.number('orderPrice') || this.accounts.valuation.price(instrument.key);
    const held = this.accounts.books.position({ account, key: instrument.key })?.quantity ?? 0;
    const traded = isBuying(fields.text('side')) ? fields.number('orderQuantity') : -fields.number('orderQuantity');
    const margin = (quantity: number): number =>
      major(this.accounts.valuation.initialMargin(instrument, quantity, price), instrument.settlementCurrency);
    return done({
      exchange: instrument.exchangeCode,
      symbol: instrument.symbolCode,
      initalMarginBefore: margin(held),
      initalMarginAfter: margin(held + traded),
    });
  }

  marginableBuyingPower(userId: string, data: TradeRecord): Outcome<TradeRecord> {
    const fields = new Fields(data);
    const instrument = this.instrument(fields);
    const number = fields.text('securityAccountNumber');
    const account = this.accounts.books.data().securities[number];
    const cash = account && this.accounts.books.data().cash[account.cashAccount];
    if (!instrument || account?.userId !== userId || !cash) return notFound();
    const figures = this.accounts.valuation.cash(cash);
    const isOnMargin = account.overnightMargin && isMarginable(instrument);
    return done({
      exchange: instrument.exchangeCode,
      symbol: instrument.symbolCode,
      securityAccountNumber: number,
      overNightMarginBuyingPower: major(isOnMargin ? figures.overnightPower : figures.buyingPower, cash.currency),
      currency: cash.currency,
      overnightMarginPcnt: isOnMargin ? 50 : 100,
      intradayMarginPcnt: account.dayMargin && isMarginable(instrument) ? 25 : 100,
    });
  }

  exerciseRequests(userId: string, securityAccount: string, symbolCode = ''): readonly TradeRecord[] {
    return this.newestFirst()
      .filter(order => order.kind === 'exercise' && order.userId === userId && order.ticket.account === securityAccount)
      .filter(order => symbolCode === '' || order.ticket.key.endsWith(`~${symbolCode}`))
      .map(order => ({ status: exerciseStatus[order.status] ?? ExerciseStatus.Pending, qty: order.ticket.quantity }));
  }

  treasuryBills(securityAccounts: readonly string[]): readonly TradeRecord[] {
    return this.store.all().flatMap(order => {
      const maturity = maturityOf(order.ticket.key, order.changedAt);
      const isHeld = order.status === OrderStatus.FILLED && order.executions.length === 0;
      if (!maturity || !isHeld || !securityAccounts.includes(order.ticket.account)) return [];
      const { quantity } = order.ticket;
      return [
        {
          currency: 'USD',
          maturity: maturity.months,
          conversionRate: maturity.annualInterest,
          investmentAmount: quantity,
          startingDate: isoDate(order.changedAt),
          expireTime: isoDate(maturity.time),
          valueAtMaturity: Number((quantity * (1 + maturity.interestRate)).toFixed(2)),
        },
      ];
    });
  }

  private instrument(fields: Fields): Instrument | undefined {
    return instrumentOf(this.market, `${fields.text('exchangeCode')}~${fields.text('symbolCode')}`);
  }

  private own(userId: string, id: string): Order | undefined {
    const order = this.store.find(id);
    return order?.userId === userId ? order : undefined;
  }

  /** Who exercises an option gives no order: that stands among his requests. */
  private ordersNewestFirst(): readonly Order[] {
    return this.newestFirst().filter(({ kind }) => kind !== 'exercise');
  }

  private newestFirst(): readonly Order[] {
    return this.store.all().toSorted((one, other) => other.placedAt - one.placedAt || (other.id > one.id ? 1 : -1));
  }
}

/** Absent and empty filters let everything through, and so does "*". */
function matches(order: Order, fields: Fields, filter: TradeRecord): boolean {
  const { id, ticket, placedAt } = order;
  const allows = (name: string, value: string): boolean => {
    const asked = filter[name];
    const wanted = (Array.isArray(asked) ? asked.map(String) : fields.text(name).split(',')).filter(Boolean);
    return wanted.length === 0 || wanted.includes('*') || wanted.includes(value);
  };
  const date = wireDate(customerDay(placedAt));
  return (
    allows('securityAccountList', ticket.account) &&
    allows('categoryList', String(ticket.category)) &&
    allows('orderStatus', statusOf(order)) &&
    allows('side', ticket.side) &&
    allows('orderNumber', id) &&
    allows('exchangeCode', exchangeCodeOf(ticket.key)) &&
    allows('symbolCode', ticket.key.slice(ticket.key.indexOf('~') + 1)) &&
    date >= fields.text('fromDate') &&
    date <= (fields.text('toDate') || '99999999')
  );
}
