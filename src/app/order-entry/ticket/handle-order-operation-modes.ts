import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { setFields } from '@app/core/live/set-fields';
import { NO_VALUE_TEXT } from '@app/stores/trading/orders/order-fields';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { ProposedBracket } from '@app/stores/trading/tickets/order-conditions';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderOffer } from '@app/stores/trading/tickets/order-offer';

/** An order to amend, one to copy, or a new one that another screen has prepared. */
export type GivenOrder = Partial<OrderTicketEntity> & { readonly _tradeSession?: string };

interface Ticket {
  readonly draft: OrderDraft;
  readonly offer: OrderOffer;
}

/**
 * Begins the order with which a ticket was opened, as its mode says. What the symbol and the market add to it is filled in
 * later. Gives the symbol of the order; undefined: the customer has still to look for one.
 */
export function handleOrderOperationModes(ticket: Ticket, given: GivenOrder): SymbolPair | undefined {
  const mode = given.isAmendOrder ? OrderTicketMode.amendOrderMode : given.orderOperationModes;
  switch (mode) {
    case OrderTicketMode.amendOrderMode:
      return beginAmendment(ticket, given);
    case OrderTicketMode.advancedOrderMode:
      return takeOver(ticket, given, { isAmendOrder: false, isAdvancedOrderMode: true });
    case OrderTicketMode.invokeWithoutSymbol:
      ticket.draft.order.clearEntity();
      return undefined;
    default:
      return beginPreparedOrder(ticket, given);
  }
}

/** Take profit and stop loss of an order that another screen has prepared. */
export function proposedBracket({
  isAmendOrder,
  orderOperationModes,
  ...given
}: GivenOrder): ProposedBracket | undefined {
  const { takeProfitVal, stopLossVal } = given;
  const isPrepared = !isAmendOrder && orderOperationModes !== OrderTicketMode.advancedOrderMode;
  return isPrepared && (takeProfitVal || stopLossVal) ? { takeProfitVal, stopLossVal } : undefined;
}

/** An empty order in the symbol: price and quantity come from market, portfolio and preferences. */
export function beginNewOrder(
  { draft }: Pick<Ticket, 'draft'>,
  [exchangeCode, symbolCode]: SymbolPair,
  side: OrderSides,
  securityAccountNumber = '',
): SymbolPair {
  draft.order.clearEntity();
  setFields(draft.order, { exchangeCode, symbolCode, side, securityAccountNumber });
  return [exchangeCode, symbolCode];
}

/** Records of the back end name it otherwise than orders that are prepared here. */
export function symbolOfOrder({ exchangeCode, symbolCode, exchange, symbol }: GivenOrder = {}): SymbolPair {
  return [[exchangeCode, exchange].find(Boolean) ?? '', [symbolCode, symbol].find(Boolean) ?? ''];
}

/** Its quantity counts as typed: neither the market nor the preferences change it. */
function beginPreparedOrder({ draft, offer }: Ticket, given: GivenOrder): SymbolPair {
  const { bookKeeperCode, orderOperationModes = OrderTicketMode.normalMode } = given;
  const symbol = symbolOfOrder(given);
  const { side, securityAccountNumber, orderQuantity } = isOnHolding(given)
    ? offer.loadConfigValuesFromPortfolio(symbol, given)
    : given;
  beginNewOrder({ draft }, symbol, side ?? OrderSides.Buy, securityAccountNumber);
  setFields(draft.order, { bookKeeperCode, orderOperationModes });
  if (orderQuantity) setFields(draft.order, { orderQuantity, isQuantityTyped: true, isQuantityGiven: true });
  return symbol;
}

function isOnHolding({ orderOperationModes }: GivenOrder): boolean {
  return orderOperationModes === OrderTicketMode.invokeFromPortfolioOrderMode;
}

function beginAmendment(ticket: Ticket, given: GivenOrder): SymbolPair {
  const { _tradeSession, tradeSession, orderType, orderPrice } = given;
  return takeOver(ticket, given, {
    isAmendOrder: true,
    isQuantityTyped: true,
    tradeSession: _tradeSession ?? tradeSession,
    orderPrice: orderType === OrderTypes.Market ? NO_VALUE_TEXT : orderPrice,
  });
}

/** Everything of the given order, which itself stays as it is: a list may still show it. */
function takeOver({ draft }: Ticket, given: GivenOrder, changes: Partial<OrderTicketEntity>): SymbolPair {
  const [exchangeCode, symbolCode] = symbolOfOrder(given);
  const { orderTicketType } = draft.order;
  setFields(draft.order, new OrderTicketEntity(given), { exchangeCode, symbolCode, orderTicketType }, changes, {
    step: 'form',
  });
  return [exchangeCode, symbolCode];
}
