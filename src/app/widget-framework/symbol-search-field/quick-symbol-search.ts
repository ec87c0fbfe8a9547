import { DestroyRef, Injectable, computed, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, firstValueFrom } from 'rxjs';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { TimeIntervals } from '@app/config/time-intervals';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { SearchResult, VeltaSearchService, searchText } from '@app/core/price/search-services/velta-search.service';
import { UserState } from '@auth/user-state';
import { SearchArea } from './search-scope.service';

export interface FoundSymbol extends SymbolReference {
  readonly dispCode?: string;
  readonly shortDesc?: string;
  readonly assetClass?: number;
  readonly tcl1?: number;
  readonly tcl2?: number;
  readonly tcl3?: number;
  readonly marketID?: string;
}

export interface SearchAnswer {
  /** Of all pages so far, each symbol once. */
  readonly symbols: readonly FoundSymbol[];
  /** How many there are altogether. */
  readonly total: number;
  readonly pageCount: number;
  /** The page after these has been refused, or has not come. */
  readonly hasFailed: boolean;
}

interface Wanted {
  readonly key: string;
  readonly query: string;
  readonly area: SearchArea;
}

const NOTHING: SearchAnswer = { symbols: [], total: 0, pageCount: 0, hasFailed: false };

/** Of all searches of the page, so that no answer is taken for another one. */
let lastRequest = 0;

/** Looks up symbols while the user types: for one field, or for the search screen. */
@Injectable()
export class QuickSymbolSearch {
  /** Stands before the number of each request; answers carry both. */
  token = `field-${UserState.getInstance().getWidgetId()}`;
  /** Otherwise all symbols of the area are found before anything is typed. */
  needsText = true;

  private readonly searchService = inject(VeltaSearchService);
  private readonly wanted = signal<Wanted | null>(null);
  /** Kept while the search is open, so that rows are there at once when a letter is deleted. */
  private readonly answers = signal<ReadonlyMap<string, SearchAnswer>>(new Map());
  private readonly waiting = signal(false);
  /** The wanted text has changed, or has been answered. */
  private readonly changes = new Subject<void>();
  private pending: { readonly token: string; readonly page: number } | undefined;
  private askers = 0;
  private typing: ReturnType<typeof setTimeout> | undefined;
  private silence: ReturnType<typeof setTimeout> | undefined;

  readonly isWaiting = this.waiting.asReadonly();
  /** Null until the present text has been answered. */
  readonly result = computed(() => this.answers().get(this.wanted()?.key ?? '') ?? null);
  /** The same, but rows of the text before stay until there are new ones. */
  readonly shown = linkedSignal<{ result: SearchAnswer | null; isOpen: boolean }, SearchAnswer | null>({
    source: () => ({ result: this.result(), isOpen: !!this.wanted() }),
    computation: ({ result, isOpen }, previous) => result ?? (isOpen ? (previous?.value ?? null) : null),
  }).asReadonly();

  constructor() {
    this.searchService
      .getSearchResultResponseStream()
      .pipe(takeUntilDestroyed())
      .subscribe(result => {
        this.take(result);
      });
    inject(DestroyRef).onDestroy(() => {
      this.stop();
      this.changes.complete();
    });
  }

  /** A text is looked up when the user pauses; what he chooses beside it, at once. */
  search(text: string, area: SearchArea, isTyping = true): void {
    const query = searchText(text.trim());
    const key = JSON.stringify([query, area]);
    if (key === this.wanted()?.key && !this.result()?.hasFailed) return;
    this.stop();
    const isWanted = !!query || !this.needsText;
    this.wanted.set(isWanted ? { key, query, area } : null);
    if (!this.result()?.pageCount) this.forget(key);
    if (isWanted && !this.result()) this.start(isTyping ? TimeIntervals.SearchPause : 0);
    this.changes.next();
  }

  /** Forgets everything: the next search may be another one. */
  close(): void {
    this.stop();
    this.wanted.set(null);
    this.answers.set(new Map());
    this.changes.next();
  }

  /** Asks for the next page, or once more for one that has not come. Who asks so wants to see it, not the first of it. */
  more(): void {
    if (this.waiting()) return;
    this.askers++;
    this.ask(this.result()?.pageCount ?? 0);
  }

  /**
   * The answer to the present text as soon as it is there, however late; nothing when the text changes before, or when
   * somebody else asks. A search that has failed is tried again.
   */
  async answered(): Promise<SearchAnswer | null> {
    const wanted = this.wanted();
    const asker = ++this.askers;
    const isOpen = () => wanted === this.wanted() && !this.hasAnswer();
    if (wanted && isOpen() && !(this.pending && this.waiting())) this.ask(0);
    while (this.pending && isOpen()) await firstValueFrom(this.changes, { defaultValue: undefined });
    return wanted === this.wanted() && asker === this.askers ? this.result() : null;
  }

  private hasAnswer(): boolean {
    const result = this.result();
    return !!result && (!result.hasFailed || result.symbols.length > 0);
  }

  private start(delayMs: number): void {
    this.waiting.set(true);
    if (!delayMs) this.ask(0);
    else {
      this.typing = setTimeout(() => {
        this.ask(0);
      }, delayMs);
    }
  }

  private stop(): void {
    clearTimeout(this.typing);
    clearTimeout(this.silence);
    this.pending = undefined;
    this.waiting.set(false);
  }

  private ask(page: number): void {
    const wanted = this.wanted();
    if (!wanted) return;
    this.stop();
    const token = `${this.token}~${++lastRequest}`;
    this.pending = { token, page };
    this.waiting.set(true);
    this.silence = setTimeout(() => {
      this.keep(this.failed());
    }, TimeIntervals.TenSeconds);
    const parameters = { ...wanted.area, query: wanted.query, pageCount: page };
    this.searchService.requestTCLSearchResults({ token }, parameters, () => {});
  }

  /** Only the latest request counts, also when its answer is late. */
  private take({ TKN, SYMS, NOR, searchType }: SearchResult): void {
    const { pending } = this;
    if (!pending || TKN?.[1] !== pending.token) return;
    this.pending = undefined;
    if (searchType === undefined) {
      this.keep(this.failed());
      return;
    }
    const former = pending.page ? (this.result()?.symbols ?? []) : [];
    const found = Array.isArray(SYMS) ? SYMS.filter(isSymbol) : [];
    const symbols = withoutRepeats([...former, ...found]);
    const total = found.length && typeof NOR === 'number' ? NOR : symbols.length; // an empty page is the last one
    this.keep({ symbols, total, pageCount: pending.page + 1, hasFailed: false });
  }

  private failed(): SearchAnswer {
    return { ...(this.result() ?? NOTHING), hasFailed: true };
  }

  private keep(answer: SearchAnswer): void {
    const key = this.wanted()?.key;
    if (!key) return;
    clearTimeout(this.silence);
    this.waiting.set(false);
    this.answers.update(answers => new Map(answers).set(key, answer));
    this.changes.next();
  }

  private forget(key: string): void {
    this.answers.update(answers => new Map([...answers].filter(([other]) => other !== key)));
  }
}

function withoutRepeats(symbols: readonly FoundSymbol[]): readonly FoundSymbol[] {
  const byKey = new Map<SymbolKey, FoundSymbol>();
  for (const symbol of symbols) {
    const key = symbolKey(symbol.exchangeCode, symbol.symbolCode);
    if (!byKey.has(key)) byKey.set(key, symbol);
  }
  return [...byKey.values()];
}

function isSymbol(value: unknown): value is FoundSymbol {
  const { exchangeCode, symbolCode } = (value ?? {}) as Partial<FoundSymbol>;
  return typeof exchangeCode === 'string' && typeof symbolCode === 'string';
}
