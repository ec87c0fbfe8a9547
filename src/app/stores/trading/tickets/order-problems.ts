import { ConditionOperator, TrailType } from '@protocol/codes/order-conditions';
import { OrderSides, isSale } from '@protocol/codes/orders';
import { roundAmount, toNumber } from '../money/amounts';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { OrderTerms, hasCondition, isProtectiveSale } from './order-terms';
import { faultOf } from './typed-number';

export type OrderField =
  | 'quantity'
  | 'amount'
  | 'price'
  | 'stopPrice'
  | 'trail'
  | 'expiryDate'
  | 'disclosedQuantity'
  | 'condition'
  | 'takeProfit'
  | 'stopLoss'
  | 'portfolio'
  | 'symbol';

export interface OrderProblem {
  readonly field: OrderField;
  /** Key of the text that says what is wrong. */
  readonly text: string;
}

const everywhere: ReadonlySet<OrderField> = new Set(['quantity', 'amount', 'price', 'portfolio']);

/** Every ticket tells these under the control itself, also to screen readers: a message need not be spoken as well. */
export function areToldByFields(fields: Iterable<OrderField>): boolean {
  return [...fields].every(field => everywhere.has(field));
}

export interface OrderCircumstances {
  readonly isTradable: boolean;
  readonly quantityDecimals: number;
  /** At which the order would trade now; 0 while nobody knows. */
  readonly price: number;
  readonly terms: OrderTerms;
  /** Why this quantity can't be had, in words: more than can be sold, or less than was traded already. */
  readonly sizeFault?: string;
}

type Check = (order: OrderTicketEntity, circumstances: OrderCircumstances) => readonly (OrderProblem | false)[];

/** In the order of the fields. */
const checks: readonly Check[] = [
  (_, { isTradable }) => [!isTradable && { field: 'symbol', text: 'NOT_TRADABLE_STOCK' }],
  (order, { quantityDecimals, sizeFault, terms }) => {
    const [field, problem] = order.byOrderQuantity
      ? (['quantity', quantityProblem(order, quantityDecimals)] as const)
      : (['amount', amountProblem(order, terms)] as const);
    return [problem || (!!sizeFault && { field, text: sizeFault })];
  },
  ({ orderPrice }, { terms }) => [
    terms.price && !isAboveZero(orderPrice) && { field: 'price', text: 'PRICE_ZERO_MSG' },
  ],
  ({ side, stopPrice, trailType, trailValue, goodTillDateExpDate }, { terms, price }) => [
    terms.stopPrice && !isAboveZero(stopPrice) && { field: 'stopPrice', text: 'STOP_PRICE_ZERO_MSG' },
    terms.trail && !isAboveZero(trailValue) && { field: 'trail', text: 'TRAIL_ZERO_MSG' },
    terms.trail &&
      isSale(side) &&
      toNumber(trailValue) >= longestTrail(trailType, price) && { field: 'trail', text: 'TRAIL_TOO_LONG' },
    terms.expiryDate && !goodTillDateExpDate && { field: 'expiryDate', text: 'EXPIRY_DATE_EMPTY' },
  ],
  ({ securityAccountNumber }) => [!securityAccountNumber && { field: 'portfolio', text: 'PORTFOLIO_NOT_AVAILABLE' }],
  ({ maximumFlow, orderQuantity }, { terms }) => [
    terms.disclosedQuantity &&
      (Number.isNaN(maximumFlow) || toNumber(maximumFlow) > toNumber(orderQuantity)) && {
        field: 'disclosedQuantity',
        text: 'DISCLOSED_ABOVE_QTY',
      },
  ],
  (order, { terms }) => [
    terms.condition && hasCondition(order) && !isWhole(order) && { field: 'condition', text: 'CONDITION_INCOMPLETE' },
  ],
  (order, { terms, price }) => {
    // The levels around what is held already follow from its price alone, until they are amended.
    const isProtective = isProtectiveSale(order);
    const isTyped = order.isBracketOrderSelected && (!isProtective || order.isAmendOrder);
    const { side, takeProfitVal, stopLossVal } = order;
    const levels = { side: isProtective ? OrderSides.Buy : side, takeProfitVal, stopLossVal };
    return terms.bracket && isTyped ? bracketProblems(levels, price) : [];
  },
];

const typedFigures: Readonly<Partial<Record<OrderField, (order: OrderTicketEntity) => unknown>>> = {
  amount: ({ orderValNum }) => orderValNum,
  price: ({ orderPrice }) => orderPrice,
  stopPrice: ({ stopPrice }) => stopPrice,
  trail: ({ trailValue }) => trailValue,
  takeProfit: ({ takeProfitVal }) => takeProfitVal,
  stopLoss: ({ stopLossVal }) => stopLossVal,
  disclosedQuantity: ({ maximumFlow }) => maximumFlow,
  condition: ({ condOrderValue }) => condOrderValue,
};

/** What keeps an order from being sent. All else the back end refuses with its reason. */
export function findProblems(order: OrderTicketEntity, circumstances: OrderCircumstances): readonly OrderProblem[] {
  return checks
    .flatMap(check => check(order, circumstances))
    .filter(problem => problem !== false)
    .map(({ field, text }) => ({ field, text: faultOf(typedFigures[field]?.(order), text) }));
}

function isAboveZero(value: unknown): boolean {
  return toNumber(value) > 0;
}

/** With it the stop price of a sale would lie at zero, and protect nothing. */
function longestTrail(type: TrailType | undefined, price: number): number {
  return type === TrailType.ByPercent ? 100 : price || Infinity;
}

function isWhole({ condOrderOpperator, condOrderValue }: OrderTicketEntity): boolean {
  return condOrderOpperator !== ConditionOperator.None && isAboveZero(condOrderValue);
}

/** One of the prices may be missing. A sale has its profit below the price. */
function bracketProblems(
  { side, takeProfitVal, stopLossVal }: Pick<OrderTicketEntity, 'side' | 'takeProfitVal' | 'stopLossVal'>,
  price: number,
): readonly (OrderProblem | false)[] {
  const isEmpty = (value: number | null | undefined) => value === null || value === undefined;
  if (isEmpty(takeProfitVal) && isEmpty(stopLossVal)) return [{ field: 'takeProfit', text: 'BRACKET_EMPTY' }];
  const gain = (value: number | null | undefined) => (toNumber(value) - price) * (isSale(side) ? -1 : 1);
  const isPossible = (value: number | null | undefined, isRight: boolean) =>
    isEmpty(value) || (isAboveZero(value) && (!price || isRight));
  const [above, below] = isSale(side)
    ? ['BRACKET_SALE_PRICES', 'BRACKET_SALE_PRICES']
    : ['TAKE_PROFIT_ABOVE', 'STOP_LOSS_BELOW'];
  return [
    !isPossible(takeProfitVal, gain(takeProfitVal) > 0) && { field: 'takeProfit', text: above },
    !isPossible(stopLossVal, gain(stopLossVal) < 0) && { field: 'stopLoss', text: below },
  ];
}

/** What the amount buys can't be told without a price, whose own field says so. */
function amountProblem(order: OrderTicketEntity, terms: OrderTerms): OrderProblem | false {
  if (!isAboveZero(order.orderValNum)) return { field: 'amount', text: 'AMOUNT_EMPTY' };
  const isPriced = !terms.price || isAboveZero(order.orderPrice);
  return isPriced && !isAboveZero(order.orderQuantity) && { field: 'amount', text: 'QTY_ZERO_MSG' };
}

function quantityProblem({ orderQuantity }: OrderTicketEntity, decimals: number): OrderProblem | false {
  if (orderQuantity === null || orderQuantity === undefined || orderQuantity === 0) {
    return { field: 'quantity', text: 'QTY_ZERO_MSG' };
  }
  const isValid = orderQuantity > 0 && roundAmount(orderQuantity, decimals) === orderQuantity;
  return !isValid && { field: 'quantity', text: 'INVALID_QUANTITY' };
}
