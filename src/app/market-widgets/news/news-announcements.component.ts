/*
 * Lists the headlines of the place that `findPlace` works out from mode, type, symbol and
 * exchange. `NewsChoices` holds the filter for that place, and `FoundHeadlines` takes both and
 * supplies the items, so a change of symbol, exchange or filter reaches the list through signals.
 * Only the renewal and the next page on scrolling are asked for by hand. The filter calls back
 * through `onClickSearch`, `resetFilteredData` and `handleSymbolNotification`, and in the embedded
 * mode the open item goes out through `selectedChanged`.
 */
import { Component, computed, effect, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import { interval, timer } from 'rxjs';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { TimeIntervals } from '@app/config/time-intervals';
import { NewsType } from '@app/constants/news';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { compareArrays } from '@app/core/formatting/values';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { CLOCK } from '@app/core/platform/browser';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { NewsAnnouncementEntity } from '@app/stores/market-data/news/news-announcement-entity';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isolateDay } from '@app/core/formatting/isolate';
import { Articles } from '@app/widget-framework/component-util/articles.service';
import { HeadlineListComponent } from '@app/widget-framework/news-list/headline-list.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { walkArticles } from '@app/widget-framework/shared-controls/walk-articles';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { FoundHeadlines } from '@app/stores/market-data/news/found-headlines';
import { NewsAnnouncementsFilterComponent } from './news-announcements-filter.component';
import { NewsChoices } from './news-choices';
import { NewsChoice, NewsPlace, firstNewsDay } from '@app/stores/market-data/news/news-question';

/** How close to its end a list is scrolled before more of it is asked for. */
const END_PX = 200;

/** The news of a symbol, of a market or of all markets, or the announcements of an exchange, as a list of cards. */
@Component({
  selector: 'app-news-announcements',
  imports: [
    HeadlineListComponent,
    IconButtonComponent,
    MatFormField,
    MatOption,
    MatSelect,
    MatSelectTrigger,
    NewsAnnouncementsFilterComponent,
    SelectFieldComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './news-announcements.component.html',
  styleUrl: './news-announcements.component.scss',
})
export class NewsAnnouncementsComponent extends BaseWidgetComponent {
  /**
   * Outranks `type`: with announcements chosen here, `findPlace` doesn't look at `type`.
   */
  readonly mode = input(NewsType.News);
  readonly type = input<NewsType.MarketNews | NewsType.CompanyNews | NewsType.MarketOverviewNews>(NewsType.CompanyNews);
  /** The list stands beside the text of an item, which the screen around shows. */
  readonly isEmbededMode = input(false);
  /**
   * Emitted only in the embedded mode, and with undefined when the list is empty.
   */
  readonly selectedChanged = output<NewsAnnouncementEntity | undefined>();

  private readonly articles = inject(Articles);
  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly pageClock = inject(PageClock);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly viewAccess = inject(ViewAccess);

  readonly isAnnMode = computed(() => this.mode() === NewsType.Ann);
  readonly isClickedOnFilter = signal(false);
  /** Whose announcements alone are shown. */
  readonly searchSelectedSymbol = signal<SymbolPair | undefined>(undefined);
  /** After each the buttons that began it are gone. */
  private readonly searches = signal(0);
  /** None until it is clear with which one the customer stays. */
  private readonly symbol = signal<SymbolPair | undefined>(undefined);

  /** An area of a workspace has room for a few of them. */
  protected readonly hasAllView = computed(() => !!this.outletId && this.viewAccess.canOpen(WidgetTypes.NewsAnn));
  protected readonly exchangeList = computed(() =>
    this.userState.nonVirtualExchangeList.map(value => ({
      value,
      viewValue: this.exchangeDataStore.getOrAddExchange(value).live().longDesc,
    })),
  );
  protected readonly selectedExchange = computed(() => this.pageClock.chosenExchange);
  /**
   * Undefined while there is nothing to ask for: no symbol settled on, or no exchange. Fields are
   * initialised in order, so this has to stand above `choices`, and both above `found`, which is
   * built from them.
   */
  private readonly place = computed(() => this.findPlace());
  readonly choices = new NewsChoices(this.place);
  protected readonly found = new FoundHeadlines(this.place, this.choices.current);

  protected readonly sources = computed(() => [
    { value: '', viewValue: this.texts.APP_SEARCH_ALL_SOURCES },
    ...this.priceMasterDataStore.getNewsSources().map(({ id, description }) => ({ value: id, viewValue: description })),
  ]);
  protected readonly cat = computed(() => this.priceMasterDataStore.getNewsCategories());
  /** Whose news they are, where that is one symbol. */
  readonly shownSymbol = computed(() => {
    // Read from `exgStock` and not from `symbol`, which is empty during the wait in
    // `onSymbolChange`; otherwise the name would go with it.
    const ofCompany = this.type() === NewsType.CompanyNews ? this.exgStock : undefined;
    const symbol = this.isAnnMode() ? this.searchSelectedSymbol() : ofCompany;
    return symbol && this.priceHelperService.getDisplaySymbolExchangeCode(...symbol);
  });
  /**
   * The symbol is asked for separately because it is kept here and not in `choices`.
   */
  protected readonly isFilteredData = computed(() => this.choices.isFiltered() || !!this.searchSelectedSymbol());
  /** Says since when there is nothing, unless only some of it was looked for. */
  protected readonly emptyText = computed(() => {
    const { categories, countries } = this.choices.current();
    // Kept categories and countries narrow the list without counting as a filter. With category 9
    // kept and the filter reset, `isFilteredData` is false, yet an empty list says nothing about
    // the other categories.
    if (this.isFilteredData() || categories?.length || countries?.length) return this.texts.NOTHING_SUITS_FILTER;
    const day = this.dateTexts.getStringDate(firstNewsDay(this.clock.now()), dateTimeFormats.defaultDateFormat);
    return (this.isAnnMode() ? this.texts.NO_ANNOUNCEMENTS_SINCE : this.texts.NO_NEWS_SINCE).replace(
      '|DATE|',
      isolateDay(day),
    );
  });

  /** The item whose text stands beside the list. */
  protected readonly opened = linkedSignal<readonly NewsAnnouncementEntity[], NewsAnnouncementEntity | undefined>({
    source: this.found.items,
    // Keeps the open item as long as the same object is in the list, else opens the first one, or
    // none if the list is empty. It goes by identity, not by id: an equal item in a new object
    // counts as another, and the text beside the list would jump to the first.
    computation: (items, previous) => items.find(item => item === previous?.value) ?? items[0],
  });

  constructor() {
    super();
    keepFocus(this.searches, 'button[aria-expanded]');
    effect(() => {
      // Only `opened` is tracked. The mode and whatever the listeners read while handling the
      // event lie within `untracked`, so they don't make the effect run again.
      const item = this.opened();
      untracked(() => {
        if (this.isEmbededMode()) this.selectedChanged.emit(item);
      });
    });
  }

  /** The customer has looked for a symbol. */
  handleSymbolNotification({ exchangeCode, symbolCode }: SymbolReference): void {
    if (this.isAnnMode()) {
      // Has to come before the symbol is set, since it clears `searchSelectedSymbol`. The other
      // way round, the list would show the whole exchange instead of the symbol looked for.
      this.onSelectedExchangeChange(exchangeCode);
      this.searchSelectedSymbol.set([exchangeCode, symbolCode]);
    } else {
      this.changeSymbol([exchangeCode, symbolCode]);
    }
  }

  onClickSearch(choice: NewsChoice): void {
    this.choices.search(choice);
    this.closeFilter();
  }

  resetFilteredData(): void {
    this.searchSelectedSymbol.set(undefined);
    this.choices.reset();
    this.closeFilter();
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  protected override onViewAppear(): void {
    // The preferences come before the renewal, so that it asks with what is kept now; they may
    // have changed while the view was out of sight.
    this.choices.readPreferences();
    this.found.renew();
    // The timer is bound to the time in view. Each appearance starts a new one, so without this
    // they would add up and go on asking for a hidden list.
    this.untilHidden(
      interval(TimeIntervals.OneMinute).subscribe(() => {
        this.found.renew();
      }),
    );
  }

  protected override onSymbolChange(_previous: SymbolPair | undefined, current: SymbolPair): void {
    // Emptied at once, which leaves company news without a place: the old headlines must not stand
    // under the new name during the wait.
    this.symbol.set(undefined);
    // Who runs through a list with the arrow keys asks for the news of the last symbol only.
    this.untilNextSymbol(
      timer(TimeIntervals.ThreeHundredMSeconds).subscribe(() => {
        // Reached only if no other symbol has come in the meantime. Of three symbols chosen 100 ms
        // apart, only the third gets here, 300 ms after it was chosen.
        this.symbol.set(current);
      }),
    );
  }

  protected onSelectedExchangeChange(exchangeCode: string): void {
    // A symbol belongs to its exchange, so it can't stay when another one is chosen.
    this.searchSelectedSymbol.set(undefined);
    this.userState.defaultExchange = exchangeCode;
  }

  /** Once he has closed the list, not with each tick. */
  protected onChangeCategory(categories: readonly string[]): void {
    // Closing the list with the same categories begins no new search. Having no categories at all
    // and having an empty list of them count as the same.
    if (!compareArrays(categories, this.choices.current().categories ?? [], true)) this.choices.choose({ categories });
  }

  protected onScroll({ target }: Event): void {
    const { scrollHeight, scrollTop, clientHeight } = target as HTMLElement;
    // What is left below the visible part: at a height of 2000, scrolled to 1250 with 600 in view,
    // 150 remain, so more is asked for. Each scroll event in that range gets here, so
    // `loadNextPage` has to bear being called repeatedly.
    if (scrollHeight - scrollTop - clientHeight < END_PX) this.found.loadNextPage();
  }

  /** All news of the day, in a tab of their own. */
  protected loadAllView(): void {
    this.navigationService.openPage(WidgetTypes.NewsAnn);
  }

  protected openDetailView(item: NewsAnnouncementEntity): void {
    this.opened.set(item);
    // Beside a text, setting `opened` is enough, as the effect in the constructor tells the screen
    // around. A phone opens the item through `articles` even in the embedded mode. The list goes
    // along for the way to the items beside it.
    if (this.isMobileDevice || !this.isEmbededMode()) this.articles.open(item, this.found.items());
  }

  /** Beside the text of an item, the arrow keys lead from one to the next. */
  protected hotKeys(event: KeyboardEvent): void {
    // Sets `opened` as a click does, so the effect passes the item on. Outside the embedded mode
    // the keys are left alone.
    if (this.isEmbededMode()) this.opened.set(walkArticles(event, this.found.items(), this.opened()));
  }

  private closeFilter(): void {
    this.isClickedOnFilter.set(false);
    // A count and not a flag, so that each closing is a change of its own that `keepFocus` can
    // react to, even when the filter is closed twice in the same way.
    this.searches.update(count => count + 1);
  }

  private findPlace(): NewsPlace | undefined {
    const exchangeCode = this.selectedExchange();
    const type = this.isAnnMode() ? NewsType.Ann : this.type();
    switch (type) {
      case NewsType.MarketNews:
        return { type };
      case NewsType.CompanyNews: {
        // The symbol after the wait, not `exgStock`: this is what holds the question back until
        // the customer stays with one.
        const symbol = this.symbol();
        return symbol && { type, symbol };
      }
      case NewsType.MarketOverviewNews:
        return exchangeCode ? { type, exchangeCode } : undefined;
      case NewsType.Ann:
        // The symbol may be undefined, which stands for the announcements of the whole exchange.
        // Without an exchange there is no place, even if a symbol is set.
        return exchangeCode ? { type, exchangeCode, symbol: this.searchSelectedSymbol() } : undefined;
    }
  }
}
