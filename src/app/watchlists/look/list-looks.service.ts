/*
 * Translates what the customer does in the grid into named settings and writes them to the
 * preferences. The specific methods build a partial look and pass it to keep(), which gets the
 * list's path from WatchlistLibrary and stores each member below it, then saves.
 */
import { Injectable, inject } from '@angular/core';
import { SymbolPair } from '@protocol/price/symbol-key';
import { NO_SORT } from '@app/constants/watchlists';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { KeptColumn } from '@app/core/preferences/watchlist-entry';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ColumnSort } from '@app/widget-framework/grid/grid-inputs';
import { MarketLook, OfferedList } from '../lists/offered-list';
import { WatchlistLibrary } from '../lists/watchlist-library.service';
import { symbolsInOrder } from './list-order';
import { sortFieldsOf } from './list-sort';
import { viewModeOf } from './view-modes';

/**
 * Defined lists store pairs, the other kinds plain strings, so symbols has to admit both.
 */
type Kept = Omit<MarketLook, 'symbols'> & { readonly symbols?: readonly string[] | readonly SymbolPair[] };

/** Keeps how the customer wants each list to be shown. */
@Injectable({ providedIn: 'root' })
export class ListLooks {
  private readonly library = inject(WatchlistLibrary);
  private readonly preferenceService = inject(PreferenceService);

  /** Undefined gives the list the columns of its kind again. */
  keepColumns(list: OfferedList, columns: readonly KeptColumn[] | undefined): void {
    // An empty array and not undefined, because keep() skips undefined and the former columns
    // would stay. When shown, an empty set falls back to the defaults.
    this.keep(list, { columns: columns ?? [], isNonDefault: !!columns });
  }

  keepSort(list: OfferedList, [first]: readonly ColumnSort[]): void {
    const { look } = list;
    const fields = sortFieldsOf(look);
    const [column, order] = [first?.colId ?? NO_SORT, first?.sort ?? NO_SORT];
    // A missing setting equals NO_SORT, so a grid that reports the sort it was given causes no
    // write.
    if (column === (look[fields.column] ?? NO_SORT) && order === (look[fields.order] ?? NO_SORT)) return;
    const ofMode = `propsForMobileWlType.${viewModeOf(look)}`; // other editions read it there
    // For rows of two lines this is false, and spreading false adds nothing.
    const others = fields.column === 'sortColumnID' && {
      [`${ofMode}.sortColumnID`]: column,
      [`${ofMode}.sortOrder`]: order,
    };
    this.keep(list, { [fields.column]: column, [fields.order]: order, ...others });
  }

  /** The rows that are shown, in the order that the customer has given them. */
  keepOrder(list: OfferedList, rows: readonly StockEntity[]): void {
    this.keep(list, { symbols: symbolsInOrder(list, rows) }, true);
  }

  keep(list: OfferedList, look: Kept, immediately = false): void {
    const path = this.library.pathOf(list);
    // A deleted list has no path, and its settings are dropped silently.
    if (!path) return;
    // The type of the value picks the setter. Undefined matches no branch, so it leaves a stored
    // value as it is; false, 0 and '' are written.
    for (const [name, value] of Object.entries<Kept[keyof Kept]>(look)) {
      if (typeof value === 'boolean') this.preferenceService.setBoolPref(`${path}.${name}`, value);
      else if (typeof value === 'number') this.preferenceService.setNumberPref(`${path}.${name}`, value);
      else if (typeof value === 'string') this.preferenceService.setStringPref(`${path}.${name}`, value);
      else if (value) this.preferenceService.setStringPrefArray(`${path}.${name}`, value);
    }
    this.preferenceService.savePreferences(immediately);
  }
}
