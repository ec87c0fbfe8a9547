/*
 * Checks `orderMenu` as a plain function, without Angular: which items it returns, in which order,
 * and which of them are disabled. The helper `menu` writes the items as one string, so an
 * expectation covers all three at once. The tests vary the state, the rights and the screens in
 * turn, while the rest stays at "everything allowed".
 */
import { OrderCategory, OrderStatus } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { orderMenu } from './order-menu';

const { FIXED_INCOME, FUND_ORDER, INVESTMENT_STRATEGY, NORMAL, OPTION_ORDER, US_Treasury } = OrderCategory;
const { CANCELLED, EXPIRED, FILLED, PENDING_CANCEL, PENDING_NEW, PROCESSING, QUEUED } = OrderStatus;
/**
 * With `all`, an item can only be absent because of the category, the state or the screens.
 */
const all = { canAmend: true, canBracket: true, canCancel: true, canTopUp: true };
const none = { canAmend: false, canBracket: false, canCancel: false, canTopUp: false };

/** The items in brackets can't be chosen. */
function menu(orderCategory: OrderCategory, orderStatus: OrderStatus, rights = all, hasScreen = () => true): string {
  const items = orderMenu({ orderCategory, orderStatus }, rights, hasScreen);
  // A refused cancellation followed by the details reads "(FixedIncomeCancel) OrderDetaials".
  return items.map(({ id, disabled }) => (disabled ? `(${id})` : id)).join(' ');
}

describe('orderMenu', () => {
  // The state alone can remove items. A bond order offers amendment and cancellation in
  // PENDING_NEW, only cancellation in QUEUED and neither in PROCESSING.
  it.each([
    [NORMAL, QUEUED, 'AmendOrder CancelOrder BracketOrder'],
    [US_Treasury, PROCESSING, 'AmendOrder CancelOrder BracketOrder'],
    [FUND_ORDER, PENDING_NEW, 'OrderDetaials FundOrderBuy FundOrderCancel'],
    [FUND_ORDER, FILLED, 'OrderDetaials'],
    [INVESTMENT_STRATEGY, FILLED, 'OrderDetaials StrategyBuy CancelOrder'],
    [FIXED_INCOME, PENDING_NEW, 'FixedIncomeAmend FixedIncomeCancel OrderDetaials'],
    [FIXED_INCOME, QUEUED, 'FixedIncomeCancel OrderDetaials'],
    [FIXED_INCOME, PROCESSING, 'OrderDetaials'],
    [OPTION_ORDER, QUEUED, 'OptionOrderAmend OptionOrderCancel OrderDetaials'],
    [OPTION_ORDER, CANCELLED, 'OrderDetaials'],
  ])('offers for category %s in state "%s": %s', (category, status, expected) => {
    expect(menu(category, status)).toBe(expected);
  });

  // A refusal disables an item but doesn't remove it. The details depend on no right and can still
  // be chosen.
  it.each([
    [NORMAL, FILLED, '(AmendOrder) (CancelOrder) (BracketOrder)'],
    [OPTION_ORDER, EXPIRED, '(OptionOrderAmend) (OptionOrderCancel) OrderDetaials'],
    [FIXED_INCOME, PENDING_CANCEL, '(FixedIncomeCancel) OrderDetaials'],
    [FUND_ORDER, PENDING_NEW, 'OrderDetaials (FundOrderBuy) (FundOrderCancel)'],
  ])('shows what the brokerage refuses for category %s in state "%s" as disabled', (category, status, expected) => {
    expect(menu(category, status, none)).toBe(expected);
  });

  it('leaves out what has no screen yet', () => {
    const missing = new Set([WidgetTypes.BracketOrder, WidgetTypes.OptionOrderTicket, WidgetTypes.FundOrderTicket]);
    // An item may come without a view. `Orders` is then looked up, which isn't in the set, so such
    // an item stays in the menu.
    const hasScreen = (view?: WidgetTypes) => !missing.has(view ?? WidgetTypes.Orders);
    // Only the item whose own screen is missing goes: options lose the amendment and funds the
    // purchase, but both keep their cancellation.
    expect([NORMAL, OPTION_ORDER, FUND_ORDER].map(category => menu(category, PENDING_NEW, all, hasScreen))).toEqual([
      'AmendOrder CancelOrder',
      'OptionOrderCancel OrderDetaials',
      'OrderDetaials FundOrderCancel',
    ]);
  });
});
