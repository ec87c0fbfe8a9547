import { TradeMetaGroups } from '@protocol/trade/groups';
import { OrderResponseTypes, TradingInquiryResponseTypes } from '@protocol/trade/response-types';
import { TradeResponse, isRefusal } from '@app/core/trade/trade-response';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import type { OrderListDataStore } from './order-list-data-store';

/** Has the store take up every answer that tells of orders. */
export function takeOrderAnswers(handler: TradeStreamingResponseHandler, store: OrderListDataStore): void {
  const take = (type: TradingInquiryResponseTypes, update: (data: TradeResponse['data']) => void): void => {
    handler.registerModelUpdater({ group: TradeMetaGroups.TradingInquiry, types: [type] }, ({ data }) => {
      update(data);
    });
  };
  handler.registerModelUpdater({ field: 'orderDetail' }, ({ header, data }) => {
    // Who exercises an option gives no order: it stands among his requests.
    if (header.messageType !== Number(OrderResponseTypes.OptionExercise)) store.updateOrder(data);
  });
  handler.registerModelUpdater(
    { group: TradeMetaGroups.TradingInquiry, types: [TradingInquiryResponseTypes.OrderList] },
    ({ header, data }) => {
      // A refusal says nothing about orders: they are still to come.
      if (!isRefusal(header)) store.updateOrderList(data);
    },
  );
  // The type also answers the request for filled orders of former days, which don't belong into the list.
  take(TradingInquiryResponseTypes.InvestmentOrderList, data => {
    if (data['orderList']) store.updateOrderList(data);
  });
  take(TradingInquiryResponseTypes.OrderDetail, data => {
    store.updateOrderDetail(data);
  });
}
