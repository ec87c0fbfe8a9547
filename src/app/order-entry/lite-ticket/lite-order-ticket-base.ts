import { Directive, effect, inject, signal, untracked } from '@angular/core';
import { Subscription } from 'rxjs';
import { OrderSides, OrderTypes } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { PriceHold } from '@app/core/price/price-hold';
import { PriceService } from '@app/core/price/price.service';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { NO_VALUE_TEXT } from '@app/stores/trading/orders/order-fields';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { isSameSymbol } from '@app/widget-framework/widget/symbol-of';
import { ExgStock } from '@app/widget-framework/widget/widget-fields';
import { OrderEntityRegistry } from '../registry/order-entity-registry';
import { isInStep } from '../ticket/order-steps';
import { TicketEntry } from './ticket-entry';

type AmendedOrder = Partial<OrderTicketEntity> & { readonly _tradeSession?: string };

export interface TicketData {
  /** Exchange and symbol joined by "~". */
  readonly symbol?: string;
  readonly orderSide?: OrderSides;
  /** An order to amend. */
  readonly order?: AmendedOrder;
  readonly isChildView?: boolean;
}

interface SymbolWish {
  readonly symbol: ExgStock;
  readonly event?: SymbolChange | undefined;
}

/** What the tickets of the workstation share: each has an order of its own, which follows the symbol of its place. */
@Directive()
export abstract class LiteOrderTicketBase extends TicketEntry {
  declare readonly popupData: TicketData | undefined;

  /** To be amended: from the data of the dialog, or handed to the page on phones. */
  order: AmendedOrder | undefined;

  /** The symbol that the ticket shows; none: the last one can't be ordered here. */
  readonly stockObj = signal<StockEntity | undefined>(undefined);
  /** Its reference data is there, so that an order can be filled in. */
  readonly isSymbolAvailable = signal(false);

  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly feeds = new PriceHold(inject(PriceService));
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly subscriptions = new Subscription();
  private referenceData: Subscription | undefined;
  /** Chosen while the customer was confirming: the ticket turns to it afterwards. */
  private readonly awaitedSymbol = signal<SymbolWish | undefined>(undefined);
  private lastSide: OrderSides | undefined;

  constructor() {
    super();
    effect(() => {
      const wish = this.awaitedSymbol();
      if (!wish || isInStep(this.orderEntity)) return;
      untracked(() => {
        this.awaitedSymbol.set(undefined);
        this.takeSymbol(wish);
      });
    });
    effect(() => {
      const { exchangeConfigMap, userEntity } = this.tradeUserDataStore;
      if (exchangeConfigMap.size && userEntity.portfolioList.length) untracked(() => this.onRulesLoaded());
    });
  }

  get invokeAsPopup(): boolean {
    return !!this.popupData;
  }

  /** Two dialogs of one kind must not share an order. */
  override initOrder(): void {
    if (this.dialogPlace.dialogRef && !this.outletId) {
      this.outletId = `popup-${this.dialogRenderService.nextDialogId()}`;
    }
    this.widgetId ??= WidgetTypes.LiteOrderTicket;
    this.order ??= this.popupData?.order;
    this.exgStock ??= this.givenSymbol;
    this.orderTicketType = this.uniqueId;
    super.initOrder();
    this.subscribeForOrderCommiunication();
    this.listenToHeader();
  }

  protected override onViewAppear(): void {
    const shown = this.stockObj();
    if (shown) this.feeds.set(PriceMessageTypes.SnapshotSymbol, [[shown.exchangeCode, shown.symbolCode]]);
  }

  protected override onViewDisappear(): void {
    this.feeds.clear();
  }

  protected override onDestroy(): void {
    super.onDestroy();
    this.leaveHeader();
    this.subscriptions.unsubscribe();
    this.referenceData?.unsubscribe();
    this.openStep?.close();
    OrderEntityRegistry.remove(this.uniqueId, this.orderEntity);
    this.orderEntity.clearEntity();
  }

  protected override onSymbolChange(_previous: ExgStock | undefined, symbol: ExgStock, event?: SymbolChange): void {
    const { exchangeCode } = this.orderEntity;
    if (event?.rightClick && exchangeCode && !this.invokeAsPopup && !this.isLinked) return;
    this.awaitedSymbol.set(undefined);
    if (isInStep(this.orderEntity)) this.awaitedSymbol.set({ symbol, event });
    else this.takeSymbol({ symbol, event });
  }

  /** A new order like the last one: in its symbol, or the one given, on its side and for its portfolio. */
  onClickReset(symbol: ExgStock = [this.orderEntity.exchangeCode, this.orderEntity.symbolCode]): void {
    if (this.order) this.beginAmendment(this.order);
    else this.beginOrder(symbol, this.lastSide ?? OrderSides.Buy, this.selectedPortfolioAccount());
  }

  override onClickSubmit(): void {
    this.lastSide = this.orderEntity.side;
    super.onClickSubmit();
  }

  /** Fits what the ticket offers to the exchange. */
  protected abstract setTradingRuleProperties(): void;
  protected abstract initializeOrderchanges(): void;
  protected abstract isAllowedSymbol(stock: StockEntity): boolean;

  /** Without a colour the ticket stands for itself. */
  private get isLinked(): boolean {
    const { widgetId = '', outletId = '' } = this;
    return !this.enableFaceLift || !!this.widgetLibraryService.getWidgetLinkedClourID(widgetId, outletId);
  }

  /** What the opener of the dialog or of the view has asked for. */
  private get givenSymbol(): ExgStock | undefined {
    const { exchange, symbol } = this.order ?? {};
    const [exchangeCode, symbolCode] = this.popupData?.symbol?.split('~') ?? [exchange, symbol];
    return exchangeCode && symbolCode ? [exchangeCode, symbolCode] : undefined;
  }

  private takeSymbol({ symbol, event }: SymbolWish): void {
    const order = this.orderEntity;
    const side = readSide(event?.orderSide);
    const isSame = isSameSymbol(symbol, [order.exchangeCode, order.symbolCode]);
    if (this.order) {
      if (!order.isAmendOrder) this.beginAmendment(this.order);
    } else if (!isSame) this.beginOrder(symbol, side ?? this.givenSide ?? OrderSides.Buy);
    else if (side && side !== order.side) this.onOrderSideChange(side);
  }

  private get givenSide(): OrderSides | undefined {
    return readSide(this.popupData?.orderSide ?? (this.queryParams['side'] as string | undefined));
  }

  private beginOrder(symbol: ExgStock, side: OrderSides, portfolio = ''): void {
    const [exchangeCode, symbolCode] = symbol;
    this.createNewOrder({ exchangeCode, symbolCode }, side);
    this.orderEntity.securityAccountNumber = portfolio;
    this.awaitReferenceData(symbol);
  }

  /** The order stands as it was given, whatever else is chosen on the page. */
  private beginAmendment(given: AmendedOrder): void {
    const { exchange = '', symbol = '', _tradeSession, orderType, orderPrice } = given;
    const { orderTicketType } = this.orderEntity;
    Object.assign(this.orderEntity, new OrderTicketEntity(given), {
      exchangeCode: exchange,
      symbolCode: symbol,
      orderTicketType,
      isAmendOrder: true,
      tradeSession: _tradeSession ?? given.tradeSession,
      orderPrice: orderType === OrderTypes.Market ? NO_VALUE_TEXT : orderPrice,
    });
    this.awaitReferenceData([exchange, symbol]);
  }

  private awaitReferenceData(symbol: ExgStock): void {
    this.wrongFields.set(new Set());
    this.isSymbolAvailable.set(false);
    this.stockObj.set(this.stock);
    this.feeds.set(PriceMessageTypes.SnapshotSymbol, [symbol]);
    this.referenceData?.unsubscribe();
    this.referenceData = this.referenceDataService.whenLoaded(symbol, stock => {
      if (!this.orderEntity.isAmendOrder && !this.isAllowedSymbol(stock)) {
        this.leaveSymbol();
        return;
      }
      this.isSymbolAvailable.set(true);
      this.initializeOrderchanges();
    });
  }

  private leaveSymbol(): void {
    this.orderEntity.clearEntity();
    this.stockObj.set(undefined);
    this.feeds.clear();
  }

  /** What was typed before the rules came stays, and is checked by them when it is sent. */
  private onRulesLoaded(): void {
    const order = this.orderEntity;
    if (!this.isSymbolAvailable() || isInStep(order) || order.isAmendOrder) return;
    if (order.isDirty || order.isPriceDirty || this.orderQtyValChanged) this.choosePortfolio();
    else this.initializeOrderchanges();
  }

  private subscribeForOrderCommiunication(): void {
    const listening = this.notificationService.listen(
      NotificationTypes.OrderTicketCommunication,
      message => {
        const isOwn = message?.invokedOutletId === this.outletId;
        if (message?.type === OrderTicketCommunicationType.OrderSubmit && isOwn) this.onClickReset(message.exgSym);
      },
      true,
    );
    this.subscriptions.add(listening);
  }

  private listenToHeader(): void {
    const listening = this.notificationService.listen(
      NotificationTypes.OnHeaderOTActionChange,
      payload => {
        if (payload && this.isListedInHeader && !isInStep(this.orderEntity)) this.onOrderSideChange(payload.side);
      },
      true,
    );
    this.subscriptions.add(listening);
  }
}

function readSide(side: string | undefined): OrderSides | undefined {
  return [OrderSides.Buy, OrderSides.Sell].find(known => known === side);
}
