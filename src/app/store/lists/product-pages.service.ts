import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { StoreListAnswer, StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';

/** Which products a list shows, and in which order. */
export interface ProductQuestion {
  readonly query: string;
  readonly sortBy: string;
  /** "1" is ascending. */
  readonly sortOrder: '0' | '1';
  readonly sharia: '0' | '1';
  readonly regions: readonly string[];
  readonly pageSize: number;
  /** Names of products come in one. */
  readonly language: string;
}

interface SentPage {
  readonly question: ProductQuestion;
  /** From 0. */
  readonly page: number;
  /** It follows the rows that are there. */
  readonly isAdded: boolean;
  readonly token: string;
}

/** What has arrived, for the way back. */
export interface ShownPages {
  readonly answered: SentPage;
  readonly found: readonly StoreWatchListEntity[];
  readonly total: number;
}

/** Until then the former rows stay, so that a quick answer doesn't make the list flicker. */
const PATIENCE_MS = 300;

/**
 * The pages of one list of products, as they arrive. The store answers whichever list has asked last, so each list knows
 * its own answers by their token.
 */
@Injectable()
export class ProductPages {
  private readonly store = inject(StoreWatchListDataStore);
  private readonly sent = signal<SentPage | undefined>(undefined);
  private readonly answered = signal<SentPage | undefined>(undefined);
  private readonly found = signal<readonly StoreWatchListEntity[]>([]);
  private patience: ReturnType<typeof setTimeout> | undefined;

  private readonly total = signal(0);
  readonly isAnswered = computed(() => !!this.answered() && this.answered() === this.sent());
  /** Another list has asked before this one had its answer. */
  readonly isLost = computed(() => !this.isAnswered() && !this.isLatest());
  readonly state = computed(() => {
    if (this.isAnswered()) return this.found().length ? 'there' : 'none';
    return this.isLatest() ? this.store.pages.state() : 'awaited';
  });
  /** What is shown belongs to the question, or was there a moment ago. */
  readonly rows = computed(() => (this.isMissing() ? [] : this.found()));
  readonly numberOfRecords = computed(() => (this.isMissing() ? 0 : this.total()));
  readonly hasMore = computed(() => this.found().length < this.total());
  /** From 1. */
  readonly currentPage = computed(() => (this.sent()?.page ?? 0) + 1);

  constructor() {
    this.store.$dataLoadedObserver.pipe(takeUntilDestroyed()).subscribe(answer => {
      const sent = this.sent();
      if (sent && sent.token === answer.token[0]) this.take(sent, answer);
    });
  }

  get question(): ProductQuestion | undefined {
    return this.sent()?.question;
  }

  /** The first page, unless another one is wanted. */
  ask(question: ProductQuestion, page = 0): void {
    this.send({ question, page, isAdded: false });
    clearTimeout(this.patience);
    this.patience = setTimeout(() => {
      if (!this.isAnswered()) this.found.set([]);
    }, PATIENCE_MS);
  }

  /** The products after those that are there. */
  askForMore(): void {
    const answered = this.answered();
    if (answered && this.hasMore() && this.isAnswered()) {
      this.send({ question: answered.question, page: answered.page + 1, isAdded: true });
    }
  }

  /** Undefined before the first answer. */
  get shown(): ShownPages | undefined {
    const answered = this.answered();
    return answered && { answered, found: this.found(), total: this.total() };
  }

  showAgain({ answered, found, total }: ShownPages): void {
    this.sent.set(answered);
    this.answered.set(answered);
    this.found.set(found);
    this.total.set(total);
  }

  askAgain(): void {
    const sent = this.sent();
    if (sent) this.send(sent);
  }

  private send({ question, page, isAdded }: Omit<SentPage, 'token'>): void {
    const { pageSize, sortOrder, sortBy, query, sharia, regions } = question;
    const token = this.store.sendWatchlistRequest(pageSize, page, sortOrder, sortBy, query, sharia, regions);
    this.sent.set({ question, page, isAdded, token });
  }

  /** Prices move, so that a product may have gone to the next page meanwhile. */
  private take(sent: SentPage, { stockEntitylist, numberOfRecords }: StoreListAnswer): void {
    this.found.update(known => (sent.isAdded ? [...new Set([...known, ...stockEntitylist])] : stockEntitylist));
    this.total.set(numberOfRecords);
    this.answered.set(sent);
    clearTimeout(this.patience); // the next page may be on its way when it ends
  }

  /** Products that are there stay when no further ones can be had. */
  private isMissing(): boolean {
    return !this.sent()?.isAdded && this.state() === 'failed';
  }

  private isLatest(): boolean {
    this.store.pages.state(); // changes with each question
    return this.store.pages.isLatest(this.sent()?.token);
  }
}
