/*
 * Lists orders in two ways: while orderListMode is true, the store's orders are filtered in place,
 * otherwise OrderSearch is asked for them. The selection signal is the state they share. The
 * filter, the options of the area, a linked symbol and the first portfolio all change it through
 * searchOrders, which starts a search only outside today's mode. Rows and columns are computed
 * from the store and the selection. While a linked symbol rules the list, beforeLink remembers the
 * earlier choice, so that losing the link can bring it back.
 */
import { Component, computed, inject, input, linkedSignal, signal, untracked, viewChild } from '@angular/core';
import { OrderCategory, OrderTypes } from '@protocol/codes/orders';
import { SymbolPair, symbolPair } from '@protocol/price/symbol-key';
import { FeatureConfig } from '@app/config/feature-config';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DialogRenderService, OpenWindow } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { sameItems } from '@app/core/live/same-items';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderListReload } from '@app/stores/trading/submission/order-list-reload.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { MaximisedWidget } from '@app/widget-framework/widget/maximised-widget-dialog.component';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { AreaBar } from '@app/widget-framework/workspace/area-bar';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { OrderRowActions } from '../actions/order-row-actions';
import { KeptTerms } from '../filter/kept-terms';
import { OrderSearch, OrderSearchTerms } from '../filter/order-search';
import { OrdersFilterComponent } from '../filter/orders-filter.component';
import { firstPortfolio } from '../filter/offered-portfolios';
import { firstTerms } from '../filter/search-terms';
import { FoundOrdersComponent } from './found-orders.component';
import { isNarrowPhone } from './narrow-columns';
import { orderCaption } from './order-caption';
import { OrderRow, areForContracts, isSameRoom, longestName, orderColumns, roomFor } from './order-columns';
import { formerOrderId, orderId } from './order-identity';
import { orderOptions } from './order-options';
import { OrderSelection, applyLocalFilterChain, getSelectedOrderTypeFromTcl } from './order-selection';

const OPEN_FILTER = 'openOrderFilter';
const DASHBOARD_ORDERS = 5;
/** A phone's list of so many columns doesn't move sideways. */
const FIXED_COLUMNS = 4;

/** The orders of today, as they are queued, filled, amended and cancelled; in areas also former ones. */
@Component({
  selector: 'app-order-list',
  imports: [FoundOrdersComponent, GridComponent, IconButtonComponent, OrdersFilterComponent, WIDGET_FRAME],
  templateUrl: './order-list.component.html',
  styleUrl: './order-list.component.scss',
})
export class OrderListComponent extends WidgetModeComponent {
  static readonly areaBar: AreaBar = {
    options: orderOptions,
    functions: [{ name: OPEN_FILTER, icon: 'uni-filter', label: 'FILTER' }],
  };

  /** Shows only the newest few. */
  readonly isDashboard = input(false);
  /** The page around leads to former orders, and has room for the filter. */
  readonly isInPage = input(false);

  private readonly commonHelperService = inject(CommonHelperService);
  private readonly clock = inject(PageClock);
  private readonly dialogRenderService = inject(DialogRenderService);
  protected readonly orderListDataStore = inject(OrderListDataStore);
  private readonly orderListReload = inject(OrderListReload);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly grid = viewChild(GridComponent);

  /**
   * The helper gives its categories as one text with commas. As numbers they can be compared with
   * an order's orderCategory: "3,7" would become the set of 3 and 7.
   */
  private readonly equityCategories = new Set(
    inject(TradeHelperService).getEquityCategoryList().split(',').map(Number),
  );
  private readonly options = orderOptions();
  /**
   * The callback uses selection, orderListMode and orderSearch, which are initialised further
   * down, so it can only work after construction has passed them.
   */
  private readonly firstPortfolio = firstPortfolio(selectedPortfolio => {
    this.searchOrders({ selectedPortfolio });
  });
  private readonly keptTerms = new KeptTerms<OrderSearchTerms>('orderListParams');
  /**
   * Kept terms win; the first terms serve only when there are none. firstTerms() reads clock and
   * firstPortfolio, so both must stay declared above this field.
   */
  protected readonly selection = signal(this.keptTerms.take() ?? this.firstTerms());
  /** What the customer had chosen when the symbol of a colour took its place. */
  private beforeLink: OrderSelection | undefined;
  /** Of today; otherwise those that were searched for. */
  protected readonly orderListMode = signal(true);
  protected readonly modes = [
    { isToday: true, label: 'TODAY' },
    { isToday: false, label: 'SEARCH' },
  ] as const;
  protected readonly orderSearch = new OrderSearch();

  readonly orderList = computed(
    () => {
      // The filter comes before the cut: if six of eight orders match, a dashboard shows the first
      // five of those six, not the matches among the first five. When sameItems finds the new list
      // equal, the former array stays and nothing that depends on it is computed again.
      const orders = applyLocalFilterChain(this.orderListDataStore.orderList, this.selection(), this.equityCategories);
      return this.isDashboard() ? orders.slice(0, DASHBOARD_ORDERS) : orders;
    },
    { equal: sameItems },
  );
  /** Whoever has just sent an order of another kind must not read that there is none. */
  protected readonly emptyText = computed(() =>
    this.orderListDataStore.orderList.length ? this.texts.NO_ORDERS_CHOSEN : this.texts.NO_ORDERS,
  );
  /**
   * Depends on the list alone. What is read inside untracked registers no dependency, so an update
   * within an order doesn't run the filter again.
   */
  private readonly trailingOrders = computed(() => {
    const orders = this.orderList();
    // An order keeps its type and quantity: an amended one is another order.
    return untracked(() => orders.filter(({ orderType }) => orderType === OrderTypes.TrailingStop));
  });
  /** Their columns stay when the last of them has gone: the others would jump. */
  private readonly hasTrailingOrders = linkedSignal<boolean, boolean>({
    source: () => this.trailingOrders().length > 0,
    // Once true it stays true: a source that goes from true to false still yields true. On the
    // first run there is no previous value, and the source alone decides.
    computation: (hasSome, previous) => hasSome || !!previous?.value,
  });
  private readonly hasContracts = computed(() => areForContracts(this.orderList()));
  private readonly nameLength = computed(() => longestName(this.orderList()));
  private readonly room = computed(
    () => {
      // These three are read outside untracked, so only they bring a new calculation; what roomFor
      // reads of single orders doesn't. If isSameRoom finds the result equal, the column
      // definitions aren't rebuilt.
      const [orders, hasContracts, nameLength] = [this.orderList(), this.hasContracts(), this.nameLength()];
      return untracked(() => roomFor(orders, { hasContracts, nameLength }));
    },
    { equal: isSameRoom },
  );
  /**
   * The list reaches the columns only by way of room and hasTrailingOrders. A new order that
   * changes neither leaves the definitions as they are.
   */
  readonly orderListColDefs = computed(() =>
    orderColumns({
      room: this.room(),
      isPhone: this.isMobileDevice,
      isNarrow: isNarrowPhone(this.deviceInformationService),
      isFullScreen: this.isMaximised,
      hasTrailingOrders: this.hasTrailingOrders(),
      hasStampDuty: !this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.StampDutyFee),
    }),
  );

  /**
   * What the callback hands to keep() is what take() asks for when a later instance sets up its
   * selection.
   */
  protected readonly rowActions = new OrderRowActions(() => {
    this.keptTerms.keep(this.selection());
  });
  protected readonly gridOptions: OwnerOptions<OrderRow> = {
    context: { componentParent: this.rowActions },
  };
  protected readonly orderId = orderId;
  protected readonly formerOrderId = formerOrderId;
  protected readonly caption = computed(() =>
    orderCaption(this.selection(), this.options(), this.texts, this.orderListMode()),
  );

  /**
   * Two trailing orders in one instrument hand over its pair twice; without such orders the list
   * of pairs is empty.
   */
  constructor() {
    super();
    // Their estimated price follows the market.
    followSymbols(() => this.trailingOrders().map(symbolPair));
  }

  protected override onViewAppear(): void {
    this.listenForOptions(WidgetTypes.OrderList, change => this.takeOptions(change));
    this.untilHidden(
      this.notificationService.listen(NotificationTypes.LinkedColourChanged, () => this.leaveSymbol(), true),
    );
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    // Without a link the symbol of the surroundings is ignored, and a filter set by hand stays.
    if (!this.isLinked()) return;
    // Only the first linked symbol stores the choice. When the symbol goes from A to B, beforeLink
    // still holds what was chosen before A, not the filter for A.
    this.beforeLink ??= this.selection();
    const [selectedExchangeCode, selectedSymbolCode] = current;
    const waiting = this.referenceDataService.whenLoaded(current, stock => {
      const selectedOrderType = getSelectedOrderTypeFromTcl(stock);
      this.searchOrders({ selectedExchangeCode, selectedSymbolCode, selectedOrderType });
    });
    // The order type is read from the loaded stock, so the search has to wait for it. The handle
    // is passed on because a late answer for the former symbol would overwrite the exchange, code
    // and type of the newer one.
    this.untilNextSymbol(waiting);
  }

  /** Narrows the list, or searches anew; what isn't named stays chosen. */
  searchOrders(terms: Partial<OrderSearchTerms>): void {
    // The selection must be updated first, as the search reads it. An empty object changes no term
    // but still searches again outside today's mode. A key that is present with undefined would
    // overwrite the chosen value, which is why chosenOptions leaves such keys out.
    this.selection.update(current => ({ ...current, ...terms }));
    if (!this.orderListMode()) void this.orderSearch.search(this.selection());
  }

  /** For what the bar of the area doesn't offer. */
  async openOrderFilter(): Promise<void> {
    // The window's code is loaded only when it is first needed. It gets the terms as they are at
    // opening; its answer is merged into whatever is selected by then, and closing it without
    // terms changes nothing.
    const { OrdersFilterWindowComponent } = await import('../filter/orders-filter-window.component');
    const data = { mainTitle: 'FILTER', orderListMode: this.orderListMode(), searchParams: this.selection() };
    const { result } = this.dialogRenderService.open<OrderSearchTerms>(OrdersFilterWindowComponent, data, 'panel');
    const terms = await result;
    if (terms) this.searchOrders(terms);
  }

  maximizeOrders(): void {
    if (!this.isMaximised) this.maximiseWidget();
  }

  override maximiseWidget(options?: Partial<MaximisedWidget>): OpenWindow {
    // The caller's options are spread last, so they can override isGridContainer.
    return super.maximiseWidget({ isGridContainer: true, ...options });
  }

  /** A finger that moves the columns must not turn the page of a phone. */
  override swiperOff(event: Event): void {
    // Until the grid has its API the count is 0, and only a list of options stops the swiping. On
    // a phone four columns leave it alone, five stop it.
    const columns = this.grid()?.api?.getAllDisplayedColumns().length ?? 0;
    const isOptionList = this.selection().selectedOrderType === OrderCategory.OPTION_ORDER;
    if (this.isMobileDevice && (isOptionList || columns > FIXED_COLUMNS)) super.swiperOff(event);
  }

  protected showOrders(ofToday: boolean): void {
    // The mode has to be set before searchOrders reads it: switching to former orders then
    // searches with the terms already chosen, and switching back to today only filters.
    this.orderListMode.set(ofToday);
    this.searchOrders({});
  }

  protected resetFilter(): void {
    this.searchOrders(this.firstTerms());
  }

  protected loadAgain(): void {
    void this.orderListReload.show();
  }

  private firstTerms(): OrderSearchTerms {
    // The bare name is the imported function, not this method. The portfolio comes after the
    // spread and so wins over one within those terms.
    return { ...firstTerms(this.clock.today()), selectedPortfolio: this.firstPortfolio() };
  }

  private takeOptions(change: WidgetOptionChange): void {
    // One message does one thing, and maximising goes first. A function other than the filter ends
    // in the last branch, where missing options become an empty change.
    if (change.isMaximised) this.maximizeOrders();
    else if (change.invokeWidgetFunction === OPEN_FILTER) void this.openOrderFilter();
    else this.chooseOptions(chosenOptions(change.selectedOptionItem as Partial<OrderSelection> | undefined));
  }

  private chooseOptions(options: Partial<OrderSelection>): void {
    // A type picked while linked is remembered too, or leaveSymbol would bring back an older one.
    // If futures came with the symbol and the customer then picks options, options remain after
    // the link has gone.
    if (this.beforeLink) this.beforeLink = { ...this.beforeLink, ...options };
    this.searchOrders(options);
  }

  private isLinked(): boolean {
    const { widgetId, outletId } = this;
    if (!this.enableFaceLift || !widgetId || !outletId) return false;
    return this.widgetLibraryService.widgetLinkExist(widgetId, outletId);
  }

  /** Other widgets get and lose their colours too: that changes nothing here. */
  private leaveSymbol(): void {
    if (!this.beforeLink || this.isLinked()) return;
    // Only what the link had set is put back; portfolio and side stay as they are now. Clearing
    // beforeLink lets the next link remember afresh.
    const { selectedExchangeCode, selectedSymbolCode, selectedOrderType } = this.beforeLink;
    this.beforeLink = undefined;
    this.searchOrders({ selectedExchangeCode, selectedSymbolCode, selectedOrderType });
  }
}

/**
 * Takes over just these three keys and compares with undefined, so that an empty text still counts
 * as a choice. Spreading false adds nothing.
 */
function chosenOptions(options: Partial<OrderSelection> = {}): Partial<OrderSelection> {
  const { selectedPortfolio, selectedOrderSide, selectedOrderType } = options;
  return {
    ...(selectedPortfolio !== undefined && { selectedPortfolio }),
    ...(selectedOrderSide !== undefined && { selectedOrderSide }),
    ...(selectedOrderType !== undefined && { selectedOrderType }),
  };
}
