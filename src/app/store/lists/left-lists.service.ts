import { Injectable } from '@angular/core';
import { StoreWatchlistTypes } from '@app/constants/investment-store';
import { resetWithUserOrLanguage } from '@app/stores/market-data/content-reset';
import { ListFilters } from '@app/stores/store-lists/list-filters';
import { FilterChoices } from './filter-choices';
import { ShownPages } from './product-pages.service';
import { SortedBy } from './sorted-by';

export interface LeftList {
  /** The manager whose products the list showed; undefined for the list of all products. */
  readonly manager: string | undefined;
  readonly filters: ListFilters | undefined;
  readonly choices: FilterChoices;
  readonly sort: SortedBy;
  readonly pages: ShownPages;
  readonly scrolled: number;
}

/** How the customer has left each list: on phones a product takes its place, and the way back restores the list. */
@Injectable({ providedIn: 'root' })
export class LeftLists {
  private readonly lists = new Map<StoreWatchlistTypes, LeftList>();

  constructor() {
    resetWithUserOrLanguage(() => {
      this.lists.clear();
    });
  }

  leave(type: StoreWatchlistTypes, list: LeftList): void {
    this.lists.set(type, list);
  }

  /** The products of one manager are another list than all products. */
  find(type: StoreWatchlistTypes, manager: string | undefined): LeftList | undefined {
    const list = this.lists.get(type);
    return list?.manager === manager ? list : undefined;
  }
}
