import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject, Subject, debounceTime } from 'rxjs';
import { OrderStatus, TradingSession } from '@protocol/codes/orders';
import { TradingRuleTypes } from '@protocol/codes/trading-rules';
import { TradeRecord } from '@protocol/trade/data';
import { ExecutionRecord } from '@protocol/trade/history-records';
import { TradeSessionRecord } from '@protocol/trade/master-data-records';
import { isOrderRecord, recordsOf } from '@protocol/trade/record-guards';
import { OrderRecord } from '@protocol/trade/records';
import { TimeIntervals } from '@app/config/time-intervals';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { FrameBatch } from '@app/core/live/frame-batch';
import { LoggerService } from '@app/core/logging/logger.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { PriceHelperService } from '../../market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '../../market-data/quotes/exchange-data-store';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { takeOrderAnswers } from './order-answers';
import { NO_VALUE_TEXT } from './order-fields';
import { amended, continues, finished, invalidated, isOlder, isRefusedChange } from './order-progress';
import { OrderSymbolNames } from './order-symbol-names';
import {
  ReportedOrderEntity,
  emptyOrderEntity,
  isOfKind,
  isPartial,
  orderName,
  orderValues,
  outdatedFills,
} from './order-records';

const CATEGORY = 'Order List Data Store';

/** Pages of an order search. */
export interface OrderSearchProperties {
  /** Orders that the search found, on all pages together. */
  readonly TOTAL_RECORDS: number;
  readonly isNextPageAvailable: boolean;
}

/** A choice of the order filter. */
export interface FilterChoice {
  readonly value: string;
  readonly viewValue: string;
}

/** What phones keep of their filters while a child view is open. */
export interface MobileSearchParams {
  orderListParams?: unknown;
  orderSearchParams?: unknown;
  closedPositionParams?: unknown;
}

/**
 * The customer's orders: those of today, kept current, those that a search found, and the details of single ones. Each
 * order has one entity, which all of them share and which every record changes in place.
 */
@Injectable({ providedIn: 'root' })
export class OrderListDataStore extends BaseTradeDataStore {
  mobileSearchParams: MobileSearchParams = {};
  /** Every order that is known, by client order id, as the next one. */
  readonly orderDetailList = new Map<string, ReportedOrderEntity>();
  /** Orders for option strategies, by the id that their legs share. */
  readonly masterOrderMap = new Map<string, ReportedOrderEntity>();

  /** One of the lists has changed: the order that did it, or null when there was none. Starts with an empty record. */
  readonly $dataLoadedObserver = new BehaviorSubject<ReportedOrderEntity | object | null>({});
  /** Each update of a single order as it came; the list is up to date by then. */
  readonly $orderUpdatedObserver = new Subject<OrderRecord>();

  /** The list has to tell what became of an order. */
  readonly doubts = new Subject<void>();

  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly loggerService = inject(LoggerService);
  private readonly notificationService = inject(NotificationService);
  private readonly orderSymbolNames = inject(OrderSymbolNames);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);

  private readonly orders = signal<readonly ReportedOrderEntity[]>([]);
  /** The same by their ids, in the same order. */
  private known = new Map<string, ReportedOrderEntity>();
  private readonly received = signal(false);
  private readonly foundOrders = signal<readonly ReportedOrderEntity[]>([]);
  private formerOrders: ReadonlySet<ReportedOrderEntity> = new Set();
  /** Their ids never live again. */
  private readonly removedOrders = new Set<string>();
  private readonly searchProperties = signal<OrderSearchProperties | undefined>(undefined);
  private readonly executions = signal<ReadonlyMap<string, readonly ExecutionRecord[]>>(new Map());
  private readonly amendments = new Subject<void>();

  constructor() {
    super();
    takeOrderAnswers(inject(TradeStreamingResponseHandler), this);
    this.amendments.pipe(debounceTime(TimeIntervals.TwoSeconds)).subscribe(() => {
      this.findSuccessors();
    });
    this.orderSymbolNames.loadedStocks.subscribe(stock => {
      this.nameOrders(stock);
    });
    inject(SessionEndService).onEnd(() => {
      this.resetDataStores(true);
    });
  }

  /** Today's orders have come: an empty list is true then. */
  get isLoaded(): boolean {
    return this.received();
  }

  /** Today's orders, the newest first. */
  get orderList(): readonly ReportedOrderEntity[] {
    return this.orders();
  }

  /** The page of the last search that was shown last. */
  get orderSearchList(): readonly ReportedOrderEntity[] {
    return this.foundOrders();
  }

  get orderSearchProperties(): OrderSearchProperties | undefined {
    return this.searchProperties();
  }

  /** What has been filled of the orders that were asked for, by client order id. */
  get orderExecutionList(): ReadonlyMap<string, readonly ExecutionRecord[]> {
    return this.executions();
  }

  get totalRecords(): number {
    return this.searchProperties()?.TOTAL_RECORDS ?? 0;
  }

  get isNextPageAvailable(): boolean {
    return this.searchProperties()?.isNextPageAvailable ?? false;
  }

  /** Takes a list of orders; those that it doesn't name stay. */
  updateOrderList(data: TradeRecord): void {
    const changed = this.takeOrders(recordsOf(data['orderList'], isOrderRecord), true);
    this.received.set(true);
    this.$dataLoadedObserver.next(changed.at(-1) ?? null);
  }

  /** Takes news of a single order. */
  updateOrder(data: TradeRecord): void {
    const [record] = recordsOf([data['orderDetail']], isOrderRecord);
    if (!record) return;
    const known = this.orderDetailList.get(record.clientOrderId);
    // Of an order that isn't known yet, news may tell no more than that it is there.
    const isUnknown = !record.symbol && !known?.symbolCode;
    if (isUnknown || (known && isRefusedChange(record, known))) {
      this.doubts.next();
      return;
    }
    const [order = null] = this.takeOrders([record]);
    if (amended.has(record.orderStatus)) this.amendments.next();
    if (order) this.updateFoundOrders(order);
    this.$orderUpdatedObserver.next(record);
    this.$dataLoadedObserver.next(order);
  }

  /** Fills the details of orders that were asked for. */
  updateOrderDetail(data: TradeRecord): void {
    for (const record of recordsOf(data['orderList'], isOrderRecord)) {
      this.takeRecord(record);
    }
  }

  /** Of the order that was asked for: the answer need not name it. */
  updateExecutions(clientOrderId: string, { executionList }: TradeRecord): void {
    if (!Array.isArray(executionList)) return;
    const executions = executionList as readonly ExecutionRecord[];
    this.executions.update(known => new Map([...known, [clientOrderId, executions]]));
  }

  /** Takes a page of a search in place of the one before. */
  setSearchResult(records: readonly OrderRecord[], properties: OrderSearchProperties): void {
    const orders = records.map(record => this.takeRecord(record));
    this.formerOrders = new Set(orders.filter(({ orderStatus }) => amended.has(orderStatus)));
    this.foundOrders.set(orders);
    this.searchProperties.set(properties);
    this.$dataLoadedObserver.next(this.foundOrders().at(-1) ?? null);
  }

  /** Adds one order to the search result, or puts it in the place of the one that it continues. */
  pushToOrderSearchList(record: OrderRecord): void {
    const { clientOrderId, orgClientOrderId } = record;
    const place = this.foundOrders().findIndex(
      order => order.clientOrderId === clientOrderId || order.clientOrderId === orgClientOrderId,
    );
    const order = this.takeRecord(record);
    this.foundOrders.update(orders => (place < 0 ? [...orders, order] : orders.with(place, order)));
    if (place < 0) this.$dataLoadedObserver.next(order);
    else this.notificationService.notify(NotificationTypes.OrderDetailsUpdated, true);
  }

  /** The entity of the order; an empty one until its first record has come. */
  getOrderDetail(clientOrderId: string): ReportedOrderEntity {
    const known = this.orderDetailList.get(clientOrderId);
    if (known) return known;
    const order = emptyOrderEntity({ clientOrderId });
    this.orderDetailList.set(clientOrderId, order);
    return order;
  }

  /** The last search has found it as one that was replaced before. */
  isFormer(order: ReportedOrderEntity): boolean {
    return this.formerOrders.has(order);
  }

  /** An amended order lives on under another id, and those between two amendments have left the list. */
  latestOf(order: ReportedOrderEntity): ReportedOrderEntity {
    this.orders(); // whoever shows the order hears of the next one
    const next = [...this.orderDetailList.values()].find(other => other !== order && continues(other, order));
    return next ? this.latestOf(next) : order;
  }

  /** Orders in the symbol that may still be filled. */
  getActiveOrdersForStock(exchangeCode: string, symbolCode: string): readonly ReportedOrderEntity[] {
    return this.orders().filter(
      order =>
        order.exchangeCode === exchangeCode && order.symbolCode === symbolCode && !finished.has(order.orderStatus),
    );
  }

  /** Orders may come before the names of their exchanges. */
  getOrderListExchangeSet(): readonly FilterChoice[] {
    return choices(this.orders(), ({ exchangeCode }) => {
      const { dispExgCode } = this.exchangeDataStore.getOrAddExchange(exchangeCode).live();
      return [exchangeCode, isKnownText(dispExgCode) ? dispExgCode : exchangeCode];
    });
  }

  getOrderListSymbolSet(): readonly FilterChoice[] {
    return choices(this.orders(), ({ symbolCode, displaySymbol }) => [symbolCode, displaySymbol]);
  }

  override resetDataStores(hard?: boolean): void {
    if (!hard) return;
    this.known.clear();
    this.orders.set([]);
    this.received.set(false);
    this.foundOrders.set([]);
    this.formerOrders = new Set();
    this.searchProperties.set(undefined);
    this.mobileSearchParams = {};
    this.executions.set(new Map());
    for (const map of [this.orderDetailList, this.masterOrderMap]) map.clear();
    this.removedOrders.clear();
    this.orderSymbolNames.stopWaiting();
    this.$dataLoadedObserver.next({});
  }

  /** The list of a search shows the order as it is now, and an amended one in the place of the order that it replaces. */
  private updateFoundOrders(order: ReportedOrderEntity): void {
    const found = this.foundOrders();
    const own = found.indexOf(order);
    const isReplaced = found.some(other => continues(other, order));
    // Those that were replaced before the search stand in the list too: they stay when what came after them ends.
    const place = own >= 0 || isReplaced ? own : found.findIndex(former => continues(order, former));
    if (place >= 0) this.foundOrders.set(found.with(place, order));
  }

  /** The newest first; an order keeps its place among those of the same second. */
  private takeOrders(records: readonly OrderRecord[], isList = false): readonly ReportedOrderEntity[] {
    const isInPlace = records.every(record => this.known.get(record.clientOrderId)?.orderDate === record.orderDate);
    const changed = records.map(record => this.takeOrder(record));
    for (const [clientOrderId, order] of this.known) {
      const isOver = invalidated.has(order.orderStatus) && (isList || this.isContinued(order));
      if (isOver) this.removeOrder(order.orderStatus, clientOrderId);
    }
    if (!isInPlace) {
      const byDate = [...this.known].sort(([, one], [, other]) => compareTexts(other.orderDate, one.orderDate));
      this.known = new Map(byDate);
    }
    this.orders.set([...this.known.values()]);
    return changed;
  }

  private takeOrder(record: OrderRecord): ReportedOrderEntity {
    const { clientOrderId, multilegOrderId } = record;
    const order = this.takeRecord(record);
    if (multilegOrderId) this.masterOrderMap.set(multilegOrderId, order);
    if (!this.removedOrders.has(clientOrderId)) this.known.set(clientOrderId, order);
    return order;
  }

  /** News of the order that continues an amended one may get lost: until it is known, the customer must not miss both. */
  private isContinued(order: ReportedOrderEntity): boolean {
    return !amended.has(order.orderStatus) || [...this.orderDetailList.values()].some(other => continues(other, order));
  }

  /** Of an amendment in another window, the brokerage may tell only that the former order has ended. */
  private findSuccessors(): void {
    if (this.orders().some(({ orderStatus }) => amended.has(orderStatus))) this.doubts.next();
  }

  private takeRecord(record: OrderRecord): ReportedOrderEntity {
    const order = this.entityOf(record);
    if (isOlder(record, order)) return order;
    const values = isPartial(record, order) ? record : this.valuesOf(record);
    order.setValues({ ...outdatedFills(record, order), ...values });
    this.frameBatch.add(order);
    return order;
  }

  private valuesOf(record: OrderRecord): object {
    const { exchange = '', symbol = '', tradeSession } = record;
    const stock = this.exchangeDataStore.getOrAddStock([exchange, symbol]);
    this.orderSymbolNames.request(stock);
    const displayExchangeCode = this.priceHelperService.getDisplayExchangeCode(exchange, true);
    const displayTradeSession = this.describeSession(exchange, tradeSession);
    return orderValues(record, { stock, displayExchangeCode, displayTradeSession });
  }

  /** Only a record can tell that an order is for a strategy: an empty entity of another kind gives way then. */
  private entityOf(record: OrderRecord): ReportedOrderEntity {
    const known = this.orderDetailList.get(record.clientOrderId);
    if (known && isOfKind(known, record)) return known;
    const order = emptyOrderEntity(record);
    this.orderDetailList.set(record.clientOrderId, order);
    return order;
  }

  private removeOrder(orderStatus: OrderStatus | undefined, clientOrderId: string): void {
    const log = (text: string) => {
      this.loggerService.logInfo(text, CATEGORY);
    };
    log(`${orderStatus}- Invalidated by order status received`);
    log(`Removing entry from order list. Before delete order list entry count ${this.known.size}`);
    this.known.delete(clientOrderId);
    this.removedOrders.add(clientOrderId);
    log(`Removing entry from order list. After delete order list entry count ${this.known.size}`);
  }

  /** The exchange names its sessions itself. What is traded off an exchange has none, though its orders say "regular". */
  private describeSession(exchange: string, tradeSession: string | undefined): string {
    const rules = this.tradeUserDataStore.exchangeConfigMap.get(exchange);
    const sessions = rules?.get(TradingRuleTypes.TradingSessionDetails) as readonly TradeSessionRecord[] | undefined;
    const description = sessions?.find(({ session }) => session === tradeSession)?.description;
    const isRegular = tradeSession === String(TradingSession.MARKET_HOURS);
    return description ?? (isRegular ? undefined : tradeSession) ?? NO_VALUE_TEXT;
  }

  private nameOrders(stock: StockEntity): void {
    const orders = [...this.orderDetailList.values()].filter(order => order.stockEntity === stock);
    for (const order of orders) {
      order.displaySymbol = orderName(order, stock);
      this.frameBatch.add(order);
    }
    if (orders[0]) this.$dataLoadedObserver.next(orders[0]);
  }
}

function compareTexts(one = '', other = ''): number {
  if (one === other) return 0;
  return one < other ? -1 : 1;
}

/** Each value once, with its shown text. */
function choices(
  orders: readonly ReportedOrderEntity[],
  read: (order: ReportedOrderEntity) => readonly [value: string, text: string | undefined],
): readonly FilterChoice[] {
  const texts = new Map(orders.map(order => read(order)));
  texts.delete('');
  return [...texts].map(([value, viewValue]) => ({ value, viewValue: viewValue ?? value }));
}
