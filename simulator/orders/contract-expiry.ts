import { OptionType } from '@protocol/codes/options';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import type { Execution } from '../accounts/books';
import { NO_FEES } from '../accounts/fees';
import { numberField } from '../accounts/instrument-kind';
import { codeOf, endedContract, OPTION_EXCHANGE, underlyingIn } from '../accounts/option-contracts';
import type { Position } from '../accounts/state';
import { wireDate } from '../accounts/times';
import type { SymbolKey } from '../market/instrument';
import type { FlowParts } from './flow-parts';
import { exchangeCodeOf, isOpen } from './order';
import type { OrderFlow } from './order-flow';

/** Nobody has ordered it. */
const SETTLED = { orderId: '', fees: NO_FEES };

/**
 * Clears away what hangs on option contracts that have ended: orders expire, holders get what is left in money, and who
 * has written a contract that is worth something delivers the shares, or takes them.
 */
export class ContractExpiry {
  constructor(
    private readonly parts: FlowParts,
    private readonly flow: OrderFlow,
  ) {}

  /** Clears away now what ended while the program was not running, and from then on every day. */
  watch(): void {
    const soon = (): void => void this.parts.clock.after(0, () => this.clear());
    this.parts.market.on('exchange', ({ exchangeCode, changed }) => {
      if (exchangeCode === OPTION_EXCHANGE && changed.includes('marketDate')) soon();
    });
    soon();
  }

  private clear(): void {
    const { store, accounts } = this.parts;
    for (const order of store.all().filter(isOpen)) {
      const keys = order.ticket.legs?.map(leg => leg.key) ?? [order.ticket.key];
      if (keys.some(key => this.hasEnded(key))) this.flow.finish(order, OrderStatus.EXPIRED);
    }
    for (const position of accounts.books.data().positions.filter(({ key }) => this.hasEnded(key))) {
      this.payOut(position);
    }
  }

  private hasEnded(key: SymbolKey): boolean {
    return exchangeCodeOf(key) === OPTION_EXCHANGE && !this.parts.market.instruments.has(key);
  }

  private payOut(position: Position): void {
    const { books } = this.parts.accounts;
    const isShort = position.quantity < 0;
    const value = this.lastValue(position.key);
    const delivery = isShort && value > 0 ? this.delivery(position) : undefined;
    books.book({
      ...SETTLED,
      position,
      side: isShort ? OrderSides.BuyToCover : OrderSides.Sell,
      isBuying: isShort,
      quantity: Math.abs(position.quantity),
      price: delivery ? 0 : value,
      instrument: endedContract(position.key),
    });
    if (delivery) books.book(delivery);
  }

  /** The shares change hands at the strike price. Nothing if he hasn't got them: then the difference is paid. */
  private delivery({ account, key, quantity }: Position): Execution | undefined {
    const contract = endedContract(key);
    const underlying = underlyingIn(this.parts.market, key);
    if (!contract || underlying === undefined) return undefined;
    const isBuying = numberField(contract, 'optionType') === Number(OptionType.Put);
    const position = { account, key: underlying };
    const shares = -quantity * contract.multiplier;
    if (!isBuying && this.parts.accounts.books.available(position) < shares) return undefined;
    const side = isBuying ? OrderSides.Buy : OrderSides.Sell;
    return { ...SETTLED, position, side, isBuying, quantity: shares, price: numberField(contract, 'strikePrice') };
  }

  /** What the share's close on the last day was better than the strike price. */
  private lastValue(key: SymbolKey): number {
    const { market } = this.parts;
    const code = codeOf(key);
    const underlying = underlyingIn(market, key);
    if (!code || underlying === undefined) return 0;
    const close = market.dayBars(underlying).findLast(bar => wireDate(bar.time) <= code.expiry)?.close ?? 0;
    const gain = (close - Number(code.strike)) * (code.optionType === OptionType.Call ? 1 : -1);
    return close > 0 ? Math.max(0, Number(gain.toFixed(2))) : 0;
  }
}
