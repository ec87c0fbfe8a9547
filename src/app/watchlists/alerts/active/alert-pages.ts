import { computed, signal } from '@angular/core';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { Pagination, listPages } from '@app/widget-framework/shared-controls/pagination';

export const PAGE_SIZE = 10;

/** Where the list of active alerts stands. A page begins behind the last alert of the page before it. */
export class AlertPages {
  private readonly currentPage = signal(1);
  private readonly rows = signal(0);
  /** Undefined when the back end doesn't count. */
  private readonly count = signal<number | undefined>(0);
  /** The alerts behind which the pages begin. */
  private readonly cursors = new Map<number, string>();

  readonly paginationData = computed((): Pagination =>
    listPages(this.currentPage(), PAGE_SIZE, this.count(), this.rows()),
  );

  /** What to ask for. */
  goTo(pageIndex: number): { readonly pageIndex: number; readonly nextID: string | undefined } {
    this.currentPage.set(pageIndex);
    return { pageIndex, nextID: this.cursors.get(pageIndex) };
  }

  take(alerts: readonly AlertEntity[], count: number | undefined): void {
    this.rows.set(alerts.length);
    this.count.set(count);
    const last = alerts.at(-1);
    if (last) this.cursors.set(this.currentPage() + 1, last.alertId);
  }
}
