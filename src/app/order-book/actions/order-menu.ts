import { OrderCategory, OrderStatus } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { TranslationKey } from '@app/core/localization/translations';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { ContextMenuItem } from '@app/widget-framework/grid/grid-owner';

/** What can be done with an order. */
export type OrderAction =
  | 'AmendOrder'
  | 'BracketOrder'
  | 'CancelOrder'
  | 'FixedIncomeAmend'
  | 'FixedIncomeCancel'
  | 'FundOrderBuy'
  | 'FundOrderCancel'
  | 'OptionOrderAmend'
  | 'OptionOrderCancel'
  | 'OrderDetaials'
  | 'StrategyBuy';

export interface OrderMenuItem extends ContextMenuItem {
  readonly id: OrderAction;
  readonly lanKey: TranslationKey;
  readonly iconClass: string;
  readonly disabled: boolean;
}

/** What the brokerage and the customer's own investments allow now. */
export interface OrderRights {
  readonly canAmend: boolean;
  readonly canBracket: boolean;
  readonly canCancel: boolean;
  readonly canTopUp: boolean;
}

type OrderStage = OrderStatus | undefined;

interface OfferedAction {
  readonly id: OrderAction;
  readonly lanKey: TranslationKey;
  readonly iconClass: string;
  /** Without it the item is there, but can't be chosen. */
  readonly right?: keyof OrderRights;
  /** The screen behind it, where versions may lack it. */
  readonly view?: WidgetTypes;
  /** In other states the item isn't there at all. */
  readonly isOffered?: (status: OrderStage) => boolean;
}

const isOpen = (status: OrderStage) =>
  status !== OrderStatus.FILLED && status !== OrderStatus.REJECTED && status !== OrderStatus.CANCELLED;
const isNew = (status: OrderStage) => status === OrderStatus.PENDING_NEW;

const details: OfferedAction = { id: 'OrderDetaials', lanKey: 'ORDER_DETAILS', iconClass: 'file-text' };
const amend = { lanKey: 'AMEND_ORDER', iconClass: 'uni-pencil', right: 'canAmend' } as const;
const cancel = { lanKey: 'CANCEL_ORDER', iconClass: 'circle-x', right: 'canCancel' } as const;
const topUp = { lanKey: 'TOP_UP', iconClass: 'plus', right: 'canTopUp', view: WidgetTypes.FundOrderTicket } as const;

const standardMenu: readonly OfferedAction[] = [
  { id: 'AmendOrder', ...amend },
  { id: 'CancelOrder', ...cancel },
  {
    id: 'BracketOrder',
    lanKey: 'TP_SL',
    iconClass: 'uni-trade',
    right: 'canBracket',
    view: WidgetTypes.BracketOrder,
  },
];

const menus: Readonly<Partial<Record<OrderCategory, readonly OfferedAction[]>>> = {
  [OrderCategory.FUND_ORDER]: [
    details,
    { id: 'FundOrderBuy', ...topUp, isOffered: isOpen },
    { id: 'FundOrderCancel', ...cancel, isOffered: isNew },
  ],
  [OrderCategory.INVESTMENT_STRATEGY]: [details, { id: 'StrategyBuy', ...topUp }, { id: 'CancelOrder', ...cancel }],
  // These stand among orders for shares, whose menus begin with the same.
  [OrderCategory.FIXED_INCOME]: [
    { id: 'FixedIncomeAmend', ...amend, view: WidgetTypes.FixedIncomeOrderTicket, isOffered: isNew },
    { id: 'FixedIncomeCancel', ...cancel, isOffered: status => isOpen(status) && status !== OrderStatus.PROCESSING },
    details,
  ],
  [OrderCategory.OPTION_ORDER]: [
    { id: 'OptionOrderAmend', ...amend, view: WidgetTypes.OptionOrderTicket, isOffered: isOpen },
    { id: 'OptionOrderCancel', ...cancel, isOffered: isOpen },
    details,
  ],
};

/** The menu of an order by its own category, whichever list it stands in. */
export function orderMenu(
  { orderCategory, orderStatus }: Pick<OrderEntity, 'orderCategory' | 'orderStatus'>,
  rights: OrderRights,
  hasScreen: (view: WidgetTypes) => boolean,
): readonly OrderMenuItem[] {
  return (menus[orderCategory] ?? standardMenu)
    .filter(({ view, isOffered }) => (!view || hasScreen(view)) && (isOffered?.(orderStatus) ?? true))
    .map(({ id, lanKey, iconClass, right }) => ({ id, lanKey, iconClass, disabled: !!right && !rights[right] }));
}
