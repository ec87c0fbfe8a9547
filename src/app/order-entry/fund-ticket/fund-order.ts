import { isPurchase } from '@protocol/codes/orders';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { amountFault, sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderProblem } from '@app/stores/trading/tickets/order-problems';
import { faultOf } from '@app/stores/trading/tickets/typed-number';
import { roundAmount } from '@app/stores/trading/money/amounts';

/** What can be given back of an investment: units of a fund, of a strategy the money that was put into what is still held. */
export interface Redeemable {
  readonly quantity: number;
  /** What that is worth now. */
  readonly amount: number;
}

type Holding = Pick<
  HoldingEntity,
  'avgCost' | 'investmentAmount' | 'mktPrice' | 'qty' | 'redeemedAmount' | 'sellPendingUnits'
>;

/**
 * Units that another redemption has taken are gone. The market price is that of the whole investment. A strategy is not
 * always told in units, so that all of it counts then.
 */
export function redeemableOf(holding: Holding | undefined, isFund: boolean, decimals: number): Redeemable {
  if (!holding) return { quantity: 0, amount: 0 };
  const { mktPrice, qty, sellPendingUnits } = holding;
  const invested = stillInvested(holding);
  const units = Math.max(0, sumOf([qty, -toNumber(sellPendingUnits)]));
  const free = qty > 0 ? units / qty : Number(!isFund);
  const freeOf = (money: number) => roundAmount(toNumber(money) * free, decimals);
  if (isFund) return { quantity: units, amount: freeOf(mktPrice) };
  return { quantity: freeOf(invested || mktPrice), amount: freeOf(mktPrice || invested) };
}

/**
 * Once a part was given back, some back ends go on telling the first sum and others what is left of it. What the units have
 * cost that are still there is the same with both.
 */
function stillInvested({ avgCost, investmentAmount, qty, redeemedAmount }: Holding): number {
  const cost = toNumber(redeemedAmount) > 0 ? toNumber(qty) * toNumber(avgCost) : 0;
  return cost > 0 ? Math.min(cost, investmentAmount || cost) : investmentAmount;
}

/** What a part of it is worth. */
export function investedOf(
  part: number | null | undefined,
  { quantity, amount }: Redeemable,
  decimals: number,
): number {
  return quantity > 0 ? roundAmount((amount * toNumber(part)) / quantity, decimals) : 0;
}

type FundOrder = Pick<
  OrderTicketEntity,
  'isFundOrder' | 'isInvestmentStrategyOrder' | 'orderOperationModes' | 'orderSubmissionType' | 'side'
>;

const strategyModes: ReadonlySet<OrderTicketMode> = new Set([
  OrderTicketMode.invokeFromStore,
  OrderTicketMode.invokeFromWealthPortfolioOrderMode,
  OrderTicketMode.invokeFromWealthOrderListOrderMode,
]);

/** Which message the order becomes. Only what is held already can be topped up. */
export function fundSubmissionOf(order: FundOrder, isHeld: boolean): FundOrder['orderSubmissionType'] {
  const { isFundOrder, isInvestmentStrategyOrder, orderOperationModes: mode, orderSubmissionType, side } = order;
  if (isFundOrder) {
    if (!isPurchase(side)) return OrderSubmissionType.RedeemFundOrder;
    return isHeld ? OrderSubmissionType.TopUpFundOrder : OrderSubmissionType.NewFundOrder;
  }
  if (!isInvestmentStrategyOrder || !strategyModes.has(mode)) return orderSubmissionType;
  if (!isPurchase(side)) return OrderSubmissionType.RedeemInvestmentOrder;
  const isTopUp = isHeld && mode !== OrderTicketMode.invokeFromStore;
  return isTopUp ? OrderSubmissionType.TopUpInvestmentOrder : OrderSubmissionType.NewInvestmentOrder;
}

const topUps: ReadonlySet<FundOrder['orderSubmissionType']> = new Set([
  OrderSubmissionType.TopUpFundOrder,
  OrderSubmissionType.TopUpInvestmentOrder,
]);

/** It adds to an investment; any other purchase begins a new one. */
export function isTopUp({ orderSubmissionType }: Pick<FundOrder, 'orderSubmissionType'>): boolean {
  return topUps.has(orderSubmissionType);
}

type Typed = Pick<
  OrderTicketEntity,
  'investmentAmount' | 'isFundOrder' | 'orderQuantity' | 'securityAccountNumber' | 'side'
>;

interface Limits {
  /** Decimals of the currency, and of units of a fund. */
  readonly decimals: { readonly money: number; readonly units: number };
  /** First investment. */
  readonly smallest?: number;
  /** What can be given back, counted as the order counts it. */
  readonly available?: number;
}

/** What keeps the order from being sent; the brokerage knows the rest. */
export function findFundProblem(
  order: Typed,
  { decimals, smallest = 0, available = Infinity }: Limits,
): OrderProblem | undefined {
  const { investmentAmount, isFundOrder, orderQuantity, securityAccountNumber, side } = order;
  if (!securityAccountNumber) return { field: 'portfolio', text: 'PORTFOLIO_NOT_AVAILABLE' };
  if (isPurchase(side)) {
    const amount = toNumber(investmentAmount);
    if (amount <= 0) return { field: 'amount', text: faultOf(investmentAmount, 'AMOUNT_EMPTY') };
    const text = amountFault(amount, decimals.money) ?? (amount < smallest ? 'SMALLEST_INVESTMENT' : undefined);
    return text && { field: 'amount', text };
  }
  if (Number.isNaN(orderQuantity)) return { field: 'quantity', text: 'INVALID_QUANTITY' };
  const quantity = toNumber(orderQuantity);
  if (quantity <= 0) return { field: 'quantity', text: 'QTY_ZERO_MSG' };
  if (quantity === available) return undefined; // in however fine parts it is held
  const fault = amountFault(quantity, isFundOrder ? decimals.units : decimals.money);
  const text = isFundOrder && fault === 'AMOUNT_TOO_FINE' ? 'MAX_DECIMAL_PLACES' : fault;
  const problem = text ?? (quantity > available ? 'SELL_AT_MOST' : undefined);
  return problem && { field: 'quantity', text: problem };
}
