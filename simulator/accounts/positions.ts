import { COVERED_CALL } from '@protocol/codes/options';
import type { SymbolKey } from '../market/instrument';
import { addQuantities, portion, type Minor } from './money';
import type { BookedTrade, Position, PositionId, Reservation, Split } from './state';

const DAY_MS = 86_400_000;

/** What a trade closed of an earlier position. */
export interface Closing {
  readonly quantity: number;
  readonly cost: Minor;
  /** Part of the cost. */
  readonly interest: Minor;
  /** Fees with which it had been opened. */
  readonly charges: Minor;
  readonly realized: Minor;
  readonly openedAt: number;
}

export interface PositionTrade {
  readonly id: PositionId;
  /** Negative for a sale. */
  readonly quantity: number;
  readonly value: Minor;
  /** Part of the value, for bonds. */
  readonly interest: Minor;
  readonly charges: Minor;
  readonly time: number;
  readonly dayOrder: boolean;
}

export function isSamePosition(one: PositionId, other: PositionId): boolean {
  return (
    one.key === other.key &&
    one.account === other.account &&
    one.strategyId === other.strategyId &&
    one.lotId === other.lotId
  );
}

export function findPosition(positions: readonly Position[], id: PositionId): Position | undefined {
  return positions.find(position => isSamePosition(position, id));
}

/** Applies a trade to the list; a position that was closed completely leaves it. */
export function applyTrade(positions: Position[], trade: PositionTrade): Closing {
  const index = positions.findIndex(position => isSamePosition(position, trade.id));
  const before = positions[index];
  const closing = closingOf(before, trade);
  const after = positionAfter(before, closing, trade);
  if (after.quantity === 0) {
    if (before) positions.splice(index, 1);
  } else if (before) {
    positions[index] = after;
  } else {
    positions.push(after);
  }
  return closing;
}

function closingOf(before: Position | undefined, trade: PositionTrade): Closing {
  if (!before || before.quantity > 0 === trade.quantity > 0) {
    return { quantity: 0, cost: 0, interest: 0, charges: 0, realized: 0, openedAt: trade.time };
  }
  const quantity = Math.min(Math.abs(before.quantity), Math.abs(trade.quantity));
  const closed = (amount = 0): Minor => portion(amount, quantity, Math.abs(before.quantity));
  const cost = closed(before.cost);
  const value = portion(trade.value, quantity, Math.abs(trade.quantity));
  return {
    quantity,
    cost,
    interest: closed(before.interest),
    charges: closed(before.charges),
    realized: before.quantity > 0 ? value - cost : cost - value,
    openedAt: before.openedAt,
  };
}

function positionAfter(before: Position | undefined, closing: Closing, trade: PositionTrade): Position {
  const kept = before && Math.abs(before.quantity) > closing.quantity;
  const dayQuantity = before ? dayQuantityOf(before, trade.time) : 0;
  const ofOpened = (amount: Minor): Minor => amount - portion(amount, closing.quantity, Math.abs(trade.quantity));
  const openedValue = ofOpened(trade.value);
  const quantity = addQuantities(before?.quantity ?? 0, trade.quantity);
  const ofToday = trade.dayOrder ? addQuantities(dayQuantity, trade.quantity) : dayQuantity;
  return {
    ...trade.id,
    quantity,
    cost: (before?.cost ?? 0) - closing.cost + openedValue,
    interest: (before?.interest ?? 0) - closing.interest + ofOpened(trade.interest),
    charges: (before?.charges ?? 0) - closing.charges + ofOpened(trade.charges),
    dayQuantity: Math.max(0, Math.min(ofToday, quantity)),
    dayTime: trade.time,
    exercising: before?.exercising ?? 0,
    dividends: before?.dividends ?? 0,
    invested: (before?.invested ?? 0) + openedValue,
    redeemed: (before?.redeemed ?? 0) + trade.value - openedValue,
    openedAt: kept ? before.openedAt : trade.time,
  };
}

/** A traded quantity in the shares of now, after the splits since then. */
export function sharesNow(
  splits: readonly Split[],
  { key, time, quantity }: Pick<BookedTrade, 'key' | 'quantity' | 'time'>,
): number {
  const later = splits.filter(split => split.key === key && split.time > time);
  return addQuantities(later.reduce((shares, split) => shares * split.ratio, quantity));
}

/** What was bought as a day order counts apart until the day ends. */
export function dayQuantityOf(position: Position, now: number): number {
  return Math.floor(position.dayTime / DAY_MS) === Math.floor(now / DAY_MS) ? position.dayQuantity : 0;
}

export interface Pending {
  readonly buying: number;
  readonly selling: number;
  readonly daySelling: number;
}

/** Day orders sell what was bought on the day; the rest, and everything once the day has ended, as others do. */
export function pendingOf(reservations: readonly Reservation[], id: PositionId, dayQuantity: number): Pending {
  const own = reservations.filter(({ position }) => position && isSamePosition(position, id));
  const sum = (quantities: readonly (number | undefined)[]): number =>
    addQuantities(...quantities.map(quantity => quantity ?? 0));
  const selling = sum(own.map(reservation => reservation.selling));
  const byDayOrders = sum(own.filter(({ dayOrder }) => dayOrder).map(reservation => reservation.selling));
  const daySelling = Math.min(byDayOrders, dayQuantity);
  return { buying: sum(own.map(({ buying }) => buying)), selling: addQuantities(selling, -daySelling), daySelling };
}

/** Short calls that the shares of this account stand behind. */
export function coveredCalls(
  positions: readonly Position[],
  account: string,
  underlyingOf: (contract: SymbolKey) => SymbolKey | undefined,
  underlying: SymbolKey,
): readonly Position[] {
  return positions.filter(
    position =>
      position.account === account &&
      position.quantity < 0 &&
      position.strategyId?.endsWith(COVERED_CALL) &&
      underlyingOf(position.key) === underlying,
  );
}
