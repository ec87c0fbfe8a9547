import { isPurchase } from '@protocol/codes/orders';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { getNumberOfDecimalPlaces } from '@app/core/formatting/number-text';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderProblem } from '@app/stores/trading/tickets/order-problems';
import { roundAmount } from '@app/stores/trading/money/amounts';

const Submission = OrderSubmissionType;

/** What can be given back of an investment: units of a fund, money of a strategy. */
export interface Redeemable {
  readonly quantity: number;
  /** What that is worth. */
  readonly amount: number;
}

type Holding = Pick<HoldingEntity, 'investmentAmount' | 'mktPrice' | 'qty' | 'sellPendingUnits'>;

/**
 * Units that another redemption has taken are gone. The market price is that of the whole investment. It counts for
 * strategies too: whoever asked for what he once put in would leave his profit behind, or want more than there is.
 */
export function redeemableOf(holding: Holding | undefined, isFund: boolean, decimals: number): Redeemable {
  if (!holding) return { quantity: 0, amount: 0 };
  const { investmentAmount, mktPrice, qty, sellPendingUnits } = holding;
  const units = Math.max(0, sumOf([qty, -toNumber(sellPendingUnits)]));
  const worth = isFund || mktPrice > 0 ? mktPrice : investmentAmount;
  const amount = qty > 0 ? roundAmount((worth * units) / qty, decimals) : 0;
  return { quantity: isFund ? units : amount, amount };
}

/** What a part of it is worth: of strategies the part is money itself. */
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
    if (!isPurchase(side)) return Submission.RedeemFundOrder;
    return isHeld ? Submission.TopUpFundOrder : Submission.NewFundOrder;
  }
  if (!isInvestmentStrategyOrder || !strategyModes.has(mode)) return orderSubmissionType;
  if (!isPurchase(side)) return Submission.RedeemInvestmentOrder;
  const isTopUp = isHeld && mode !== OrderTicketMode.invokeFromStore;
  return isTopUp ? Submission.TopUpInvestmentOrder : Submission.NewInvestmentOrder;
}

type Typed = Pick<OrderTicketEntity, 'investmentAmount' | 'orderQuantity' | 'securityAccountNumber' | 'side'>;

/** What keeps the order from being sent; the brokerage knows the rest. */
export function findFundProblem(order: Typed, decimals: number, smallest = 0): OrderProblem | undefined {
  const { investmentAmount, orderQuantity, securityAccountNumber, side } = order;
  if (!securityAccountNumber) return { field: 'portfolio', text: 'PORTFOLIO_NOT_AVAILABLE' };
  if (isPurchase(side)) {
    if (toNumber(investmentAmount) <= 0) return { field: 'amount', text: 'AMOUNT_EMPTY' };
    return toNumber(investmentAmount) < smallest ? { field: 'amount', text: 'SMALLEST_INVESTMENT' } : undefined;
  }
  if (Number.isNaN(orderQuantity)) return { field: 'quantity', text: 'INVALID_QUANTITY' };
  if (toNumber(orderQuantity) <= 0) return { field: 'quantity', text: 'QTY_ZERO_MSG' };
  const isTooFine = getNumberOfDecimalPlaces(orderQuantity) > decimals;
  return isTooFine ? { field: 'quantity', text: 'MAX_DECIMAL_PLACES' } : undefined;
}
