import { OptionStrategyType } from '@protocol/codes/options';
import { OrderCategory } from '@protocol/codes/orders';
import { OptionOrderSubmissionType, OrderSubmissionType as Type } from '@app/constants/order-submission-types';
import { sumOf, toNumber } from '../money/amounts';
import { OptionOrderEntity } from '../orders/option-order-entity';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { orderedStrategy } from '../orders/ordered-strategy';
import { hasCondition, isProtectiveSale } from './order-terms';

type Submission = Pick<OrderTicketEntity, 'orderSubmissionType'> & Partial<Pick<OrderTicketEntity, 'orderCategory'>>;

interface SubmissionKind {
  readonly create: Type;
  readonly amend: Type;
  readonly cancel: Type;
  /** Given to new orders; the others keep theirs. */
  readonly category?: OrderCategory;
}

type KindFlag =
  'isCFDOrder' | 'isForexOrder' | 'isFutureOrder' | 'isSpotOrder' | 'isFixedIncomeOrder' | 'isCryptoOrder';

const kinds: readonly (readonly [KindFlag, SubmissionKind])[] = [
  [
    'isCFDOrder',
    {
      create: Type.CFDOrder,
      amend: Type.AmendCFDOrder,
      cancel: Type.CancelCFDOrder,
      category: OrderCategory.CFD_ORDER,
    },
  ],
  ['isForexOrder', { create: Type.ForexOrder, amend: Type.AmendForexOrder, cancel: Type.CancelForexOrder }],
  [
    'isFutureOrder',
    {
      create: Type.FuturesOrder,
      amend: Type.AmendFuturesOrder,
      cancel: Type.CancelFuturesOrder,
      category: OrderCategory.FUTURES_ORDER,
    },
  ],
  [
    'isSpotOrder',
    {
      create: Type.SpotOrder,
      amend: Type.AmendSpotOrder,
      cancel: Type.CancelSpotOrder,
      category: OrderCategory.SPOT_ORDER,
    },
  ],
  [
    'isFixedIncomeOrder',
    { create: Type.FixedIncomeOrder, amend: Type.AmendFixedIncomeOrder, cancel: Type.CancelFixedIncomeOrder },
  ],
  ['isCryptoOrder', { create: Type.CryptoOrder, amend: Type.AmendCryptoOrder, cancel: Type.CancelCryptoOrder }],
];

const shares: SubmissionKind = { create: Type.NormalOrder, amend: Type.AmendOrder, cancel: Type.CancelOrder };
/** Told like a share, it would be a call without cover, which nobody may write. */
const coveredCall: SubmissionKind = { ...shares, create: Type.CoveredCall, category: OrderCategory.NORMAL };

function kindOf(order: OrderTicketEntity): SubmissionKind {
  const [, kind] = kinds.find(([flag]) => order[flag]) ?? [];
  return kind ?? (isCoveredCall(order) ? coveredCall : shares);
}

/** Shares, funds and most contracts of an exchange: only these can wait for a condition. */
export function isForShares(order: OrderTicketEntity): boolean {
  return kindOf(order) === shares;
}

/** Calls that are written on shares, or bought back. */
export function isCoveredCall(order: Pick<OrderTicketEntity, 'side' | 'symbolCode'>): boolean {
  return orderedStrategy(order) === OptionStrategyType.CoveredCall;
}

/** What counts in contracts, and may be paid for by a deposit. */
export function isOnDeposit({ isCFDOrder, isForexOrder, isFutureOrder, isSpotOrder }: OrderTicketEntity): boolean {
  return isCFDOrder || isForexOrder || isFutureOrder || isSpotOrder;
}

/** Its value is never paid. That of metals is where the brokerage asks for no margin: its last answer holds until the next. */
export function isOnMargin(order: OrderTicketEntity): boolean {
  const { initialMarginBefore, initialMarginAfter } = order;
  const margin = order.initialMargin ?? sumOf([toNumber(initialMarginAfter), -toNumber(initialMarginBefore)]);
  return isOnDeposit(order) && (!order.isSpotOrder || toNumber(margin) !== 0);
}

/** Which message the order becomes, and the category that goes with it. */
export function submissionOf(order: OrderTicketEntity | OptionOrderEntity): Submission {
  if (order instanceof OptionOrderEntity) return { orderSubmissionType: optionSubmissionOf(order) };
  const kind = kindOf(order);
  if (order.isAmendOrder) return { orderSubmissionType: kind.amend };
  if (order.isCancelOrder) return { orderSubmissionType: kind.cancel };
  if (kind !== shares)
    return { orderSubmissionType: kind.create, ...(kind.category && { orderCategory: kind.category }) };
  return hasCondition(order) || isProtectiveSale(order)
    ? { orderSubmissionType: Type.ConditionalOrder, orderCategory: OrderCategory.CONDITIONAL }
    : { orderSubmissionType: Type.NormalOrder, orderCategory: OrderCategory.NORMAL };
}

function optionSubmissionOf({
  isAmendOrder,
  isCancelOrder,
  orderCategory,
}: OptionOrderEntity): OptionOrderSubmissionType {
  if (isAmendOrder) return OptionOrderSubmissionType.amendOrder;
  if (isCancelOrder) return OptionOrderSubmissionType.cancelOrder;
  const isConditional = orderCategory === OrderCategory.CONDITIONAL;
  return isConditional ? OptionOrderSubmissionType.conditionalOptionOrder : OptionOrderSubmissionType.orderSubmit;
}
