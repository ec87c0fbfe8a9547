import {
  Directive,
  ElementRef,
  computed,
  effect,
  inject,
  inputBinding,
  outputBinding,
  signal,
  untracked,
} from '@angular/core';
import { Observable, Subscription, filter, merge, take } from 'rxjs';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { SymbolChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { SessionEndService } from '@app/core/events/session-end.service';
import { setFields } from '@app/core/live/set-fields';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { PriceStreamingResponseHandler } from '@app/stores/market-data/response-handler/price-streaming-response-handler';
import { freeQuantity } from '@app/stores/trading/holdings/sellable-quantity';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { EntryHabits } from '@app/stores/trading/tickets/entry-habits.service';
import { ProposedBracket } from '@app/stores/trading/tickets/order-conditions';
import { sideText } from '@app/stores/trading/submission/describe-order';
import { OrderCharges } from '@app/stores/trading/tickets/order-charges';
import { OrderEntry } from '@app/stores/trading/tickets/order-entry';
import { OrderFigures } from '@app/stores/trading/tickets/order-figures';
import { OfferLimits, OrderOffer } from '@app/stores/trading/tickets/order-offer';
import { OrderSteps } from '@app/stores/trading/tickets/order-steps';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { leaveOnceSent } from '@app/widget-framework/order-tickets/leave-once-sent';
import { orderInAddress, readSide } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { StepWindow } from '@app/widget-framework/order-tickets/step-window';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolOf } from '@app/widget-framework/widget/symbol-of';
import { hasAreas } from '@app/widget-framework/widget/widget-links';
import { OrderStepsComponent } from '../steps/order-steps.component';
import { followMarket } from './follow-market';
import {
  GivenOrder,
  beginNewOrder,
  handleOrderOperationModes,
  proposedBracket,
  symbolOfOrder,
} from './handle-order-operation-modes';
import { KeptDraft, KeptDrafts } from './kept-drafts.service';

export interface TicketData {
  /** Exchange and symbol joined by "~". */
  readonly symbol?: string;
  readonly orderSide?: OrderSides;
  /** An order to amend, or a new one that another screen has prepared. */
  readonly order?: GivenOrder;
  readonly isChildView?: boolean;
}

interface SymbolWish {
  readonly symbol: SymbolPair;
  readonly event?: SymbolChange | undefined;
}

/** A ticket whose order follows the symbol of its place. Each ticket on the page has an order of its own. */
@Directive()
export abstract class LiteOrderTicketBase extends OrderTicketBase {
  declare readonly popupData: TicketData | undefined;

  /** What the ticket was opened with: from the data of the dialog, or handed to the page on phones. */
  order: GivenOrder | undefined;
  private isGivenBegun = false;
  /** The symbol that the ticket shows; none yet, or the last one can't be ordered here. */
  private readonly shownSymbol = signal<SymbolPair | undefined>(undefined);
  /** The last symbol can't be ordered here. */
  readonly isRefused = signal(false);
  readonly stockObj = followSymbol({ symbol: this.shownSymbol });
  /** Its reference data is there, so that an order can be filled in. */
  readonly isSymbolAvailable = signal(false);
  /** Nothing can be changed now. */
  readonly isLocked = computed(() => !this.isSymbolAvailable() || this.orderEntity.isOrderSubmitted);

  /** False as soon as it is known that the customer can't order the symbol. */
  readonly isTradable = computed(() => {
    const stock = this.stockObj()?.live();
    const isKnown = !!this.tradeUserDataStore.userEntity.portfolioList.length && this.isSymbolAvailable();
    return (
      !stock || !isKnown || this.tradeHelperService.isTradeEnabledStock(stock, this.orderEntity.securityAccountNumber)
    );
  });

  readonly charges = new OrderCharges(this.draft);
  readonly offer = new OrderOffer(this.draft, this.limits);
  readonly entry = new OrderEntry(this.draft, this.charges, this.offer);
  readonly steps = new OrderSteps(this.draft, this.entry, this.charges);
  readonly figures = new OrderFigures(this.draft);
  readonly onClickSubmit = leadToLastStep({
    order: () => this.orderEntity,
    entry: this.steps,
    goOn: () => {
      this.isNextOrder = false;
      this.steps.begin();
    },
  });

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly habits = inject(EntryHabits);
  private readonly keptDrafts = inject(KeptDrafts);
  private readonly preferredHours = livePreference(Preferences.OrderTicketOutsideRTHOption);
  private readonly priceAnswers = inject(PriceStreamingResponseHandler);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  private readonly subscriptions = new Subscription();
  /** Where the ticket stands, when its page may be left and come back to. */
  private place: string | undefined;
  /** Goes on in place of a new order, once its symbol is known. */
  protected keptDraft: KeptDraft | undefined;
  /** Of the order that was given; it is added once the symbol is known. */
  private bracket: ProposedBracket | undefined;
  /** What is awaited of the present symbol. */
  private awaited = new Subscription();
  /** The last order that was confirmed here has left. */
  private isNextOrder = false;
  /** Chosen while the customer was confirming: the ticket turns to it afterwards. */
  private readonly awaitedSymbol = signal<SymbolWish | undefined>(undefined);

  constructor() {
    super();
    // The page goes away only after that, and the next customer must not find the draft.
    this.subscriptions.add(inject(SessionEndService).ended.subscribe(() => (this.place = undefined)));
    effect(() => {
      const wish = this.awaitedSymbol();
      if (wish && !this.orderEntity.isOrderSubmitted) untracked(() => this.takeSymbol(wish));
    });
    effect(() => {
      this.preferredHours(); // which a short ticket shows only once the order is to be confirmed
      const { exchangeConfigMap, userEntity } = this.tradeUserDataStore;
      if (exchangeConfigMap.size && userEntity.portfolioList.length) untracked(() => this.beginAgain());
    });
    followMarket(this.entry, this.isLocked, () => {
      const { bestAskPrice, bestAskQty, bestBidPrice, lastTradePrice } = this.stockObj()?.live() ?? {};
      const free = freeQuantity(this.draft.holding?.live(), this.orderEntity.dayOrder);
      return [bestAskPrice, bestAskQty, bestBidPrice, lastTradePrice, free];
    });
    leaveOnceSent(this, {
      isBeside: () => this.isOneStopTrading,
      begin: symbol => {
        this.beginNext(symbol);
      },
    });
    new StepWindow(() => this.isOneStopTrading && this.orderEntity.isConfirmationMode, {
      component: OrderStepsComponent,
      bindings: [
        inputBinding('order', () => this.orderEntity),
        inputBinding('steps', () => this.steps),
        inputBinding('outletId', () => this.outletId),
        inputBinding('isBeside', () => true),
        inputBinding('isClassic', () => this.isClassic),
        outputBinding<SubmittedStep>('submitted', step => {
          this.onStepSubmitted(step);
        }),
      ],
      isSending: () => this.orderEntity.step === 'sending',
      leave: () => {
        this.steps.back();
      },
      closed: () => {
        if (this.isNextOrder) this.leadToFirstNumber();
      },
    });
  }

  get symbolName(): string {
    return symbolName(this.stockObj()?.live());
  }

  get companyName(): string {
    const { shortDesc, longDesc } = this.stockObj()?.live() ?? {};
    return [shortDesc, longDesc].find(isKnownText) ?? '';
  }

  /** Such as "Sell 1010". */
  get orderName(): string {
    return `${sideText(this.orderEntity, this.texts)} ${this.symbolName}`;
  }

  get isClassic(): boolean {
    return this.view === WidgetTypes.OrderTicket;
  }

  /** On a page of its own: there the head of a phone has the list of sides. */
  get isSideInHeader(): boolean {
    return this.isMobileDevice && !!this.isSingleWidget;
  }

  /** The short tickets offer only a part of what the exchange takes. */
  protected get limits(): OfferLimits | undefined {
    return undefined;
  }

  /** As which view the ticket is known; in dialogs it has no other name. */
  protected abstract readonly view: WidgetTypes;

  /** The full tickets of both frames take the same symbols. */
  protected isAllowedSymbol(stock: StockEntity): boolean {
    return this.widgetLibraryService.isAssetClassCompatibleforWidget(WidgetTypes.AdvOrderTicket, stock);
  }

  /** What the ticket turns to when the page shows a symbol that it may not take. */
  protected get substitute(): SymbolPair | undefined {
    return undefined;
  }

  protected override initOrder(): void {
    this.widgetId ??= this.view;
    this.order ??= this.popupData?.order;
    this.exgStock ??= this.givenSymbol;
    super.initOrder();
    if (!this.invokeAsPopup) {
      this.place = this.keptDrafts.placeOf(this.uniqueId);
      if (hasAreas(this) && !this.isLinked) this.exgStock ??= this.keptDrafts.symbolAt(this.place);
    }
    this.followHeader();
  }

  protected override onDestroy(): void {
    this.subscriptions.unsubscribe();
    this.awaited.unsubscribe();
    if (this.place) this.keptDrafts.keep(this.place, this.draft);
    super.onDestroy();
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, symbol: SymbolPair, event?: SymbolChange): void {
    const { exchangeCode, isOrderSubmitted } = this.orderEntity;
    if (event?.rightClick && exchangeCode && !this.invokeAsPopup && !this.isLinked) return;
    if (isOrderSubmitted) this.awaitedSymbol.set({ symbol, event });
    else this.takeSymbol({ symbol, event });
  }

  /** The order that was given, or a new one in the same symbol, on the same side and for the same portfolio. */
  onClickReset(): void {
    const { side = OrderSides.Buy, securityAccountNumber } = this.orderEntity;
    if (this.order) this.beginGivenOrder(this.order);
    else this.beginOrder(this.orderedSymbol, side, securityAccountNumber);
  }

  /** Once an order has left, from here or from a window of this ticket: the next one is like it. */
  protected beginNext(symbol = this.orderedSymbol): void {
    const { side = OrderSides.Buy, securityAccountNumber } = this.draft.last ?? {};
    this.order = undefined; // the one that was given has done its work
    this.beginOrder(symbol, side, securityAccountNumber);
    this.isNextOrder = true;
  }

  /** By rules or settings that have come since. What was typed stays, and is checked by them when it is sent. */
  beginAgain(): void {
    const { isOrderSubmitted, isAmendOrder, isDirty, isPriceDirty, isQuantityTyped } = this.orderEntity;
    if (!this.isSymbolAvailable() || isOrderSubmitted || isAmendOrder) return;
    if (isDirty || isPriceDirty || isQuantityTyped) this.entry.choosePortfolio();
    else this.fillIn();
  }

  /** An order that was not accepted stays in the ticket, whatever was chosen meanwhile. */
  onStepSubmitted(step: SubmittedStep): void {
    if (!step.isAccepted) this.awaitedSymbol.set(undefined);
    if (step.isUnanswered) this.entry.keepShown(step.isUnanswered);
  }

  /** Who has sent an order from its price would type the next quantity there. */
  private leadToFirstNumber(): void {
    const numbers = [...this.element.querySelectorAll<HTMLElement>('input[inputmode=decimal]:enabled')];
    if (numbers.some(field => field === field.ownerDocument.activeElement)) numbers[0]?.focus();
  }

  /** Without a colour the ticket stands for itself. */
  private get isLinked(): boolean {
    const { widgetId = '', outletId = '' } = this;
    return !this.enableFaceLift || !!this.widgetLibraryService.getWidgetLinkedClourID(widgetId, outletId);
  }

  /** What the opener of the dialog or of the view has asked for. */
  private get givenSymbol(): SymbolPair | undefined {
    const [exchangeCode, symbolCode] = symbolOf(this.popupData) ?? symbolOfOrder(this.order);
    return exchangeCode && symbolCode ? [exchangeCode, symbolCode] : undefined;
  }

  private get orderedSymbol(): SymbolPair {
    return [this.orderEntity.exchangeCode, this.orderEntity.symbolCode];
  }

  private get givenSide(): OrderSides | undefined {
    return readSide(this.popupData?.orderSide ?? this.order?.side) ?? this.addressed.side;
  }

  /** A phone that has loaded its page anew knows only its address. */
  private get addressed() {
    return orderInAddress(this.queryParams);
  }

  private takeSymbol({ symbol, event }: SymbolWish): void {
    this.awaitedSymbol.set(undefined);
    const order = this.orderEntity;
    const side = readSide(event?.orderSide);
    const isSame = isSameSymbol(symbol, this.orderedSymbol);
    if (this.order && !this.isGivenBegun) {
      this.isGivenBegun = true;
      if (this.beginGivenOrder(this.order)) return;
    }
    // Without an event the symbol was found in the ticket's own search, which an amendment doesn't have.
    if (this.order && (event || isSame || order.isAmendOrder)) return;
    // Who looks for another symbol in the ticket itself has chosen its side already.
    const ownSide = order.symbolCode ? this.offer.sideFor(symbol, event ? this.givenSide : order.side) : this.givenSide;
    this.order = undefined;
    if (isSame && (!side || side === order.side)) return;
    if (order.isWayChosen) this.habits.note(this.draft);
    const kept = this.place && !side ? this.keptDrafts.take(this.place, symbol, this.givenSide) : undefined;
    this.keptDraft = kept;
    const { side: keptSide, securityAccountNumber: account = this.addressed.securityAccountNumber } =
      kept?.fields ?? {};
    this.beginOrder(symbol, side ?? keptSide ?? ownSide ?? OrderSides.Buy, account);
  }

  private beginOrder(symbol: SymbolPair, side: OrderSides, securityAccountNumber?: string): void {
    this.awaitSymbol(beginNewOrder(this, symbol, side, securityAccountNumber));
  }

  /** The order stands as it was given, whatever else is chosen on the page. False: it has no symbol yet. */
  private beginGivenOrder(given: GivenOrder): boolean {
    const symbol = handleOrderOperationModes(this, given);
    this.bracket = proposedBracket(given);
    if (symbol) this.awaitSymbol(symbol);
    return !!symbol;
  }

  /** The order is filled in once the reference data is there, and again with the first prices. */
  private awaitSymbol(symbol: SymbolPair): void {
    const { stock } = this.draft;
    this.isSymbolAvailable.set(false);
    this.isRefused.set(false);
    this.shownSymbol.set(symbol);
    this.awaited.unsubscribe();
    this.awaited = new Subscription();
    this.awaited.add(
      this.referenceDataService.whenLoaded(symbol, () => {
        this.takeReferenceData(stock);
      }),
    );
  }

  private takeReferenceData(stock: StockEntity): void {
    if (!this.orderEntity.isAmendOrder && !this.isAllowedSymbol(stock)) {
      this.refuse(stock);
      return;
    }
    this.isSymbolAvailable.set(true);
    this.fillIn();
    if (this.keptDraft) this.goOnWith(this.keptDraft);
    this.keptDraft = undefined;
    this.awaited.add(this.firstPrices(stock).subscribe(() => this.entry.fillUntouched()));
  }

  private refuse({ exchangeCode, symbolCode }: StockEntity): void {
    const other = this.invokeAsPopup ? undefined : this.substitute;
    if (other && !isSameSymbol(other, [exchangeCode, symbolCode])) {
      this.beginOrder(other, this.orderEntity.side ?? OrderSides.Buy);
      return;
    }
    this.orderEntity.clearEntity();
    this.isRefused.set(true);
    this.shownSymbol.set(undefined);
  }

  /** The store may hold those of an earlier hour, so that also a later full set of them counts. */
  private firstPrices(stock: StockEntity): Observable<unknown> {
    const { exchangeCode, symbolCode } = stock;
    const renewed = this.priceAnswers.getSymolSnapshotStream().pipe(
      filter(quote => quote['exchangeCode'] === exchangeCode && quote['symbolCode'] === symbolCode),
      filter(quote => !!quote['isSnapshotFrame']),
      take(1),
    );
    return merge(stock.getSnapshotFrameObserver(), renewed);
  }

  private fillIn(): void {
    this.entry.begin();
    this.addBracket();
    const [orderEntity, orderSidesList] = [this.orderEntity, this.offer.orderSidesList()];
    this.notificationService.notify(NotificationTypes.OTActionList, { orderEntity, orderSidesList });
  }

  /** Once: what the customer makes of it stays. */
  private addBracket(): void {
    const { bracket } = this;
    this.bracket = undefined;
    if (!bracket) return;
    const isTaken = this.entry.conditions.proposeBracket(bracket);
    if (isTaken) this.entry.settle();
    else this.showSnackBar(this.texts.ORDER_WITHOUT_BRACKET, 'snack-info');
  }

  /** What the customer has not touched is proposed anew. */
  protected goOnWith({ fields, unanswered }: KeptDraft): void {
    const { isOutsideRTH, orderPrice, orderQuantity, ...others } = fields;
    const { areHoursChosen, isPriceDirty, isQuantityTyped } = others;
    setFields(
      this.orderEntity,
      others,
      areHoursChosen || unanswered ? { isOutsideRTH } : {},
      isPriceDirty ? { orderPrice } : {},
      isQuantityTyped ? { orderQuantity } : {},
    );
    this.draft.unanswered = unanswered;
    this.entry.conditions.begin();
    this.entry.settle();
  }

  /** On phones the head of the page has the sides. It speaks for the ticket that has told it its sides last. */
  private followHeader(): void {
    let listed: OrderTicketEntity | undefined;
    // The head must not go on with its order on the next page.
    this.subscriptions.add(() => {
      if (listed === this.orderEntity) this.notificationService.notify(NotificationTypes.OTActionList);
    });
    this.subscriptions.add(
      this.notificationService.listen(NotificationTypes.OTActionList, list => (listed = list?.orderEntity)),
    );
    const listening = this.notificationService.listen(
      NotificationTypes.OnHeaderOTActionChange,
      choice => {
        const isOwn = listed === this.orderEntity && !this.orderEntity.isOrderSubmitted;
        if (choice && isOwn) this.entry.onOrderSideChange(choice.side);
      },
      true,
    );
    this.subscriptions.add(listening);
  }
}
