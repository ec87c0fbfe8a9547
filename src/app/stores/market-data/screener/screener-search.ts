import { Injectable, inject, signal } from '@angular/core';
import { isFailedStatus } from '@protocol/price/answer';
import { UserSettings } from '@app/config/user-settings';
import { SessionEndService } from '@app/core/events/session-end.service';
import { AnswerState } from '../asked-once';
import { ScreenerDataStore, ScreenerRequest, ScreenerResults } from './screener-data-store';
import { ScreenerRow } from './screener-row';

/** What stands on the screen, with the columns and the sort that belong to these rows. */
export interface ScreenerPage {
  readonly rows: readonly ScreenerRow[];
  readonly resultColumns: readonly string[];
  readonly sortColumn: string;
  readonly sortOrder: string;
  /** From 1. */
  readonly currentPage: number;
  readonly noOfRecords: number;
}

type SearchState = AnswerState | { readonly kind: 'refused'; readonly reason: string };

const { screenerPageSize } = UserSettings.WEB.screener;

/** What the screener has found, page by page. It stays for the session, so that the way back shows the same screen. */
@Injectable({ providedIn: 'root' })
export class ScreenerSearch {
  private readonly store = inject(ScreenerDataStore);
  private readonly shownPage = signal<ScreenerPage | null>(null);
  private readonly answer = signal<SearchState>('none');
  private asked: ScreenerRequest | undefined;

  /** Null until something has been screened. */
  readonly page = this.shownPage.asReadonly();
  readonly state = this.answer.asReadonly();

  constructor() {
    this.store.getScreenerResultNotification().subscribe(results => {
      this.take(results);
    });
    inject(SessionEndService).onEnd(() => {
      this.clear();
    });
  }

  /** By what is chosen at the moment; later changes of it wait for the next search. */
  start(): void {
    const { screenerRuleMap, selectedCountries, selectedIndustry } = this.store;
    this.shownPage.set(null);
    this.ask({
      RULES: screenerRuleMap,
      COUNTRIES: selectedCountries,
      SECTOR_GICS_SELECTOR: selectedIndustry,
      PAGE_INDEX: 0,
    });
  }

  sort(sortColumn: string, sortOrder: string): void {
    Object.assign(this.store, { sortColumn, sortOrder });
    this.show(0);
  }

  /** Another page, or the present one with new figures. */
  show(pageIndex = this.asked?.PAGE_INDEX ?? 0): void {
    if (this.asked) this.ask({ ...this.asked, PAGE_INDEX: pageIndex });
  }

  clear(): void {
    this.asked = undefined;
    this.shownPage.set(null);
    this.answer.set('none');
  }

  private ask(request: ScreenerRequest): void {
    this.asked = request;
    this.answer.set('awaited');
    this.store.getScreenerResults(request);
  }

  private take({ SCREENER: rows, NOR: noOfRecords = 0, STC, DSC }: ScreenerResults): void {
    if (!this.asked) return;
    const { PAGE_INDEX } = this.asked;
    const lastPage = Math.max(0, Math.ceil(noOfRecords / screenerPageSize) - 1);
    if (isFailedStatus(STC)) {
      this.answer.set(DSC ? { kind: 'refused', reason: DSC } : 'failed');
    } else if (PAGE_INDEX > lastPage) {
      this.show(lastPage); // fewer symbols match than before
    } else {
      const { resultColumns, sortColumn, sortOrder } = this.store;
      this.answer.set(rows.length ? 'there' : 'none');
      this.shownPage.set({ rows, resultColumns, sortColumn, sortOrder, currentPage: PAGE_INDEX + 1, noOfRecords });
    }
  }
}
