import { computed, signal } from '@angular/core';
import { AlertPage } from '@protocol/price/alert-records';
import { AlertEntity } from '@app/stores/market-data/alerts/alert-entity';
import { Pagination, listPages } from '@app/widget-framework/shared-controls/pagination';

/** The oldest alerts come first, and the newest is looked for first: mostly all stand on one page. */
export const PAGE_SIZE = 100;

/** Where the list of active alerts stands. A page begins behind the last alert of the page before it. */
export class AlertPages {
  private readonly currentPage = signal(1);
  private readonly rows = signal(0);
  /** The back end may give fewer at once. */
  private readonly size = signal(PAGE_SIZE);
  /** Undefined when the back end doesn't count. */
  private readonly count = signal<number | undefined>(0);
  /** The alerts behind which the pages begin. */
  private readonly cursors = new Map<number, string>();

  readonly paginationData = computed((): Pagination =>
    listPages(this.currentPage(), this.size(), this.count(), this.rows()),
  );

  /** What to ask for. */
  goTo(pageIndex: number): { readonly pageIndex: number; readonly nextID: string | undefined } {
    this.currentPage.set(pageIndex);
    return { pageIndex, nextID: this.cursors.get(pageIndex) };
  }

  take(alerts: readonly AlertEntity[], { size, totalElements }: Partial<AlertPage> = {}): void {
    // Some only count them: their first page shows how many they give.
    const isCut = this.currentPage() === 1 && alerts.length > 0 && alerts.length < (totalElements ?? 0);
    this.rows.set(alerts.length);
    this.size.set(size ?? (isCut ? alerts.length : this.size()));
    this.count.set(totalElements);
    const last = alerts.at(-1);
    if (last) this.cursors.set(this.currentPage() + 1, last.alertId);
  }
}
