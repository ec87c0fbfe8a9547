import { isOrderRecord, isTransactionRecord } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { TranslationKey } from '@app/core/localization/translations';
import { HistoryRecord, historicalData } from './history-columns';

/** A list of former records: what is asked for, and where the answer has it. */
export interface HistoryType {
  readonly val: string;
  readonly label: TranslationKey;
  readonly columns: (typeof historicalData)[keyof typeof historicalData];
  readonly request: TradeRequests.OldExecutedTrade | TradeRequests.OldFilledOrder | TradeRequests.OldTransactionHistory;
  readonly list: 'filledOrderList' | 'oldExecutedTradeList' | 'oldTrxList';
  readonly isRecord: (value: unknown) => value is HistoryRecord;
}

const filledOrders: HistoryType = {
  val: '0',
  label: 'OLD_FILLED_ORDERS',
  columns: historicalData.oldFilledOrders,
  request: TradeRequests.OldFilledOrder,
  list: 'filledOrderList',
  isRecord: isOrderRecord,
};

export const historyTypes: readonly [HistoryType, ...HistoryType[]] = [
  filledOrders,
  {
    val: '1',
    label: 'OLD_EXECUTED_TRADES',
    columns: historicalData.oldExecutedTrade,
    request: TradeRequests.OldExecutedTrade,
    list: 'oldExecutedTradeList',
    isRecord: isTransactionRecord,
  },
  {
    val: '2',
    label: 'OLD_TRANSACTION_HISTORY',
    columns: historicalData.oldTrxHistory,
    request: TradeRequests.OldTransactionHistory,
    list: 'oldTrxList',
    isRecord: isTransactionRecord,
  },
];
