import { computed, signal } from '@angular/core';
import { AlertPage } from '@protocol/price/alert-records';
import { Pagination, countedPages } from '@app/widget-framework/shared-controls/pagination';

export const PAGE_SIZE = 10;

/** Where the list of active alerts stands. A page begins behind the last alert of the page before it. */
export class AlertPages {
  private readonly currentPage = signal(1);
  private readonly count = signal(0);
  /** The alerts behind which the pages begin. */
  private readonly cursors = new Map<number, string>();

  readonly paginationData = computed((): Pagination => countedPages(this.currentPage(), PAGE_SIZE, this.count()));

  /** What to ask for. */
  goTo(pageIndex: number): { readonly pageIndex: number; readonly nextID: string | undefined } {
    this.currentPage.set(pageIndex);
    return { pageIndex, nextID: this.cursors.get(pageIndex) };
  }

  take(page: AlertPage | undefined, lastId: string | undefined): void {
    this.count.set(page?.totalElements ?? 0);
    if (lastId) this.cursors.set(this.currentPage() + 1, lastId);
  }
}
