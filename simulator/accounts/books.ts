import type { Clock } from '../clock/clock';
import { couponTermsOf } from '../market/coupon-schedule';
import type { Text } from '../market/exchange';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import type { LedgerType, Outcome, Refusal } from './accounts';
import type { ChangeFeed } from './change-feed';
import { totalFees, type Fees } from './fees';
import { marginRatesOf, underlyingOf } from './instrument-kind';
import { addQuantities, tidy, valueOf, type Minor } from './money';
import { done, notFound, refuse } from './outcome';
import { applyTrade, coveredCalls, dayQuantityOf, findPosition, pendingOf, type Closing } from './positions';
import { settlesAt } from './settlement';
import type { AccountsData, BookedTrade, CashAccount, Position, PositionId, Reservation, TreasuryBill } from './state';
import { isoDate } from './times';
import type { Valuation } from './valuation';

/** An execution to be booked. */
export interface Execution {
  readonly orderId: string;
  readonly position: PositionId;
  readonly side: string;
  readonly isBuying: boolean;
  readonly quantity: number;
  /** In the quoted unit. */
  readonly price: number;
  /** Given when it isn't just the quantity at that price: a part of a share was bought for an amount. */
  readonly value?: Minor;
  /** Fees of this execution, in the settlement currency. */
  readonly fees: Fees;
  /** That bonds have earned since their last coupon: the buyer pays it with the price. */
  readonly interest?: Minor;
  readonly dayOrder?: boolean;
  readonly time?: number;
  /** Name of the built portfolio that it belongs to. */
  readonly portfolio?: string;
  /** The issuer of a bond pays it back: nobody has sold it, and the money can be withdrawn at once. */
  readonly isRepayment?: boolean;
  /** Given when the market no longer lists it. */
  readonly instrument?: Instrument | undefined;
}

/** Which buying power stands behind a purchase. */
export type Funding = 'cash' | 'overnightMargin' | 'dayMargin';

/** Moves money and quantities; nothing else changes a balance or a holding. */
export class Books {
  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly valuation: Valuation,
    private readonly changes: ChangeFeed,
    readonly data: () => AccountsData,
  ) {}

  position(id: PositionId): Position | undefined {
    return findPosition(this.data().positions, id);
  }

  /** What may be sold of a position: not what is on sale already, nor what stands behind written calls. */
  available(id: PositionId, dayOrder = false): number {
    const position = this.position(id);
    if (!position || position.quantity <= 0) return 0;
    const dayQuantity = dayQuantityOf(position, this.clock.now());
    const pending = pendingOf(Object.values(this.data().reservations), id, dayQuantity);
    return dayOrder
      ? addQuantities(dayQuantity, -pending.daySelling)
      : addQuantities(position.quantity, -dayQuantity, -pending.selling, -position.exercising, -this.covering(id));
  }

  /** Contracts that wait for their exercise can't be sold; a negative number wait no longer. */
  markExercising(id: PositionId, contracts: number): void {
    const position = this.position(id);
    if (!position) return;
    position.exercising = addQuantities(position.exercising, contracts);
    this.changes.position(id);
  }

  /** What is still to be bought back of a short position: not what open orders buy already. */
  owed(id: PositionId): number {
    const short = -(this.position(id)?.quantity ?? 0);
    const { buying } = pendingOf(Object.values(this.data().reservations), id, 0);
    return short > 0 ? addQuantities(short, -buying) : 0;
  }

  /** Shares that stand behind written calls. */
  covering(id: PositionId): number {
    const underlying = (contract: SymbolKey) => underlyingOf(this.market.instruments.get(contract));
    return coveredCalls(this.data().positions, id.account, underlying, id.key).reduce(
      (total, call) => total - call.quantity * (this.market.instruments.get(call.key)?.multiplier ?? 1),
      0,
    );
  }

  /** Holds back money and quantity under the id, in place of what stood there before. */
  reserve(reservation: Reservation, funding: Funding = 'cash'): Refusal | undefined {
    const account = this.data().cash[reservation.cashAccount];
    if (!account) return notFound();
    const before = this.data().reservations[reservation.id];
    const free = this.power(account, funding) + (before?.cash ?? 0);
    if (reservation.cash > (before?.cash ?? 0) && reservation.cash > free) return refuse('Not enough buying power');
    this.replace(reservation);
    return undefined;
  }

  /** Puts a reservation in the place of an earlier one without asking whether the money is there. */
  replace(reservation: Reservation): void {
    this.data().reservations[reservation.id] = reservation;
    this.changes.cash(reservation.cashAccount);
    if (reservation.position) this.changes.position(reservation.position);
  }

  release(id: string): void {
    const reservation = this.data().reservations[id];
    if (!reservation) return;
    delete this.data().reservations[id];
    this.changes.cash(reservation.cashAccount);
    if (reservation.position) this.changes.position(reservation.position);
  }

  /** Adds to the ledger and the balance; the only place where a balance changes. */
  post(
    cashAccount: string,
    type: LedgerType,
    description: string | Text,
    amount: Minor,
    time = this.clock.now(),
  ): void {
    const account = this.data().cash[cashAccount];
    if (!account || amount === 0) return;
    account.balance += amount;
    const { currency, balance } = account;
    account.entries.push({ time, type, description, cashAccount, currency, amount, balance });
    this.changes.cash(cashAccount);
  }

  /** `name` is how customers read the bill. */
  lend(bill: TreasuryBill, name: string): void {
    this.data().bills.push(bill);
    this.postSavings(bill, `Purchase: ${name}`, -bill.amount, bill.boughtAt);
  }

  /** Pays a bill back; `value` is what it was lent for with its interest. */
  payBack(id: string, value: Minor, name: string): void {
    const bill = this.data().bills.find(held => held.id === id);
    if (!bill || bill.repaidAt !== undefined) return;
    bill.repaidAt = this.clock.now();
    bill.repaid = value;
    this.postSavings(bill, `Maturity: ${name}`, value, bill.repaidAt);
  }

  /** Proceeds of sales that move before their settlement wait for it in the other account. */
  movePendingSales(from: CashAccount, to: CashAccount, amount: Minor): void {
    let rest = amount;
    const data = this.data();
    data.settlements = data.settlements.flatMap(sale => {
      const moved =
        sale.cashAccount === from.number && sale.settlesAt > this.clock.now() ? Math.min(rest, sale.amount) : 0;
      if (moved <= 0) return [sale];
      rest -= moved;
      const received = this.valuation.convert(moved, from.currency, to.currency);
      return [
        { ...sale, amount: sale.amount - moved },
        { ...sale, cashAccount: to.number, amount: received },
      ];
    });
  }

  book(execution: Execution): Outcome<BookedTrade> {
    const { position: id, time = this.clock.now(), dayOrder = false } = execution;
    const instrument = execution.instrument ?? this.market.instruments.get(id.key);
    const account = this.data().securities[id.account];
    if (!instrument || !account) return notFound();
    const { quantity: units, price, interest = 0 } = execution;
    const value = (execution.value ?? valueOf(instrument, units, price)) + interest;
    const quantity = execution.isBuying ? units : -units;
    const charges = totalFees(execution.fees);
    const closing = applyTrade(this.data().positions, { id, quantity, value, interest, charges, time, dayOrder });
    this.payTrade(execution, instrument, value, closing, time);
    const trade = this.recordTrade(execution, instrument, value, closing, time);
    this.changes.position(id);
    return done(trade);
  }

  /** Pays a dividend on every long position of the symbol, or a coupon; the amount is in the quoted unit. */
  payDividend(key: SymbolKey, perShare: number, exDate: string, time = this.clock.now()): void {
    for (const position of this.data().positions.filter(held => held.key === key && held.quantity > 0)) {
      this.creditDividend(position, position.quantity, { perShare, exDate }, time);
    }
  }

  /**
   * Pays a dividend on shares that were held on its date, whatever has become of them since. A coupon first gives back the
   * interest that was bought with the bond; only the rest is earned.
   */
  creditDividend(
    id: PositionId,
    shares: number,
    { perShare, exDate }: { readonly perShare: number; readonly exDate: string },
    time = this.clock.now(),
  ): void {
    const instrument = this.market.instruments.get(id.key);
    const account = this.cashAccountOf(id.account);
    if (!instrument || !account || shares <= 0) return;
    const currency = instrument.settlementCurrency;
    const gross = valueOf(instrument, shares, perShare);
    const received = this.valuation.convert(gross, currency, account.currency);
    const position = this.position(id);
    const interest = position?.interest ?? 0;
    this.data().dividends.push({
      account: id.account,
      key: id.key,
      exDate,
      paymentDate: isoDate(time),
      perShare: tidy(perShare / instrument.priceFactor),
      shares,
      gross,
      interest,
      received,
      currency,
    });
    this.post(
      account.number,
      'dividend',
      naming(instrument, name => `${couponTermsOf(instrument) ? 'Coupon' : 'Dividend'} of ${name}`),
      received,
      time,
    );
    if (!position) return;
    position.cost -= interest;
    position.interest = 0;
    position.dividends += gross - interest;
    this.changes.position(position);
  }

  /** Multiplies what is held of a symbol; its cost stays. */
  split(key: SymbolKey, ratio: number): void {
    this.data().splits.push({ key, ratio, time: this.clock.now() });
    for (const position of this.data().positions.filter(held => held.key === key)) {
      position.quantity = addQuantities(position.quantity * ratio);
      position.dayQuantity = addQuantities(position.dayQuantity * ratio);
      this.changes.position(position);
    }
  }

  nextId(prefix: string): string {
    return `${prefix}${String(++this.data().sequence).padStart(6, '0')}`;
  }

  private power(account: CashAccount, funding: Funding): Minor {
    const figures = this.valuation.cash(account);
    const powers = {
      cash: figures.buyingPower,
      overnightMargin: Math.max(figures.buyingPower, figures.overnightPower),
      dayMargin: Math.max(figures.buyingPower, figures.dayPower),
    };
    return powers[funding];
  }

  /** Fees are rounded with the value, so that both together are what the order held back. */
  private payTrade(execution: Execution, instrument: Instrument, value: Minor, closing: Closing, time: number): void {
    const account = this.cashAccountOf(execution.position.account);
    if (!account) return;
    const onDeposit = marginRatesOf(instrument) !== undefined;
    const isPaid = execution.isBuying && !onDeposit;
    const inCash = (amount: Minor): Minor =>
      this.valuation.convert(amount, instrument.settlementCurrency, account.currency, isPaid);
    const gross = onDeposit ? closing.realized : execution.isBuying ? -value : value;
    const net = gross - totalFees(execution.fees);
    const whole = execution.portfolio === undefined ? '' : `${execution.portfolio}: `;
    const traded = `${whole}${execution.isBuying ? 'Buy' : 'Sell'} ${execution.quantity}`;
    const text = naming(instrument, name =>
      execution.isRepayment ? `Repayment of ${name}` : `${traded} ${name} at ${execution.price}`,
    );
    this.post(account.number, onDeposit ? 'result' : 'trade', text, inCash(gross), time);
    this.post(account.number, 'fees', `Fees of order ${execution.orderId}`, inCash(net) - inCash(gross), time);
    if (!onDeposit && !execution.isBuying && !execution.isRepayment) {
      const due = settlesAt(instrument.exchangeCode, time);
      this.data().settlements = this.data().settlements.filter(sale => sale.settlesAt > this.clock.now());
      this.data().settlements.push({ cashAccount: account.number, amount: inCash(net), settlesAt: due });
    }
  }

  private postSavings({ account: number }: TreasuryBill, text: string, amount: Minor, time: number): void {
    const account = this.cashAccountOf(number);
    if (!account) return;
    this.post(account.number, 'savings', text, this.valuation.convert(amount, 'USD', account.currency), time);
  }

  private recordTrade(
    execution: Execution,
    instrument: Instrument,
    value: Minor,
    closing: Closing,
    time: number,
  ): BookedTrade {
    const { position: id, orderId, side, quantity, price, fees } = execution;
    const trade: BookedTrade = {
      id: this.nextId('X'),
      time,
      userId: this.data().securities[id.account]?.userId ?? '',
      account: id.account,
      key: id.key,
      orderId,
      side,
      quantity,
      price,
      value,
      fees,
      currency: instrument.settlementCurrency,
      closedCost: closing.cost,
      closedInterest: closing.interest,
      closedCharges: closing.charges,
      closedQuantity: closing.quantity,
      realized: closing.realized,
      openedAt: closing.openedAt,
    };
    this.data().trades.push(trade);
    return trade;
  }

  private cashAccountOf(securityAccount: string): CashAccount | undefined {
    const number = this.data().securities[securityAccount]?.cashAccount;
    return number === undefined ? undefined : this.data().cash[number];
  }
}

/** The text has the instrument's name of each language. */
function naming({ shortDesc }: Instrument, write: (name: string) => string): Text {
  return { EN: write(shortDesc.EN), AR: write(shortDesc.AR) };
}
