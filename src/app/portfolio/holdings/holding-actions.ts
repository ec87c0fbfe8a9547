/*
 * Decides what a customer can do with a holding and carries it out. itemsFor builds the menu from
 * the kind of instrument, the strategy, the rights and the screens that can be opened; the list
 * then passes the chosen id to run, which hands it to the service concerned. Items are shared
 * constants where nothing in them depends on the holding. A phone gets fewer views, and its views
 * all lead to the page of the symbol. Details are opened separately, by the key of the row instead
 * of the holding itself.
 */
import { Injectable, inject } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OptionStrategyType, strategyTerms } from '@protocol/codes/options';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { isBond, isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { isInBuiltPortfolio } from '@app/stores/trading/holdings/holding-kind';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { isLeveraged } from '@app/stores/trading/portfolio/value-holding';
import { BondAccounts } from '@app/stores/trading/rules/bond-accounts.service';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ContextMenuItem, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { RecurringPaymentActions } from '@app/widget-framework/order-tickets/recurring-payment-actions.service';
import { SymbolPopups, SymbolView } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';

/** What opens for the symbol that is held, by the id of its item. */
const views = {
  DetailQuote: WidgetTypes.DetailQuote,
  MarketDepth: 'marketDepth',
  TimeAndSales: WidgetTypes.TimeAndSales,
  StockProfile: WidgetTypes.StockProfile,
  StoreProfile: WidgetTypes.StoreProfile,
  BondProfile: WidgetTypes.FixedIncomeStoreProfile,
  Chart: WidgetTypes.Chart,
} as const satisfies Readonly<Record<string, SymbolView>>;
/**
 * Taken from the keys above, so that a view added there becomes an item without a further list.
 */
type ViewItem = keyof typeof views;

/** Windows of their own are for larger screens: a phone's page of the symbol has all of them. */
const PHONE_VIEWS: readonly ViewItem[] = ['DetailQuote'];

const OPTIONS: number = AssetClassTypes.Options;

type RecurringItem = 'RecurringPayment' | 'RecurringSubscriptionList';
/**
 * Buy and Sell serve shares, bonds and funds; the two for options only close a position.
 */
type OrderItem = 'Buy' | 'Sell' | 'BracketOrder' | 'OptionSell' | 'OptionBuyToClose';
type ExerciseItem = 'ExerciseOption' | 'ShowOptionExerciseRequest';
type HoldingItem =
  | ViewItem
  | OrderItem
  | ExerciseItem
  | RecurringItem
  | 'ContractSpecification'
  | 'BaseSymbolStockProfile'
  | 'AddToWatchlist';

/**
 * The little that openView needs: a holding fits, and so does an underlying share that isn't held.
 */
type HeldSymbol = Pick<HoldingEntity, 'exchange' | 'symbol' | 'stockObject'>;

/** How the list from which the details of a holding open shows it. */
export interface DetailsOptions {
  /** The portfolio in which the details look for the holding, or "ALL"; without it the holding's own. */
  readonly portfolio?: string | undefined;
  /** Those of amounts; without them the currency's own. */
  readonly decimalPlaces?: number | undefined;
}

/** Where the details of a holding find it, and how they show it. */
export interface HoldingPlace extends Pick<DetailsOptions, 'decimalPlaces'> {
  /** Or "ALL". */
  readonly portfolio: string;
  readonly key: string;
  /** In which they show amounts. */
  readonly currency: string;
}

/** Run by the list's `onSelectMenuItem`. */
export interface HoldingMenuItem extends ContextMenuItem {
  /**
   * What run switches on, so two items with one id do the same whatever their texts say.
   */
  readonly id: HoldingItem;
  readonly lanKey: string;
}

/**
 * callBackFn is the name of a method and not a function: the list that shows the item has to have
 * a method of that name.
 */
const item = (id: HoldingItem, lanKey: string, iconClass: string, cssClass?: string): HoldingMenuItem => ({
  id,
  lanKey,
  iconClass,
  cssClass,
  callBackFn: 'onSelectMenuItem',
});
/**
 * The ids stay the same for both pairs below. A fund's TOP_UP is thus run as Buy and its REDEEM as
 * Sell, and run needn't tell them apart.
 */
const ordering = (buy: string, sell: string) => [
  item('Buy', buy, 'uni-trade', 'green-text'),
  item('Sell', sell, 'uni-trade', 'red-text'),
];
/** Positions in contracts are closed as a whole strategy; more of them are opened from the chain. */
const sellToClose = item('OptionSell', 'OPT_ORD_SIDE_2', 'uni-trade', 'red-text');
const buyToClose = item('OptionBuyToClose', 'OPT_ORD_SIDE_6', 'uni-trade', 'green-text');
const trading = ordering('BUY', 'SELL');
const investing = ordering('TOP_UP', 'REDEEM');
/**
 * It has the icon of the quote because it takes the place of that item.
 */
const contractSpecification = item('ContractSpecification', 'CONTRACT_SPECIFICATION', viewList[views.DetailQuote].icon);
const underlyingProfile = item('BaseSymbolStockProfile', 'UNDERLYING', viewList[views.StockProfile].icon);
const exercising = [
  item('ExerciseOption', 'EXERCISE', viewList[WidgetTypes.OptionExercise].icon),
  item('ShowOptionExerciseRequest', 'OPTION_EXERCISE_REQUESTS', viewList[WidgetTypes.OptionExerciseRequests].icon),
];
const bracket = item('BracketOrder', 'TP_SL', 'uni-trade');
const recurringPayment = item('RecurringPayment', 'RECURRING_PAYMENT', 'calendar-sync');
const recurringPayments = item('RecurringSubscriptionList', 'RECURRING_PAYMENTS', 'calendar-sync');
/**
 * Built by hand, since it has a submenu instead of a callback: subMenu names the method that
 * supplies the entries.
 */
const addToList: HoldingMenuItem = {
  id: 'AddToWatchlist',
  lanKey: 'ADD_TO_WATCHLIST',
  iconClass: 'plus',
  subMenu: 'getSubmenuItems',
};

/** What can be done with a holding, from lists and from its details. */
@Injectable({ providedIn: 'root' })
export class HoldingActions {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly bondAccounts = inject(BondAccounts);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly navigationService = inject(NavigationService);
  private readonly orderTickets = inject(OrderTickets);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly recurringPayments = inject(RecurringPaymentActions);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly tradeHelperService = inject(TradeHelperService);
  /**
   * Read once, when the service is created; a later change of the device isn't noticed.
   */
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;

  /**
   * The order here is the order of the menu: orders, views, the underlying, exercise, watchlists,
   * recurring payments. Without a stock nothing can be judged, so nothing is offered.
   */
  itemsFor({ holding }: HoldingRow): readonly HoldingMenuItem[] {
    const { stockObject: stock } = holding;
    if (!stock) return [];
    // Object.keys gives the keys as they are written in views, so moving one there moves it in the
    // menu.
    const known = this.isPhone ? PHONE_VIEWS : (Object.keys(views) as ViewItem[]);
    const shown = known.filter(id => this.symbolPopups.canOpen(views[id], stock));
    return [
      ...this.ordersOn(holding, stock),
      ...shown.map(id => this.viewItem(id, holding)),
      ...(this.canOpenUnderlying(stock) ? [underlyingProfile] : []),
      ...(this.canExercise(holding, stock) ? exercising : []),
      ...(this.watchlistsFor(stock).length ? [addToList] : []),
      ...this.recurringPaymentsOf(holding, stock),
    ];
  }

  /**
   * Called by the name that stands in addToList. The entries are made when they are asked for, by
   * the same method that decided whether the item is shown.
   */
  getSubmenuItems({ holding }: HoldingRow): readonly MenuEntry[] {
    return holding.stockObject ? this.watchlistsFor(holding.stockObject) : [];
  }

  /**
   * Rights aren't checked again here: an id is expected to come from itemsFor for the same
   * holding. Requests are started without being awaited.
   */
  run(id: HoldingItem, { holding }: HoldingRow): void {
    switch (id) {
      case 'Buy':
        void this.productPurchases.buy(holding);
        break;
      case 'Sell':
        void this.productPurchases.sell(holding);
        break;
      // One call serves both, as it is given the whole holding and not a side.
      case 'OptionSell':
      case 'OptionBuyToClose':
        void this.orderTickets.openOrder(holding);
        break;
      case 'BracketOrder':
        void this.orderTickets.openBracketOrder(holding);
        break;
      case 'ContractSpecification':
        // Without a stock the holding itself goes along in its place.
        this.symbolPopups.openContractSpecification(holding.stockObject ?? holding);
        break;
      case 'BaseSymbolStockProfile':
        this.openUnderlying(holding);
        break;
      case 'ExerciseOption':
        void this.orderTickets.openExercise(holding);
        break;
      case 'ShowOptionExerciseRequest':
        void this.orderTickets.openExerciseRequests(holding);
        break;
      case 'AddToWatchlist':
        break; // its entries act themselves
      case 'RecurringPayment':
        if (holding.stockObject) void this.recurringPayments.setUp(holding.stockObject);
        break;
      case 'RecurringSubscriptionList':
        this.recurringPayments.showList();
        break;
      // After the cases above only ids of views remain, which is what lets views be indexed. A new
      // id of another kind without a case of its own doesn't compile here.
      default:
        this.openView(views[id], holding);
    }
  }

  /** They find the holding by its key, so that they stay live and a phone can open them again. */
  async openPortfolioDetails(row: HoldingRow, { portfolio, decimalPlaces }: DetailsOptions = {}): Promise<void> {
    // A row of account 'S1' is looked for in 'S1', unless the list names a portfolio: with 'ALL'
    // it is looked for in all.
    const { key, currency, securityAccountNumber } = row;
    const place: HoldingPlace = { portfolio: portfolio ?? securityAccountNumber, key, currency, decimalPlaces };
    if (this.isPhone) {
      await this.navigationService.navigateToChildView(WidgetTypes.PortfolioDetails, { ...place });
    } else {
      this.dialogRenderService.open(WidgetTypes.PortfolioDetails, { mainTitle: 'DETAIL_VIEW', ...place }, 'holding');
    }
  }

  /**
   * Bonds and other instruments have separate lists, and a stock for which there is no list gets
   * no entries, which also hides the item.
   */
  private watchlistsFor(stock: StockEntity): readonly MenuEntry[] {
    const lists = isBond(stock) ? this.addToWatchlist.listsForBond(stock) : this.addToWatchlist.listsFor(stock);
    return this.addToWatchlist.getSubmenuItems(stock, lists);
  }

  /**
   * The order of the checks matters, since the first that applies decides. A holding in a built
   * portfolio has no orders whatever it is, and a fund or a bond never reaches the question about
   * shares.
   */
  private ordersOn(holding: HoldingEntity, stock: StockEntity): readonly HoldingMenuItem[] {
    if (isInBuiltPortfolio(holding)) return [];
    // The shares of a covered call back the written one: they can be sold only once that is closed.
    if (holding.isCoveredCallMaster || stock.assetClass === OPTIONS) return this.closingOf(holding, stock);
    if (isOrderedByAmount(stock)) {
      // Both have to hold: a fund that may be invested in still has no orders if it isn't held as
      // an investment.
      return isInvestment(holding) && this.tradeHelperService.canInvestIn(stock) ? investing : [];
    }
    // Bonds answer to their accounts alone and return here in either case.
    if (isBond(stock)) return this.bondAccounts.canTradeBond(stock) ? trading : [];
    if (!this.tradeHelperService.isTradeEnabledStock(stock, holding.securityAccountNumber)) return [];
    // Bracket orders come on top of plain ones: without the screen or the permission, buying and
    // selling remain.
    const canBracket =
      this.orderTickets.canOpen(WidgetTypes.BracketOrder) &&
      this.tradeHelperService.allowBracketOrdersFromHolding(holding);
    return canBracket ? [...trading, bracket] : trading;
  }

  /**
   * A position without a strategy has no side from which it could be closed, so it gets no order.
   * A written strategy is bought back, any other is sold; one item at most is returned.
   */
  private closingOf({ optionStrategyType: strategy }: HoldingEntity, stock: StockEntity): readonly HoldingMenuItem[] {
    const canOpen = this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket);
    if (!strategy || !canOpen || !this.tradeHelperService.isTradeEnabledStock(stock)) return [];
    return [strategyTerms[strategy].isWritten ? buyToClose : sellToClose];
  }

  /**
   * The two are independent: a stock can have its payments listed though no new one can be set up,
   * and the reverse.
   */
  private recurringPaymentsOf(holding: HoldingEntity, stock: StockEntity): readonly HoldingMenuItem[] {
    if (isInBuiltPortfolio(holding)) return [];
    return [
      ...(this.recurringPayments.canSetUp(stock) ? [recurringPayment] : []),
      ...(this.recurringPayments.canShow(stock) ? [recurringPayments] : []),
    ];
  }

  /** Of what is traded on a deposit its terms count more than its quote. */
  private viewItem(id: ViewItem, holding: HoldingEntity): HoldingMenuItem {
    // A phone keeps the quote, because that item leads to its page of the symbol.
    if (id === 'DetailQuote' && isLeveraged(holding) && !this.isPhone) return contractSpecification;
    return item(id, viewList[views[id]].tooltip ?? '', viewList[views[id]].icon);
  }

  /** Of an option: what it is a contract on. */
  private canOpenUnderlying(stock: StockEntity): boolean {
    // Exchange and symbol must both be known, otherwise there is no share to ask about.
    const { underlyingExchange: exchange, underlingStock: symbol } = stock;
    if (stock.assetClass !== OPTIONS || !isKnownText(exchange) || !isKnownText(symbol)) return false;
    // This has to be a view that the device offers: the quote stands for the page on a phone, the
    // profile is the window on larger screens.
    const view = this.isPhone ? views.DetailQuote : views.StockProfile;
    return this.symbolPopups.canOpen(view, this.exchangeDataStore.getOrAddStock([exchange, symbol]));
  }

  private canExercise({ optionStrategyType }: HoldingEntity, { underlyingExchange }: StockEntity): boolean {
    // Only a single bought call or put passes. Combined strategies don't, even if they are made of
    // bought contracts.
    const isLong =
      optionStrategyType === OptionStrategyType.LongCall || optionStrategyType === OptionStrategyType.LongPut;
    return isLong && this.tradeHelperService.isOptionExerciseEnabled(underlyingExchange);
  }

  private openUnderlying({ stockObject: stock }: HoldingEntity): void {
    if (!stock) return;
    const [exchange, symbol] = [stock.underlyingExchange, stock.underlingStock];
    const stockObject = this.exchangeDataStore.getOrAddStock([exchange, symbol]);
    // A symbol is put together from the option's fields, since the underlying needn't be held.
    this.openView(views.StockProfile, { exchange, symbol, stockObject });
  }

  private openView(view: SymbolView, { exchange: exchangeCode, symbol: symbolCode, stockObject }: HeldSymbol): void {
    const symbol = { exchangeCode, symbolCode };
    // On a phone the view plays no part: the page is chosen by the symbol alone. Elsewhere the
    // stock is preferred, and the bare symbol serves where there is none.
    if (this.isPhone) void this.navigationService.navigateToChildView(this.symbolPopups.phonePageOf(symbol), symbol);
    else this.symbolPopups.openView(view, stockObject ?? symbol);
  }
}

/** A fund that stands among shares can't be ordered from there. */
function isInvestment({ accountCategory, portfolioCategory }: HoldingEntity): boolean {
  // Either mark is enough, as each is a field of its own on the holding.
  return accountCategory === AccountCategory.INVESTMENT || portfolioCategory === 'INV';
}
