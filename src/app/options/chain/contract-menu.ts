import { Injectable, inject } from '@angular/core';
import { OptionStrategyType, hasTwoLegs } from '@protocol/codes/options';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { OptionChainRowEntity } from '@app/stores/market-data/quotes/option-chain-row-entity';
import { watchedKey } from '@app/stores/market-data/quotes/watched-strategy';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { contractsIn } from '@app/stores/trading/options/strategy-legs';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { ContextMenuItem, MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { SymbolPopups, SymbolView } from '@app/widget-framework/symbol-popups/symbol-popups.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';

/** What can be seen of a contract, and of the share behind it. */
const views = {
  DetailQuote: WidgetTypes.DetailQuote,
  OptionProfile: WidgetTypes.OptionProfile,
  TimeAndSales: WidgetTypes.TimeAndSales,
  UnderlineProfile: WidgetTypes.StockProfile,
} as const satisfies Readonly<Record<string, SymbolView>>;
type ViewItem = keyof typeof views;
export type ContractItem = ViewItem | 'AddToCustomWatchlist' | 'Trade';

/** Of the chain, and of the list on the page of a symbol. */
export const optionChainListMobile: readonly ContractItem[] = [
  'Trade',
  'OptionProfile',
  'TimeAndSales',
  'UnderlineProfile',
  'AddToCustomWatchlist',
];
export const rightClickOptions: readonly ContractItem[] = [
  'Trade',
  'DetailQuote',
  'OptionProfile',
  'TimeAndSales',
  'AddToCustomWatchlist',
];

/** What was chosen in a table. */
export interface ChosenRow {
  readonly row: OptionChainRowEntity;
  readonly strategy: OptionStrategyType;
  /** Id of the column, such as that of the bids. */
  readonly column: string;
}

export interface ChosenItem {
  readonly id: ContractItem;
  readonly chosen: ChosenRow;
}

/** What can be done with the contracts of a strike, beside ordering them. */
@Injectable({ providedIn: 'root' })
export class ContractMenu {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  private readonly navigationService = inject(NavigationService);
  private readonly orderTickets = inject(OrderTickets);
  private readonly symbolPopups = inject(SymbolPopups);
  private readonly tradeHelperService = inject(TradeHelperService);

  itemsFor(offered: readonly ContractItem[], chosen: ChosenRow): readonly ContextMenuItem[] {
    return offered.filter(id => this.isOffered(id, chosen)).map(id => itemOf(id, chosen));
  }

  getSubmenuItems({ row, strategy }: ChosenRow): readonly MenuEntry[] {
    const contracts = contractsIn(row, strategy);
    const exgStock = watchedKey(strategy, contracts);
    const [{ tcl1, tcl2 } = row.baseObject] = contracts;
    return exgStock ? this.addToWatchlist.getSubmenuItems({ exgStock, tcl1, tcl2 }) : [];
  }

  /** To order is up to the screen around the table, and lists in the submenu act themselves. */
  openView({ id, chosen }: ChosenItem): void {
    if (id === 'Trade' || id === 'AddToCustomWatchlist') return;
    const stock = shownBy(id, chosen);
    if (!stock) return;
    const { exchangeCode, symbolCode } = stock;
    // A phone has these two as pages of their own; all else stands on the one of the symbol.
    const isPage = this.isPhone && (id === 'TimeAndSales' || id === 'DetailQuote');
    if (isPage) void this.navigationService.navigateToChildView(views[id], { exchangeCode, symbolCode });
    else this.symbolPopups.openView(views[id], stock);
  }

  private isOffered(id: ContractItem, chosen: ChosenRow): boolean {
    if (id === 'Trade') return this.canTrade(chosen);
    if (id === 'AddToCustomWatchlist') return this.getSubmenuItems(chosen).length > 0;
    const stock = shownBy(id, chosen);
    return !!stock && this.symbolPopups.canOpen(views[id], stock);
  }

  private canTrade({ row }: ChosenRow): boolean {
    const isOpen = this.tradeHelperService.isTradeEnabledExchange(row.callObject.exchangeCode);
    return isOpen && this.orderTickets.canOpen(WidgetTypes.OptionOrderTicket);
  }
}

/** Two contracts have no trades or profile together. */
function shownBy(id: ViewItem, { row, strategy }: ChosenRow): StockEntity | undefined {
  if (id === 'UnderlineProfile') return row.baseObject;
  return hasTwoLegs(strategy) ? undefined : contractsIn(row, strategy)[0];
}

function itemOf(id: ContractItem, chosen: ChosenRow): ContextMenuItem {
  const callBackParams = { id, chosen } satisfies ChosenItem;
  const action = { id, callBackFn: 'onSelectMenuItem', callBackParams };
  switch (id) {
    case 'Trade':
      return { ...action, lanKey: 'TRADE', iconClass: 'uni-trade', cssClass: 'green-text' };
    case 'AddToCustomWatchlist':
      return { id, lanKey: 'ADD_TO_WATCHLIST', iconClass: 'plus', subMenu: 'getSubmenuItems', subMenuParams: chosen };
    case 'UnderlineProfile':
      return { ...action, lanKey: 'UNDERLINE_PROFILE', iconClass: viewList[views[id]].icon };
    default:
      return { ...action, lanKey: viewList[views[id]].tooltip, iconClass: viewList[views[id]].icon };
  }
}
