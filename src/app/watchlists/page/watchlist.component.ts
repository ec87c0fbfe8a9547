/*
 * Drives the widget that shows one watchlist, as an abstract directive for page classes to extend.
 * The choice remembered for a workspace and outlet yields `list`; filters, rows, view mode and the
 * state told to others are derived from it as signals, so the handlers write to services and leave
 * the rows alone. Tickets, alerts, popups and removals are handed on to injected services. Symbols
 * go both ways through notifications: those sent from here carry noUpdateNeeded, which
 * onSymbolChange() drops, so a row picked in one widget isn't added to the list of another.
 */
import { Directive, computed, effect, inject, untracked } from '@angular/core';
import { CellContextMenuEvent } from 'ag-grid-community';
import { OptionStrategyType, strategyId } from '@protocol/codes/options';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { GridDisplayMode } from '@app/constants/grids';
import { WatchlistKind } from '@app/constants/watchlists';
import { SymbolChange, SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { SharedWatchlists } from '@app/core/preferences/shared-watchlists.service';
import { WatchlistChoice } from '@app/core/preferences/watchlist-choice.service';
import { chainSymbolOf } from '@app/stores/market-data/options/underlying';
import { legsIn } from '@app/stores/market-data/quotes/watched-strategy';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { AlertWindows } from '@app/widget-framework/alert-windows/alert-windows.service';
import { ContextMenuItem, GridOwner, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { RowSwipe } from '@app/widget-framework/grid/rows/swipe-button';
import { ProductObstacles } from '@app/widget-framework/order-tickets/product-obstacles.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { SymbolPopups, SymbolView } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { ListWindows } from '@app/widget-framework/watchlist-menu/list-windows.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { WidgetOptionChange } from '@app/widget-framework/workspace/widget-messages';
import { RowAction, RowMenu } from '../actions/row-menu';
import { SwipeAction } from '../actions/swipe-buttons';
import { PreferredSymbol } from '../lists/preferred-symbol.service';
import { SuggestedSymbols } from '../lists/suggested-symbols.service';
import { WatchlistLibrary } from '../lists/watchlist-library.service';
import { ListLooks } from '../look/list-looks.service';
import { viewModeOf } from '../look/view-modes';
import { followList } from '../rows/follow-list';
import { MarketFilters } from '../rows/market-filters';
import { WatchlistRows } from '../rows/watchlist-rows';
import { WatchlistOperation, WatchlistState } from './watchlist-messages';

/**
 * One watchlist at a time: which one it is, its rows and their prices, and what can be done with them. Pages add their
 * templates. Everything here follows from the preferences, so whatever changes a list changes it on every screen.
 */
@Directive()
export abstract class WatchlistComponent extends BaseWidgetComponent implements GridOwner {
  protected readonly library = inject(WatchlistLibrary);
  protected readonly looks = inject(ListLooks);
  private readonly addToWatchlist = inject(AddToWatchlist);
  protected readonly listWindows = inject(ListWindows);
  private readonly alertWindows = inject(AlertWindows);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly obstacles = inject(ProductObstacles);
  private readonly orderTickets = inject(OrderTickets);
  private readonly preferredSymbol = inject(PreferredSymbol);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly rowMenu = inject(RowMenu);
  private readonly sharedWatchlists = inject(SharedWatchlists);
  private readonly suggestedSymbols = inject(SuggestedSymbols);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly watchlistChoice = inject(WatchlistChoice);

  /**
   * Read once, when the component is made: `place` goes on naming this workspace even if another
   * becomes active later.
   */
  private readonly workspaceId = this.widgetLibraryService.getActiveWorkspaceConfig?.id;

  /**
   * The bare call of revision() is there for its dependency: each new revision of the preferences
   * has the list looked up again. find() gets two ids, the choice for this outlet and the one kept
   * without a place.
   */
  protected readonly list = computed(() => {
    this.preferencesService.revision();
    return this.library.find(this.watchlistChoice.getListId(this.place), this.watchlistChoice.getListId({}));
  });
  /**
   * While there is no list, an empty look goes in, so viewModeOf() decides what holds by default.
   */
  protected readonly viewMode = computed(() => viewModeOf(this.list()?.look ?? {}));
  /**
   * Has to stand before rowData, whose initializer already reads filters.look. Both constructors
   * call inject(), which works here because field initializers run in the injection context.
   */
  protected readonly filters = new MarketFilters(this.list);
  readonly rowData = new WatchlistRows(this.list, this.filters.look).rows;

  /** What other screens are told. */
  private readonly state = computed(
    () => {
      // Taking the fields from `this` runs the getters, which read list(), and that is how this
      // computed comes to depend on it. The object is a new one at each run; comparing the JSON
      // text keeps the effect in the constructor from notifying again when the same six values
      // come out.
      const { selectedWatchList, selectedWatchlistName, isFullMarket, isDefinedWatchlist, isMaximised, outletId } =
        this;
      return { selectedWatchList, selectedWatchlistName, isFullMarket, isDefinedWatchlist, isMaximised, outletId };
    },
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  /**
   * The helpers and effects below need an injection context, so they are set up here and not in a
   * later lifecycle hook.
   */
  constructor() {
    super();
    followList({ list: this.list, rows: this.rowData, look: this.filters.look });
    // Depends on the list alone. Signals that fill() reads are kept out by untracked(), or a
    // change of theirs would set off another filling.
    effect(() => {
      this.list();
      untracked(() => this.suggestedSymbols.fill(this.selectedWatchList));
    });
    // The rows may still be empty when the widget comes into view. As rowData() is read inside as
    // a dependency, the attempt is repeated when rows arrive.
    whileInView(() => {
      this.setFirstStockInWLasDefSymbol();
    });
    effect(() => {
      this.onNotifyWidgetChanges(this.state());
    });
  }

  get allWatchlists() {
    return this.library.allWatchlists();
  }

  /**
   * An empty id stands for no list. The getters below likewise fall back to an empty name or to
   * false, so callers needn't test for a missing list.
   */
  get selectedWatchList(): string {
    return this.list()?.id ?? '';
  }

  get selectedWatchlistName(): string {
    return this.list()?.displayWLName ?? '';
  }

  get isFullMarket(): boolean {
    return this.list()?.type === WatchlistKind.FullMarket;
  }

  get isDefinedWatchlist(): boolean {
    return this.list()?.type === WatchlistKind.Defined;
  }

  /**
   * Key under which the choice of a list is kept. Reading and remembering both go through it, so
   * that a choice is found again where it was made.
   */
  private get place() {
    return { workspaceId: this.workspaceId, outletId: this.outletId };
  }

  /**
   * Sets no field: the choice is stored for this place, and `list` is derived from what is stored.
   * follow() comes through here too.
   */
  onSelectedWatchListChange(id: string): void {
    this.watchlistChoice.remember(this.place, id);
  }

  /**
   * The sector is kept in the look of the list, from where MarketFilters reads it back to narrow
   * the rows. Nothing is kept for other kinds of list, since marketRows() serves full markets
   * alone.
   */
  onSelectedExchangeSectorChange(selectedSector: string): void {
    const list = this.list();
    if (list && this.isFullMarket) this.looks.keep(list, { selectedSector });
  }

  /**
   * Besides narrowing the rows, this changes what is asked of the price feed: followList() joins
   * the list id and the sub-market with a backtick, so list X with sub-market Y is held under
   * another code than X alone.
   */
  onSelectedSubMarketChange(selectedSubMarket: string): void {
    const list = this.list();
    if (list && this.isFullMarket) this.looks.keep(list, { selectedSubMarket });
  }

  /** Adds a symbol that the customer has searched for. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    const list = this.list();
    const isBond = this.priceHelperService.isUnifiedFIExchange(exchangeCode);
    // Only custom lists take symbols, so a missing list ends here as well. A list for bonds
    // refuses whatever isn't one, while a bond may go into an ordinary custom list.
    if (list?.type !== WatchlistKind.Custom || (list.isForBonds && !isBond)) return;
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    this.addToWatchlist.addToCustomWatchlist({ id: this.selectedWatchList }, stock);
  }

  /**
   * Rows are removed by exgStock, which for a strategy row is the key of the whole strategy, so
   * its contracts go together. fill() has to come after the removal; its result decides whether
   * the customer gets the message.
   */
  removeSymbol(...rows: readonly Pick<StockEntity, 'exgStock'>[]): void {
    const id = this.selectedWatchList;
    this.sharedWatchlists.removeFromSharedWatchlist(id, ...rows.map(({ exgStock }) => exgStock));
    if (this.suggestedSymbols.fill(id)) this.say(this.texts.PRE_DEFINED_SYM_LIST);
  }

  contextMenu({ data }: CellContextMenuEvent): readonly ContextMenuItem[] {
    // Cells without a stock behind them get no menu, and touch devices get none for any row.
    if (!(data instanceof StockEntity) || this.isTouchDevice) return [];
    const isOwnList = this.list()?.type === WatchlistKind.Custom;
    // Tiles are the one view mode for which the menu is told that there is no order of rows.
    return this.rowMenu.itemsFor(data, { isOwnList, hasRowOrder: this.viewMode() !== GridDisplayMode.Tiles });
  }

  getSubmenuItems({ data }: CellContextMenuEvent<StockEntity>): readonly MenuEntry[] {
    return data ? this.addToWatchlist.getSubmenuItems(data) : [];
  }

  openRowView(view: SymbolView, row: StockEntity): void {
    this.symbolPopups.openView(view, row);
  }

  /** Opens a ticket, and has the tickets of the workspace that follow this list take up symbol and side. */
  invokeOrderTicket({ id }: Pick<ContextMenuItem, 'id'>, row: StockEntity): void {
    // Any id other than Sell counts as Buy.
    const orderSide = id === RowAction.Sell ? OrderSides.Sell : OrderSides.Buy;
    // A strategy goes to the ticket for options and ends here: neither the default symbol nor the
    // linked widgets change, as the row stands for several contracts.
    if (row.isOptionStrategy) {
      this.openStrategy(row, orderSide);
      return;
    }
    const { exchangeCode, symbolCode } = row;
    const symbol = { exchangeCode, symbolCode };
    // Set before anybody is told, so that a listener reading the user state finds the new symbol.
    // The ticket isn't awaited: the notification goes out while it may still be opening.
    this.userState.defaultSymbol = symbol;
    void this.productPurchases.trade({ ...symbol, orderSide });
    this.tellSymbol({ ...symbol, orderSide, rightClick: true });
  }

  onClickSetAlert(_item: ContextMenuItem, row: StockEntity): void {
    this.alertWindows.openNew(row);
  }

  onClickContractSpecification(_item: ContextMenuItem, row: StockEntity): void {
    this.symbolPopups.openContractSpecification(row);
  }

  onClickRemove(_item: ContextMenuItem, row: StockEntity): void {
    this.removeSymbol(row);
  }

  /**
   * The order of the tests matters. Delete comes first, because orderSide is Buy for anything but
   * Sell and means nothing in that case; strategies come next, so canOrder() is asked about single
   * symbols only. Buttons are compared as text, hence the String() around each action.
   */
  onSwipeRow({ clickedButton, rowNode }: Pick<RowSwipe<StockEntity>, 'clickedButton' | 'rowNode'>): void {
    const row = rowNode?.data;
    if (!row) return;
    const orderSide = clickedButton === String(SwipeAction.Sell) ? OrderSides.Sell : OrderSides.Buy;
    if (clickedButton === String(SwipeAction.Delete)) this.removeSymbol(row);
    else if (row.isOptionStrategy) this.openStrategy(row, orderSide);
    else if (!this.obstacles.canOrder(row)) {
      this.showSnackBar(this.texts.NOT_TRADABLE_STOCK, 'snack-fail');
    } else {
      const { exchangeCode, symbolCode } = row;
      void this.productPurchases.trade({ exchangeCode, symbolCode, orderSide });
    }
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  /**
   * Done at each appearance and not once in onInit(), because the listening for operations ends
   * when the widget is hidden.
   */
  protected override onViewAppear(): void {
    this.listenForWatchlistOperations();
    this.listenForOptions(WidgetTypes.WatchList, change => this.takeOption(change));
  }

  /** A symbol that was searched for comes this way too; what others show is nothing to add. */
  protected override onSymbolChange(_previous: SymbolPair | undefined, symbol: SymbolPair, event?: SymbolChange): void {
    // tellSymbol() sets noUpdateNeeded, so a mere choice of a row stops here. Without an event
    // there is nothing to show that the symbol was searched for.
    if (!event || event.noUpdateNeeded || event.profileNavigation) return;
    // With enableFaceLift the event has to name both this list and this outlet, or two watchlists
    // on one screen would each add the symbol. Without it, whatever has passed the line above is
    // taken.
    const isMeant = event.selectedWatchlist === this.selectedWatchList && event.outletId === this.outletId;
    if (isMeant || !this.enableFaceLift) this.onSymbolSearchSuccess({ exchangeCode: symbol[0], symbolCode: symbol[1] });
  }

  /** Makes a row the symbol of the application: whatever is linked with this list follows. */
  protected choose(row: StockEntity): void {
    // The symbolCode of a strategy row is the text of its legs, which is no symbol to follow;
    // chainSymbolOf() gives the pair to use instead.
    const [exchangeCode, symbolCode] = row.isOptionStrategy ? chainSymbolOf(row) : [row.exchangeCode, row.symbolCode];
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    this.preferredSymbol.settle();
    this.tellSymbol();
  }

  private openStrategy(
    { keysList, optionStrategyType, underlingStock: underlying }: StockEntity,
    orderSide: OrderSides,
  ): void {
    // The ticket is opened on the first leg, while strategyId() gets the codes of all legs in
    // their order. For the key in the spec of StrategyRows these are the codes ending in 95 and
    // 105. Without a readable first leg nothing opens.
    const legs = legsIn(keysList);
    const [exchangeCode, symbolCode] = legs[0] ?? [];
    if (!exchangeCode || !symbolCode) return;
    const selectedStrategy = Number(optionStrategyType) as OptionStrategyType;
    const codes = legs.map(([, code]) => code);
    const order = { selectedStrategy, strategyId: strategyId(selectedStrategy, underlying, codes) };
    void this.orderTickets.openOptionTicket({ exchangeCode, symbolCode }, { ...order, orderSide });
  }

  /** So that the screen of a new customer isn't empty. */
  private setFirstStockInWLasDefSymbol(): void {
    // rowData() is read outside untracked() on purpose, so that whileInView() runs this again when
    // the rows change. A default symbol that is already set is left as it is.
    const [first] = this.rowData();
    if (!first || this.userState.defaultSymbol) return;
    // What choose() reads or writes must not become a dependency of the caller, or choosing could
    // set off the next run.
    untracked(() => {
      this.choose(first);
    });
  }

  /**
   * The event is spread first, so the fields below win: a caller can add a side or rightClick, but
   * can't take away noUpdateNeeded or pose as another widget.
   */
  private tellSymbol(event: SymbolChange = {}): void {
    const { widgetId, outletId } = this;
    this.notificationService.notify(NotificationTypes.SymbolChange, {
      ...event,
      noUpdateNeeded: true,
      widgetId,
      outletId,
    });
  }

  /**
   * The user state is written before the notification, so listeners that look there find values
   * matching the message. widgetId is the type of the widget, not this instance; the outletId
   * within widgetData tells two watchlists apart.
   */
  private onNotifyWidgetChanges(widgetData: WatchlistState['widgetData']): void {
    untracked(() => {
      this.userState.isFullMarketWL = widgetData.isFullMarket;
      this.userState.isDefinedWatchlist = widgetData.isDefinedWatchlist;
      this.notificationService.notify(NotificationTypes.WidgetDataChange, {
        widgetId: WidgetTypes.WatchList,
        widgetData,
      });
    });
  }

  private takeOption({ invokeWidgetFunction }: WidgetOptionChange): void {
    if (invokeWidgetFunction === 'WatchlistSettings') this.listWindows.openPreferences(this.outletId);
  }

  /** On phones the list is made on a page of its own, before this one is back. */
  private listenForWatchlistOperations(): void {
    // The answer on phones is of the very type listened to, but carries no operation. Should it
    // arrive here, the first line drops it, which keeps this from going round in circles.
    const take = (operation: WatchlistOperation | null) => {
      if (!operation) return;
      this.follow(operation);
      if (this.isMobileDevice) this.notificationService.notify(NotificationTypes.CreateEditWatchlist); // or it is followed again next time
    };
    this.untilHidden(
      this.notificationService.listen(NotificationTypes.CreateEditWatchlist, take, !this.isMobileDevice),
    );
  }

  /**
   * It is the presence of isCreateMode that counts, not its value. The outlet has to match as
   * well, so that other watchlists on the screen keep their list.
   */
  private follow(operation: WatchlistOperation): void {
    if ('isCreateMode' in operation && operation.invokedOutletId === this.outletId) {
      this.onSelectedWatchListChange(operation.watchlist.id);
    }
  }

  private say(content: string): void {
    const { MESSAGE, BTN_OK } = this.texts;
    this.dialog.open('dialogBox', { title: MESSAGE, content, btnLabel1: BTN_OK });
  }
}
