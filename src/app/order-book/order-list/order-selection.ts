import { OrderCategory, OrderSides, OrderStatus } from '@protocol/codes/orders';
import { ListFilterConstant } from '@app/constants/filters';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { TicketKind, orderKind } from '@app/stores/trading/rules/order-kind';

const { All } = ListFilterConstant;

/** Which orders the list shows. "*" stands for all, and so does an empty text. */
export interface OrderSelection {
  readonly selectedPortfolio: string;
  readonly selectedOrderSide: OrderSides | typeof All;
  readonly selectedOrderType: OrderCategory | typeof All;
  readonly selectedOrderStatus: OrderStatus | '';
  readonly selectedExchangeCode: string;
  readonly selectedSymbolCode: string;
}

/** Whoever has just sent an order finds it, of whatever type it is. */
export const FIRST_SELECTION: OrderSelection = {
  selectedPortfolio: All,
  selectedOrderSide: All,
  selectedOrderType: All,
  selectedOrderStatus: '',
  selectedExchangeCode: '',
  selectedSymbolCode: '',
};

/** What narrows today's orders; `equityCategories` are all that count as orders for shares. */
export function applyLocalFilterChain<Order extends OrderEntity>(
  orders: readonly Order[],
  selection: OrderSelection,
  equityCategories: ReadonlySet<number>,
): readonly Order[] {
  const { selectedOrderType: type } = selection;
  const hasType = ({ orderCategory }: Order) =>
    type === All || (type === OrderCategory.NORMAL ? equityCategories.has(orderCategory) : orderCategory === type);
  const choices = [
    ['orderStatus', selection.selectedOrderStatus],
    ['side', selection.selectedOrderSide],
    ['securityAccountNumber', selection.selectedPortfolio],
    ['exchangeCode', selection.selectedExchangeCode],
    ['symbolCode', selection.selectedSymbolCode],
  ] as const;
  // Only what narrows the list is read of an order: each change of the rest would have all of them read again.
  const conditions = choices.filter(([, chosen]) => chosen !== '' && chosen !== All);
  return orders.filter(order => hasType(order) && conditions.every(([field, chosen]) => order[field] === chosen));
}

const categories: Readonly<Record<TicketKind, OrderCategory>> = {
  equity: OrderCategory.NORMAL,
  option: OrderCategory.OPTION_ORDER,
  futures: OrderCategory.FUTURES_ORDER,
  crypto: OrderCategory.CRYPTO,
  spot: OrderCategory.SPOT_ORDER,
  forex: OrderCategory.FOREX,
  fixedIncome: OrderCategory.FIXED_INCOME,
};

/** The type of the orders in an instrument; all types where its kind has none of its own. */
export function getSelectedOrderTypeFromTcl(stock: StockEntity): OrderSelection['selectedOrderType'] {
  if (stock.isCFD) return OrderCategory.CFD_ORDER;
  const kind = orderKind(stock);
  return kind ? categories[kind] : All;
}
