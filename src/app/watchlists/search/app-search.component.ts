/*
 * Turns typed text, a choice of markets and a chip into searches, and hands the symbol chosen to
 * whoever opened it. What the opener wants is read from the address and the popup data, and sets
 * the limits, the filters and whether all is listed without any text. Each change goes through
 * lookUp, and the result signal of QuickSymbolSearch then feeds the rows, the mark and the text
 * for the news. A dialog returns the symbol by closing with it; a page first navigates back and
 * then sends a notification.
 */
import {
  Component,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  linkedSignal,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { symbolKey } from '@protocol/price/symbol-key';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SearchType } from '@app/constants/market-screens';
import { NotificationTypes } from '@app/core/events/notification-types';
import { getTypeBasedOnTCLLevel } from '@app/core/formatting/instrument-type';
import { SharedWatchlist } from '@app/core/preferences/shared-watchlists.service';
import {
  CountryCodePipe,
  DisplayExchangeCodePipe,
  SubmarketsDisplayCodePipe,
} from '@app/stores/formatting/symbol-pipes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { TypedAhead } from '@app/widget-framework/component-util/typed-ahead.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { FoundSymbol, QuickSymbolSearch } from '@app/widget-framework/symbol-search-field/quick-symbol-search';
import { SearchChip, SearchScope } from '@app/widget-framework/symbol-search-field/search-scope.service';
import { AddToWatchlist } from '@app/widget-framework/watchlist-menu/add-to-watchlist.service';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { FilterFieldComponent } from '../page/filter-field.component';
import { FoundNewsComponent } from './found-news.component';
import { readOpening } from './search-opening';
import { injectSources } from './search-sources';

/** Finds a symbol of any market for whoever has opened it: in a dialog, on phones as a page. */
@Component({
  selector: 'app-search',
  imports: [
    CountryCodePipe,
    DataStateComponent,
    DisplayExchangeCodePipe,
    FilterFieldComponent,
    FlagComponent,
    FoundNewsComponent,
    IconButtonComponent,
    IconComponent,
    MatMenuModule,
    SubmarketsDisplayCodePipe,
  ],
  templateUrl: './app-search.component.html',
  styleUrl: './app-search.component.scss',
  providers: [CountryCodePipe, DisplayExchangeCodePipe, QuickSymbolSearch],
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class AppSearchComponent extends BaseWidgetComponent {
  private readonly addToWatchlist = inject(AddToWatchlist);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly scope = inject(SearchScope);
  private readonly sourcesOf = injectSources();
  private readonly typedAhead = inject(TypedAhead);
  protected readonly search = inject(QuickSymbolSearch);

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  private readonly rows = viewChildren<ElementRef<HTMLElement>>('row');

  /**
   * Where both carry the same name, the popup data win over the address.
   */
  protected readonly opening = computed(() => readOpening({ ...this.queryParams, ...this.popupData }));
  protected readonly sources = computed(() => this.sourcesOf(this.scope.markets(this.opening().limits)));
  /**
   * Goes back to the first source whenever the list of sources is computed anew, so a choice can't
   * outlive the list that it came from.
   */
  protected readonly selectedSource = linkedSignal(() => this.sources()[0]?.id);
  protected readonly chips = computed(() => this.scope.chips(this.opening().limits));
  protected readonly selectedChip = linkedSignal(() => this.chips()[0]);
  /** The customer looks at the news in place of the symbols. */
  protected readonly showsNews = signal(false);
  protected readonly text = signal('');
  protected readonly isAsked = computed(() => !!this.text() || this.opening().listsAll);
  /** News are looked up at the same pauses as symbols. */
  protected readonly answeredText = linkedSignal<string | undefined, string>({
    // Undefined as long as there is no result, which makes the computation keep the text before.
    // With 'ab' answered and 'abc' typed, this stays 'ab' until the result for 'abc' is there.
    source: () => (this.search.result() ? this.text() : undefined),
    computation: (answered, previous) => answered ?? previous?.value ?? '',
  });
  /** Enter takes this row. */
  protected readonly marked = signal(0);
  protected readonly hasMore = computed(() => {
    const { symbols, total, hasFailed } = this.search.result() ?? { symbols: [], total: 0, hasFailed: false };
    return !hasFailed && symbols.length < total;
  });
  protected readonly failure = computed(() => ({ kind: 'refused', reason: this.texts.SEARCH_FAILED }) as const);

  constructor() {
    super();
    // The token and the need for text must be set before takeField runs, since that may start the
    // first search at once.
    this.search.token = this.opening().token;
    this.search.needsText = !this.opening().listsAll;
    // The input is a required view child and can't be read until the view has been rendered.
    afterNextRender(() => {
      this.takeField();
    });
  }

  protected onSearchValueChange(text: string): void {
    this.text.set(text.trim());
    // Only typing is passed on as such; a choice of source or chip is searched without that sign.
    this.lookUp(true);
  }

  protected onSelectSource(id: string): void {
    this.selectedSource.set(id);
    this.lookUp();
  }

  protected onSelectSearchItem(chip: SearchChip): void {
    this.selectedChip.set(chip);
    // Chips narrow the symbols, so choosing one also leads back from the news to them.
    this.showsNews.set(false);
    this.lookUp();
  }

  /** Moves the mark, not past the first and the last row. */
  protected move(event: Event, step: 1 | -1): void {
    // Comes before the checks, so the browser's own response to the event is held back even when
    // the mark can't move.
    event.preventDefault();
    if (this.showsNews()) return;
    const count = this.search.result()?.symbols.length ?? 0;
    const next = this.marked() + step;
    // With five rows the mark stays between 0 and 4. Without a result the count is 0 and nothing
    // moves.
    if (next < 0 || next >= count) return;
    this.marked.set(next);
    this.rows()[next]?.nativeElement.scrollIntoView({ block: 'nearest' });
  }

  /** The marked row; before the answer to the present text is there, the first one that it will bring. */
  protected async takeMarked(event?: Event): Promise<void> {
    event?.preventDefault();
    if (this.showsNews()) return;
    // Settled before the wait below, so the mark can't change the choice while the answer is under
    // way. With no result yet, the mark says nothing about the coming rows.
    const index = this.search.result() ? this.marked() : 0;
    const symbol = (await this.search.answered())?.symbols[index];
    if (symbol) await this.onSelectItem(symbol);
  }

  /** A phone first returns to whoever has asked. */
  protected async onSelectItem(data: FoundSymbol): Promise<void> {
    this.search.close();
    if (this.dialogPlace.dialogRef) {
      this.closeDialog(data);
      return;
    }
    // Read before going back, because the opening is computed from the query parameters, which the
    // navigation can change.
    const { searcher } = this.opening();
    await this.navigationService.backToParent();
    // Puts the notification off to a later task, which gives the page returned to a turn to begin
    // listening.
    setTimeout(() => {
      this.notificationService.notify(NotificationTypes.AppSearch, { searcher, type: SearchType.SymbolSearch, data });
    });
  }

  protected watchlistsFor(symbol: FoundSymbol): readonly SharedWatchlist[] {
    // Levels that the symbol lacks count as 0 in the choice of lists.
    const { tcl1 = 0, tcl2 = 0 } = symbol;
    return isBond(symbol)
      ? this.addToWatchlist.listsForBond({ tcl1, tcl2 })
      : this.addToWatchlist.listsFor({ tcl1, tcl2 });
  }

  protected onAddToWatchlist(list: SharedWatchlist, { exchangeCode, symbolCode, assetClass }: FoundSymbol): void {
    this.addToWatchlist.addQuietly(list, { exgStock: symbolKey(exchangeCode, symbolCode), assetClass });
  }

  protected iconOf(symbol: FoundSymbol): string {
    return `assets/images/${this.priceHelperService.getAssetClassIconFromTCL(symbol)}.svg`;
  }

  /**
   * Takes over what was typed before the field was there. Without such text, a search starts only
   * if the opener lists everything.
   */
  private takeField(): void {
    const field = this.field().nativeElement;
    const { text, isEntered } = this.typedAhead.take();
    field.focus();
    if (!text) {
      if (this.opening().listsAll) this.lookUp();
      return;
    }
    // Setting the value from code raises no input event, so the handler is called by hand.
    field.value = text;
    this.onSearchValueChange(text);
    // Enter was pressed ahead of time as well; takeMarked waits for the answer and takes its first
    // row.
    if (isEntered) void this.takeMarked();
  }

  private lookUp(isTyping = false): void {
    const { limits, filters } = this.opening();
    // The id of a source can hold several markets: 'A,B', as injectSources joins them for the
    // entry for all, becomes A and B, and a single market becomes a list of one.
    const area = this.scope.area(limits, this.selectedSource()?.split(','), this.selectedChip());
    // The new answer may have fewer rows than the old mark, so each search starts at the top.
    this.marked.set(0);
    // The filters are spread last and would win over an entry of the area with the same name.
    this.search.search(this.text(), { ...area, ...filters }, isTyping);
  }
}

function isBond(symbol: FoundSymbol): boolean {
  return getTypeBasedOnTCLLevel(symbol) === InstrumentTypeKey.FixedIncome;
}
