/*
 * Judges an order by a fixed row of small checks and gives the first reason found. Each check
 * receives the same subject, reads from it what it needs and answers with a text or undefined, so
 * checks can be added without touching the others. Their order matters: it decides which reason
 * the customer sees, and later checks calculate with quantities and prices that earlier ones have
 * found usable.
 */
import { Entitlements } from '@protocol/codes/accounts';
import { OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides, OrderTypes, TifTypes, TradingSession } from '@protocol/codes/orders';
import type { OrderKind } from '@protocol/trade/order-messages';
import type { Customer } from '../accounts/accounts';
import { brokerOf } from '../accounts/customer-records';
import { kindOf, numberField, type InstrumentKind } from '../accounts/instrument-kind';
import { amountOf, major, valueOf } from '../accounts/money';
import { isBuying } from '../accounts/sides';
import type { SecurityAccount } from '../accounts/state';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import { exchangeByCode } from '../market/exchanges';
import { venueOf, type Ticket } from './order';
import { hasLimit, isOnTick, type Pricing } from './pricing';
import { orderTypesOf, reasonAgainstNationality, rulesByExchange, SMALLEST_ALL_OR_NONE_VALUE } from './rules';
import { isExit } from './triggers';

/**
 * All that a check may look at. The caller looks up instrument, account and customer beforehand,
 * so no check has to deal with a missing one.
 */
export interface Subject {
  readonly kind: OrderKind;
  readonly ticket: Ticket;
  readonly instrument: Instrument;
  readonly account: SecurityAccount;
  readonly customer: Customer;
  /** What the account has of it already. */
  readonly held: number;
  readonly market: Market;
  readonly pricing: Pricing;
}

/** Gives the reason when an order must not be accepted, in words that the customer reads. */
type Check = (subject: Subject) => string | undefined;

/**
 * Ordinary orders cannot trade these kinds, and they need the STORE entitlement. A share ordered
 * in the way of a fund is not among them and needs no such right.
 */
const INVESTMENTS: readonly InstrumentKind[] = ['fund', 'strategy', 'bond'];
/**
 * A trailing stop is left out because it is checked by its trailing value, not by a stop price.
 */
const STOPS: readonly string[] = [OrderTypes.Stop, OrderTypes.StopLimit];

/** What no book trades is ordered in ways of its own; exchange traded funds can be ordered by their amount too. */
const OWN_WAYS: Partial<Record<OrderKind, readonly InstrumentKind[]>> = {
  fund: ['fund', 'strategy', 'share'],
  strategy: ['fund', 'strategy'],
  bond: ['bond'],
  exercise: ['option'],
  treasuryBill: [],
};

export const WRONG_WAY = 'This symbol cannot be ordered in this way';

function checkKind({ kind, instrument }: Subject): string | undefined {
  const traded = kindOf(instrument);
  // The fallback applies only to kinds without a row in OWN_WAYS, because ?? lets a plain false
  // stand. A bond order for a share is refused by its row; a normal order has no row, so it may
  // trade a share but not a fund. The empty row of treasury bills refuses every instrument.
  const isRight = OWN_WAYS[kind]?.includes(traded) ?? !INVESTMENTS.includes(traded);
  return isRight ? undefined : WRONG_WAY;
}

function checkAccess({ ticket, instrument, account, customer, market }: Subject): string | undefined {
  const kind = kindOf(instrument);
  if (kind === 'index') return 'An index cannot be traded';
  if (!account.exchanges.includes(instrument.exchangeCode)) return 'This account cannot trade on this exchange';
  // Compared with undefined, so that a feed level of 0 would still count as access.
  if (customer.feedLevels[instrument.exchangeCode] === undefined) return 'You have no access to this exchange';
  if (ticket.dayOrder && !(account.dayMargin && customer.entitlements.includes(Entitlements.DAY_ORDERS))) {
    return 'Day orders are not possible in this account';
  }
  if (INVESTMENTS.includes(kind) && !customer.entitlements.includes(Entitlements.STORE)) {
    return 'You are not entitled to trade investment products';
  }
  return instrument.isSuspended || market.quote(ticket.key)?.isSuspended ? 'This symbol is suspended' : undefined;
}

function checkChoices({ kind, ticket, instrument, account, market }: Subject): string | undefined {
  const rules = rulesByExchange.get(instrument.exchangeCode);
  if (!rules) return 'This exchange takes no orders';
  if (!rules.sides.includes(ticket.side as OrderSides)) return 'This side is not allowed on this exchange';
  // These kinds are checked for their side only; order type, time in force and session do not
  // matter to them.
  if (kind === 'fund' || kind === 'strategy' || kind === 'exercise') return undefined;
  const orderTypes = orderTypesOf(rules, brokerOf(rules.exchangeCode, account.number));
  if (!orderTypes.includes(ticket.orderType as OrderTypes)) return 'This order type is not allowed';
  if (!rules.tifs.includes(ticket.tif)) return 'This time in force is not allowed';
  if (!rules.sessions.includes(ticket.session)) return 'This exchange does not trade in that session';
  // An order may trade under another key than the one on its ticket, and that key needs an
  // instrument of its own.
  if (!market.instruments.has(venueOf(ticket))) return 'This symbol does not trade overnight';
  return ticket.session === (TradingSession.OVN_MARKET as string) && !hasLimit(ticket)
    ? 'Overnight orders need a limit'
    : undefined;
}

function checkQuantity({ kind, ticket, instrument }: Subject): string | undefined {
  // An order by amount is finished here: its quantity is not looked at.
  if (ticket.amount !== undefined) {
    return amountOf(instrument.settlementCurrency, [ticket.amount]) > 0 ? undefined : 'Enter an amount above 0';
  }
  // The negation catches NaN, the second test an infinite quantity.
  if (!(ticket.quantity > 0) || !Number.isFinite(ticket.quantity)) return 'Enter a quantity above 0';
  const rules = rulesByExchange.get(instrument.exchangeCode);
  // Must come before the test for whole shares, which would refuse every fraction.
  if (ticket.isFractional) return rules?.allowsFractions ? undefined : 'This exchange does not trade parts of a share';
  const wholeShares = kindOf(instrument) === 'share' || kindOf(instrument) === 'option';
  const decimals = wholeShares ? 0 : (exchangeByCode.get(instrument.exchangeCode)?.quantityDecimals ?? 0);
  // Rounding must not change the quantity: with 0 decimals 1.5 becomes 2 and is refused.
  if (Number(ticket.quantity.toFixed(decimals)) !== ticket.quantity) return 'This quantity is not possible';
  if (kind === 'bond' && !isOnTick(ticket.quantity, numberField(instrument, 'minIncrement'))) {
    return `The amount must be a multiple of ${numberField(instrument, 'minIncrement')}`;
  }
  // Only purchases have a smallest quantity, so a small remainder can still be sold.
  const isSmall = isBuying(ticket.side) && ticket.quantity < instrument.equityMinQty;
  return isSmall ? `The smallest quantity is ${instrument.equityMinQty}` : undefined;
}

/** Each purchase is a position of its own. */
function checkPosition({ kind, ticket }: Subject): string | undefined {
  // The side is not looked at, so a bond purchase must carry its lotId as well by the time it is
  // checked.
  return kind === 'bond' && !ticket.lotId ? 'Choose the position that you want to sell' : undefined;
}

function checkNationality({ ticket, instrument }: Subject): string | undefined {
  return isBuying(ticket.side) ? reasonAgainstNationality(instrument) : undefined;
}

/** Who has invested already adds as little as he likes. */
function checkFirstInvestment({ ticket, instrument, held, pricing }: Subject): string | undefined {
  const smallest = numberField(instrument, 'minInvest');
  // A smallest investment of 0 means that the instrument sets none.
  if (held > 0 || smallest === 0 || !isBuying(ticket.side)) return undefined;
  const { settlementCurrency } = instrument;
  const value = valueOf(instrument, ticket.quantity, pricing.expected(ticket));
  // An amount on the ticket is taken as it is; otherwise the value of the quantity at the expected
  // price is converted to major units, in which the smallest investment is stated.
  const amount = ticket.amount ?? major(value, settlementCurrency);
  return amount < smallest ? `The smallest first investment is ${smallest} ${settlementCurrency}` : undefined;
}

function checkPrices({ kind, ticket, market }: Subject): string | undefined {
  if (kind === 'optionStrategy' || isExit(ticket)) return undefined;
  const isStop = STOPS.includes(ticket.orderType);
  if (hasLimit(ticket) && !(ticket.price > 0)) return 'Enter a price above 0';
  if (isStop && !(ticket.stopPrice > 0)) return 'Enter a stop price above 0';
  if (ticket.orderType === (OrderTypes.TrailingStop as string) && !((ticket.trail?.value ?? 0) > 0)) {
    return 'Enter a trailing value above 0';
  }
  // Only prices that the order type uses are held against the ticks; a stop-limit order has two, a
  // market order none.
  const prices = [hasLimit(ticket) ? ticket.price : 0, isStop ? ticket.stopPrice : 0].filter(price => price !== 0);
  const offTick = prices.find(price => !isOnTick(price, market.tickSize(ticket.key, price)));
  // The tick depends on the price, so the message asks again with the price that failed: 250.3 on
  // a step of 0.5 gives "steps of 0.5".
  if (offTick !== undefined) return `Prices move in steps of ${market.tickSize(ticket.key, offTick)}`;
  const { min = 0, max = 0 } = market.quote(ticket.key) ?? {};
  // A bound of 0 means that there is none. With min 0 and max 300, a price of 310 is refused and 5
  // passes.
  const isOutside = hasLimit(ticket) && ((min > 0 && ticket.price < min) || (max > 0 && ticket.price > max));
  return isOutside ? `The price must lie between ${min} and ${max}` : undefined;
}

function checkCondition({ kind, ticket, customer }: Subject): string | undefined {
  const isBracket = ticket.conditionType === Number(OrderConditionType.BRACKET);
  const isConditional = kind === 'conditional' || ticket.category === Number(OrderCategory.CONDITIONAL);
  // A bracket may come as a conditional order without a condition, since its own prices are what
  // it waits for.
  if (!ticket.condition) return isConditional && !isBracket ? 'A conditional order needs a condition' : undefined;
  if (!customer.entitlements.includes(Entitlements.CONDITIONAL_ORDERS)) {
    return 'You are not entitled to conditional orders';
  }
  const { field, operator, value } = ticket.condition;
  // Fields count from 1 but operators from 0, so an operator of 0 is a valid choice and not a
  // missing one.
  const isComplete = field >= 1 && field <= 5 && operator >= 0 && operator <= 2 && value > 0;
  return isComplete ? undefined : 'A conditional order needs a field, an operator and a value';
}

function checkBracket({ ticket, instrument, customer, pricing }: Subject): string | undefined {
  const { stopLoss, takeProfit } = ticket;
  const isAsked = ticket.conditionType === Number(OrderConditionType.BRACKET);
  if (!stopLoss && !takeProfit) return isAsked ? 'Enter a take-profit or a stop-loss price' : undefined;
  // 0 stands for a price that was not given and passes; a negative one is refused.
  if (!(stopLoss >= 0) || !(takeProfit >= 0)) return 'Enter prices above 0';
  if (!customer.entitlements.includes(Entitlements.BRACKET_ORDERS)) return 'You are not entitled to bracket orders';
  if (kindOf(instrument) !== 'share') return 'Bracket orders are possible for shares and ETFs only';
  // Exits are compared with each other instead of the expected price, and only when both are
  // given.
  if (isExit(ticket))
    return stopLoss && takeProfit && stopLoss >= takeProfit ? 'Stop loss above take profit' : undefined;
  const price = pricing.expected(ticket);
  // Equality is refused too: at an expected price of 250, a stop loss of 250 fails and 249 passes.
  if (stopLoss && stopLoss >= price) return 'The stop loss must lie below the price';
  return takeProfit && takeProfit <= price ? 'The take profit must lie above the price' : undefined;
}

function checkMinimum({ ticket, instrument, pricing }: Subject): string | undefined {
  const { minimumQuantity, maximumFlow, quantity } = ticket;
  if (!(minimumQuantity >= 0) || minimumQuantity > quantity) return 'The minimum quantity is above the quantity';
  if (!(maximumFlow >= 0) || maximumFlow > quantity) return 'The disclosed quantity is above the quantity';
  // Only a minimum equal to the quantity means all or none and has to reach the smallest value:
  // 400 of 1000 passes here, 1000 of 1000 goes on to the next test.
  if (minimumQuantity === 0 || minimumQuantity !== quantity) return undefined;
  const value = major(valueOf(instrument, quantity, pricing.expected(ticket)), instrument.settlementCurrency);
  return value < SMALLEST_ALL_OR_NONE_VALUE ? `All-or-none orders start at ${SMALLEST_ALL_OR_NONE_VALUE}` : undefined;
}

function checkExpiry({ ticket, market }: Subject): string | undefined {
  const { expireTime, tif } = ticket;
  // An expiry time matters only to good-till-date orders and to those with a condition; on others
  // it is ignored.
  if (!expireTime || (tif !== Number(TifTypes.GOOD_TILL_DATE) && !ticket.condition)) return undefined;
  if (!/^\d{14}$/.test(expireTime)) return 'This expiry date cannot be read';
  const today = market.quote(ticket.key)?.marketDate ?? '';
  // Compares the first eight digits as text, which follows the calendar because the year comes
  // first. An order that expires today still passes, and without a quote the empty date lets every
  // expiry through.
  return expireTime.slice(0, 8) < today ? 'The expiry date has passed' : undefined;
}

/**
 * checkQuantity must precede checkFirstInvestment and checkMinimum, which multiply the quantity by
 * a price; checkPrices must precede checkBracket and checkMinimum, which build on the expected
 * price.
 */
const CHECKS: readonly Check[] = [
  checkKind,
  checkAccess,
  checkNationality,
  checkChoices,
  checkPosition,
  checkQuantity,
  checkFirstInvestment,
  checkPrices,
  checkCondition,
  checkBracket,
  checkMinimum,
  checkExpiry,
];

/** The first reason against the order; money and holdings are checked when they are held back. */
export function reasonAgainst(subject: Subject): string | undefined {
  for (const check of CHECKS) {
    const reason = check(subject);
    if (reason) return reason;
  }
  return undefined;
}
