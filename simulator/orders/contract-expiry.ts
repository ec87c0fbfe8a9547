import { OptionType, readContractCode } from '@protocol/codes/options';
import { OrderSides, OrderStatus } from '@protocol/codes/orders';
import { NO_FEES } from '../accounts/fees';
import { underlyingOf } from '../accounts/instrument-kind';
import { endedContract, OPTION_EXCHANGE } from '../accounts/option-contracts';
import type { Position } from '../accounts/state';
import { wireDate } from '../accounts/times';
import type { SymbolKey } from '../market/instrument';
import type { FlowParts } from './flow-parts';
import { exchangeCodeOf, isOpen } from './order';
import type { OrderFlow } from './order-flow';

/** Clears away what hangs on option contracts that have ended: orders expire, and holders get what is left in money. */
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
    const isShort = position.quantity < 0;
    this.parts.accounts.books.book({
      orderId: '',
      position,
      side: isShort ? OrderSides.BuyToCover : OrderSides.Sell,
      isBuying: isShort,
      quantity: Math.abs(position.quantity),
      price: this.lastValue(position.key),
      fees: NO_FEES,
      instrument: endedContract(position.key),
    });
  }

  /** What the share's close on the last day was better than the strike price. */
  private lastValue(key: SymbolKey): number {
    const { market } = this.parts;
    const code = readContractCode(key.slice(key.indexOf('~') + 1));
    const sibling = market.symbolsOf(OPTION_EXCHANGE).find(({ extra }) => extra['rootSymbol'] === code?.root);
    const underlying = underlyingOf(sibling);
    if (!code || underlying === undefined) return 0;
    const close = market.dayBars(underlying).findLast(bar => wireDate(bar.time) <= code.expiry)?.close ?? 0;
    const gain = (close - Number(code.strike)) * (code.optionType === OptionType.Call ? 1 : -1);
    return close > 0 ? Math.max(0, Number(gain.toFixed(2))) : 0;
  }
}
