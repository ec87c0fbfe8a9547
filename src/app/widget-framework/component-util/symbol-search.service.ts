import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SearchType, SymbolSearchMode } from '@app/constants/market-screens';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { UserState } from '@auth/user-state';
import { FRAME_SEARCHER } from '../widget/widget-notifications';
import { TypedAhead } from './typed-ahead.service';

/** What the search offers, and what the opener wants back. */
export interface SymbolSearchFilters {
  readonly exchangeList?: readonly string[] | null;
  readonly assetClass?: number | null;
  readonly relevantTCL?: readonly InstrumentTypeKey[] | null;
  /** Phones leave the opener; these two come back to it with the user. */
  readonly compareSymbolList?: unknown;
  readonly filterConfigData?: unknown;
  readonly sharia?: string;
  readonly currency?: string;
  readonly risk?: string;
  readonly invokeFromStore?: boolean;
  /** News are found too, and read from there. */
  readonly isNewsSearchEnable?: boolean;
  /** The opener adds the symbol to a watchlist itself. */
  readonly hideAddToWLIcon?: boolean;
}

declare module '@app/core/dialogs/window-types' {
  interface WindowTypes {
    [WidgetTypes.SymbolSearch]: { readonly data: object; readonly result: SymbolReference };
  }
}

export type TakeSymbol = (symbol: SymbolReference) => void;

/** Opens the symbol search: in a dialog, on phones as a view of its own. */
@Injectable({ providedIn: 'root' })
export class SymbolSearch {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly typedAhead = inject(TypedAhead);
  private readonly userState = UserState.getInstance();
  private isOpen = false;

  /**
   * The search page tells the searcher of the chosen symbol by `AppSearch`, once the user is back: the widget with this
   * `uniqueId`, or the frame.
   */
  async openOnPhone(filters: SymbolSearchFilters, searcher = FRAME_SEARCHER): Promise<void> {
    const { selectedTCL, customExchangeList, searchTypesList, ...others } = searchParameters(filters);
    await this.navigationService.navigateToChildView(WidgetTypes.SymbolSearch, {
      ...others,
      searcher,
      // Lists travel in the address.
      selectedTCL: toText(selectedTCL),
      customExchangeList: toText(customExchangeList),
      searchTypesList: toText(searchTypesList),
      hideHeaderBar: false,
      isChildView: true,
      isPopupMode: false,
    });
  }

  async openDialog(
    mode: SymbolSearchMode | undefined,
    filters: SymbolSearchFilters,
    takeSymbol?: TakeSymbol,
  ): Promise<void> {
    if (this.isOpen) return; // the key was pressed again
    this.isOpen = true;
    this.typedAhead.listen();
    const data = { ...searchParameters(filters), mainTitle: 'SYMBOL_SEARCH' };
    const { result } = this.dialogRenderService.open(WidgetTypes.SymbolSearch, data, 'browser');
    const symbol = await result.finally(() => {
      this.isOpen = false;
      this.typedAhead.take(); // where the search could not be shown
    });
    this.handOver(symbol, mode, takeSymbol);
  }

  /** A symbol that nobody has asked for becomes the one that the whole application shows. */
  handOver(symbol: SymbolReference | undefined, mode?: SymbolSearchMode, takeSymbol?: TakeSymbol): void {
    if (!symbol) return;
    if (takeSymbol) {
      takeSymbol(symbol);
      return;
    }
    const { exchangeCode, symbolCode } = symbol;
    this.userState.defaultSymbol = { exchangeCode, symbolCode };
    const noUpdateNeeded = mode !== SymbolSearchMode.WatchListSymbolAddition; // the watchlist adds it without this flag
    this.notificationService.notify(NotificationTypes.SymbolChange, { exchangeCode, symbolCode, noUpdateNeeded });
  }
}

function searchParameters(filters: SymbolSearchFilters) {
  const { exchangeList, assetClass, relevantTCL, compareSymbolList, filterConfigData, ...others } = filters;
  const hasNews = !!filters.isNewsSearchEnable;
  return {
    ...others,
    token: 'app-search',
    isSymbolSearchEnable: true,
    isNewsSearchEnable: hasNews,
    searchTypesList: hasNews ? [SearchType.SymbolSearch, SearchType.NewsSearch] : [SearchType.SymbolSearch],
    isPopupMode: true,
    selectedAstClass: assetClass ?? undefined,
    selectedTCL: relevantTCL ?? undefined,
    customExchangeList: exchangeList ?? undefined,
    updatedCompareSymbolList: toText(compareSymbolList),
    filterData: toText(filterConfigData),
  };
}

function toText(value: unknown): string | undefined {
  return value === undefined || value === null ? undefined : JSON.stringify(value);
}
