import { Injector, Signal } from '@angular/core';
import { CellContextMenuEvent, Column, ColumnMovedEvent, ColumnResizedEvent, GridApi } from 'ag-grid-community';
import { ActiveSymbol } from '@app/core/navigation/centralized-config-data.service';
import { DataState } from '../data-state/data-state';

export type ColumnDragEvent = ColumnMovedEvent | ColumnResizedEvent;

export interface GridColumnEvent {
  readonly api: GridApi;
  readonly column: Column;
  readonly context: GridContext;
}

/**
 * One item of a cell's menu. Methods are those of the owner, by name:
 * `{ lanKey: 'TRADE', iconClass: 'uni-trade', callBackFn: 'openTicket' }`.
 */
export interface ContextMenuItem {
  /** For owners that answer all items with one method. */
  readonly id?: number | string;
  /** Translation key of the text. */
  readonly lanKey?: string;
  readonly callBackFn?: string;
  /** Argument of the method; without it the method gets this item. The row comes second. */
  readonly callBackParams?: unknown;
  /** Method that says whether the item is there at all. */
  readonly enableMenu?: string;
  readonly menuEnableParams?: unknown;
  /** Method that gives the entries of the submenu. */
  readonly subMenu?: string;
  /** Argument of that method; without it the method gets the event. */
  readonly subMenuParams?: unknown;
  readonly iconClass?: string;
  readonly cssClass?: string;
  /** Shown, but can't be chosen. */
  readonly disabled?: boolean;
}

export type ColumnMenuItem = Pick<
  ContextMenuItem,
  'id' | 'lanKey' | 'callBackFn' | 'callBackParams' | 'cssClass' | 'subMenu' | 'subMenuParams'
>;

/** An entry as the menu shows it; submenus are given like this. */
export interface MenuEntry {
  readonly name: string;
  /** The language of the name, where it isn't that of the page. */
  readonly lang?: string;
  readonly action?: () => void;
  readonly subMenu?: readonly MenuEntry[];
  readonly icon?: string;
  readonly cssClasses?: readonly string[];
  readonly disabled?: boolean;
  /** Marks the one in force. */
  readonly checked?: boolean;
  /** Goes on and off by itself, below those of which one is in force. */
  readonly isSwitch?: boolean;
  /** The menu stays for the next one. */
  readonly staysOpen?: boolean;
}

/** What the grid may ask of the widget that owns it, and what headers and cells read from it. All of it is optional. */
export interface GridOwner {
  readonly localizationService?: unknown;
  readonly outletId?: string;
  /** The right click on a cell; `groupOf(event.node)` gives the group of a group row. */
  contextMenu?(event: CellContextMenuEvent): readonly ContextMenuItem[] | null | undefined;
  getColumnHeaderMenuItems?(event: GridColumnEvent): readonly ColumnMenuItem[] | null | undefined;
  /** Leaves only the owner's items in the column menu. */
  readonly removeDefaultMenuItems?: boolean;
  /** The end of a column's move or resize; the two flags say which it was. */
  dragStopped?(event: ColumnDragEvent): void;
  _columnMoved?: boolean;
  _columnReSized?: boolean;
  /** The back end sorts: a click on a header calls `sortRows`, the arrow follows the two fields. */
  readonly isServerSideSortingEnabled?: boolean;
  readonly sortColumn?: string;
  /** "ASC" or "DES". */
  readonly sortOrder?: string;
  sortRows?(field: string, order: 'ASC' | 'DES'): void;
  /** The text, label or date that stands in a header's search field; empty when it was cleared. */
  searchColumn?(field: string, value: string | Date): void;
  /** On what the keys act in a cell, where rows stand for more than one symbol. */
  symbolOfCell?(row: unknown, columnId: string): ActiveSymbol | undefined;
  /** The button of a row was pressed. */
  buttonClicked?(row: unknown): void;
  /** An item of a menu that a cell offers was chosen. */
  onSelectMenuItem?(item: unknown, row: unknown): void;
  /** The underlying symbol of an option chain. */
  readonly baseObj?: { readonly lastTradedPrice: number };
  /** The widget shows a whole market, or a list that the institution has defined. */
  readonly isFullMarket?: boolean;
  readonly isDefinedWatchlist?: boolean;
}

/** What cells, headers and row sources reach the grid and its owner by. */
export interface GridContext {
  componentParent?: GridOwner;
  baseGridComponent?: BaseGrid;
  [key: string]: unknown;
}

export interface BaseGrid {
  /** For formatters and other plain functions that need a service. */
  readonly injector: Injector;
  readonly api: GridApi | undefined;
  readonly cacheBlockSize: number | undefined;
  readonly state: DataState;
  readonly canRetry: boolean;
  /** The control has got what rows there are. It begins with none, and would say so. */
  readonly isFilled: Signal<boolean>;
  /** The owner's text for an empty grid. */
  readonly noRowsText: string | undefined;
  tryAgain(): void;
  hasColumnMenu(column: Column): boolean;
  openColumnMenu(column: Column, at: Element): void;
}
