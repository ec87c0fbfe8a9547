import { OptionType } from '@protocol/codes/options';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import type { OrderKind } from '@protocol/trade/order-messages';
import { NO_FEES } from '../accounts/fees';
import { numberField, underlyingOf } from '../accounts/instrument-kind';
import { amountOf } from '../accounts/money';
import type { TreasuryBill } from '../accounts/state';
import type { FlowParts } from './flow-parts';
import { billName, BUILT_PORTFOLIOS, isOffMarket, maturityOf } from './off-market-symbols';
import { exchangeCodeOf, type Order } from './order';
import type { OrderFlow } from './order-flow';
import { positionOf } from './reserving';

const SETTLEMENT_MS = 15_000;
const MATURITY_CHECK_MS = 3_600_000;
const INVESTMENTS: readonly OrderKind[] = ['fund', 'strategy'];
const SETTLED_LATER: readonly OrderKind[] = [...INVESTMENTS, 'treasuryBill', 'exercise'];

/** Orders that no book fills: the house carries them out some seconds later. */
export class Settlements {
  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {
    parts.clock.every(MATURITY_CHECK_MS, () => {
      for (const order of parts.store.all()) this.payBackIfDue(order);
    });
  }

  takes(order: Order): boolean {
    return SETTLED_LATER.includes(order.kind);
  }

  /** An investment can be taken back until it is carried out. */
  start(order: Order): void {
    if (!INVESTMENTS.includes(order.kind)) this.flow.setStatus(order, OrderStatus.PROCESSING);
    this.schedule(order);
  }

  schedule({ id, status }: Order): void {
    this.parts.clock.after(SETTLEMENT_MS, () => {
      const current = this.parts.store.find(id);
      if (current?.status === status) this.settle(current);
    });
  }

  private settle(order: Order): void {
    if (order.kind === 'exercise') this.exercise(order);
    else if (isOffMarket(order.ticket.key)) this.payAmount(order);
    else this.flow.fillWhole(order);
  }

  private payAmount(order: Order): void {
    const { account, key, quantity } = order.ticket;
    const amount = amountOf('USD', [quantity]);
    const isBuilt = exchangeCodeOf(key) === BUILT_PORTFOLIOS;
    if (isBuilt) this.parts.drafts.buy(order);
    else this.lend({ id: order.id, account, key, amount, boughtAt: this.parts.clock.now() });
    order.filled = quantity;
    order.filledValue = amount;
    this.flow.finish(order, isBuilt ? OrderStatus.ORDER_COMPLED : OrderStatus.FILLED);
  }

  private lend(bill: TreasuryBill): void {
    this.parts.accounts.books.lend(bill, billName(bill.key));
  }

  private payBackIfDue(order: Order): void {
    const [first] = order.executions;
    if (order.kind !== 'treasuryBill' || order.status !== OrderStatus.FILLED || first) return;
    const maturity = maturityOf(order.ticket.key, order.changedAt);
    if (!maturity || maturity.time > this.parts.clock.now()) return;
    const value = amountOf('USD', [order.ticket.quantity, 1 + maturity.interestRate]);
    this.parts.accounts.books.payBack(order.id, value, billName(order.ticket.key));
    // The only execution of a bill is its repayment.
    order.executions.push({
      id: order.id,
      time: maturity.time,
      price: 1,
      quantity: order.ticket.quantity,
      commission: 0,
    });
  }

  /** The contracts go, and the shares change hands at the strike price. */
  private exercise(order: Order): void {
    const { market, accounts, clock } = this.parts;
    const { ticket } = order;
    const contract = market.instruments.get(ticket.key);
    const underlying = underlyingOf(contract);
    const position = accounts.books.position(positionOf(ticket));
    if (!contract || underlying === undefined || !position) {
      this.flow.finish(order, OrderStatus.REJECTED, 'The contracts are no longer held');
      return;
    }
    accounts.books.markExercising(positionOf(ticket), -ticket.quantity);
    const isCall = numberField(contract, 'optionType') === Number(OptionType.Call);
    const side = isCall ? OrderSides.Buy : OrderSides.Sell;
    const shared = { orderId: order.id, fees: NO_FEES, time: clock.now() };
    accounts.books.book({
      ...shared,
      position: positionOf(ticket),
      side: OrderSides.Sell,
      isBuying: false,
      quantity: ticket.quantity,
      price: 0,
    });
    accounts.books.book({
      ...shared,
      position: { account: ticket.account, key: underlying },
      side,
      isBuying: isCall,
      quantity: ticket.quantity * contract.multiplier,
      price: numberField(contract, 'strikePrice'),
    });
    order.filled = ticket.quantity;
    this.flow.finish(order, OrderStatus.FILLED);
  }
}
