/*
 * Runs a list of the store, from the filters to the cards or the table. Filters, order, view and
 * language are combined into one computed question, and a watcher sends it to ProductPages
 * whenever its content changes, so handlers only set state and need not load anything.
 * ProductFilters and ProductPages are provided here, which gives each page its own and lets the
 * filter panel share them. On mobile devices the state of the page is left behind on destruction
 * and restored on the next visit.
 */
import {
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { InvestmentKind, StoreMasterDataType } from '@app/constants/investment-store';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { Layers } from '@app/core/navigation/layers.service';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { SymbolSearch } from '@app/widget-framework/component-util/symbol-search.service';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { retryWithLine } from '@app/widget-framework/data-state/retry-with-line';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { ReachedDirective } from '@app/widget-framework/shared-controls/reached.directive';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { ProductActions } from '../actions/product-actions';
import { StoreItemCardComponent } from '../cards/store-item-card.component';
import { LeftLists } from './left-lists.service';
import { ProductFilters } from './product-filters.service';
import { listOfView } from './product-list';
import { ProductPages, ProductQuestion } from './product-pages.service';
import { searchOptions } from './search-options';
import { SortedBy, sortedBy, usualOrder } from './sorted-by';
import { StoreWatchlistFilterComponent } from './store-watchlist-filter.component';
import { StoreWatchlistGridComponent } from './store-watchlist-grid.component';

/**
 * The sizes are part of the question, so a switch between cards and table loads the products
 * again.
 */
const GridWatchlistPageSize = 20;
const CardWatchlistPageSize = 12;
/** Several changes of the filters in a row are one question. */
const REST_MS = 150;

/** A list of the investment store: all products or those of one kind, as cards or as a table. */
@Component({
  selector: 'app-store-watchlist-page',
  imports: [
    ChoiceFieldComponent,
    DataStateComponent,
    IconButtonComponent,
    IconComponent,
    PagerComponent,
    ReachedDirective,
    SelectFieldComponent,
    StoreItemCardComponent,
    StoreWatchlistFilterComponent,
    StoreWatchlistGridComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './store-watchlist-page.component.html',
  styleUrl: './store-watchlist-page.component.scss',
  providers: [ProductFilters, ProductPages],
})
export class StoreWatchlistPageComponent extends BaseWidgetComponent {
  private readonly actions = inject(ProductActions);
  private readonly injector = inject(Injector);
  private readonly leftLists = inject(LeftLists);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly store = inject(StoreWatchListDataStore);
  private readonly symbolSearch = inject(SymbolSearch);
  protected readonly filters = inject(ProductFilters);
  protected readonly pages = inject(ProductPages);
  private readonly scrolled = viewChild<ElementRef<HTMLElement>>('scrolled');

  /**
   * The remembered setting opens the filters at the start, except on mobile devices, where they
   * begin closed.
   */
  protected readonly isExpandMode = signal(this.store.filterSettings.isFiltersExpanded && !this.isMobileDevice);
  protected readonly isListView = signal(this.store.filterSettings.isListViewOn);
  /** The page is gone from the document before it is destroyed. */
  protected scrollTop = 0;
  /**
   * Stays undefined until somebody chooses, so that the order follows the kind of the list: "_ytm"
   * for fixed income, "_return1Y" for the rest, both from the highest down.
   */
  private readonly chosenOrder = signal<SortedBy | undefined>(undefined);
  protected readonly sort = computed(() => this.chosenOrder() ?? usualOrder(this.filters.list().kind));

  /** Who comes from a provider reads whose products these are. */
  protected readonly title = computed(() => {
    // A list of one kind keeps its own title even when a provider is chosen; only the list of all
    // products takes the provider's name.
    const { _manager: manager } = this.filters.choices().codes;
    if (manager && !this.filters.list().kind) {
      return this.priceHelperService.getDisplayDescription(manager, StoreMasterDataType.storeManagers);
    }
    // When no view has the id of this widget, the title of the full list is used.
    const [, view = viewList[WidgetTypes.StoreList]] =
      Object.entries(viewList).find(([id]) => id === this.widgetId) ?? [];
    return this.texts[view.tooltip];
  });
  protected readonly countText = computed(() => this.withCount(this.texts.NUMBER_OF_PRODUCTS));
  protected readonly showText = computed(() => this.withCount(this.texts.SHOW_PRODUCTS));
  protected readonly filterText = computed(() => {
    const count = this.filters.count();
    return count ? this.texts.FILTER_COUNT.replace('|COUNT|', String(count)) : this.texts.FILTER;
  });
  /**
   * The yield to maturity is offered for fixed income alone, even if it is published for another
   * list.
   */
  protected readonly sortColumns = computed(() => {
    const columns = (this.filters.filters()?.SORT ?? []).filter(
      ({ ID }) => ID !== '_ytm' || this.filters.list().kind === InvestmentKind.FIXED_INCOME,
    );
    const { column: ID, label } = this.sort();
    // The table can sort by a column that the published orders lack. Such an order brings its
    // label and is added at the end, so the field can show it. Orders without a label are taken as
    // listed.
    const isListed = !label || columns.some(column => column.ID === ID);
    return [...columns, ...(isListed ? [] : [{ ID, label }])].map(column => ({
      value: column.ID,
      viewValue: this.localizationService.language[column.label] ?? column.label,
    }));
  });
  protected readonly views = computed(() => [
    { value: false, viewValue: this.texts.CARDS, icon: 'layout-grid' },
    { value: true, viewValue: this.texts.GRID, icon: 'table-2' },
  ]);
  protected readonly paginationData = computed(() =>
    countedPages(this.pages.currentPage(), GridWatchlistPageSize, this.pages.numberOfRecords()),
  );
  protected readonly searchOptions = computed(() => searchOptions(this.filters.list().type, this.userState));
  /**
   * Only what is read here can trigger a new request. The page number is not part of it, so any
   * change starts over while turnPage asks for other pages of the same question.
   */
  private readonly question = computed((): ProductQuestion => ({
    query: this.filters.query(),
    sharia: this.filters.sharia(),
    regions: this.filters.regions(),
    sortBy: this.sort().column,
    sortOrder: this.sort().isAscending ? '1' : '0',
    pageSize: this.isListView() ? GridWatchlistPageSize : CardWatchlistPageSize,
    language: this.localizationService.activeLanguageCode,
  }));

  constructor() {
    super();
    whileInView(release => {
      const question = this.question();
      // Read without tracking, as asking changes this state and would otherwise run the watcher
      // again. A lost answer counts as no former question, so the same one may be asked again at
      // once.
      const former = untracked(() => (this.pages.isLost() ? undefined : this.pages.question));
      // Compared by content, because the computed builds a new object each time. A filter set and
      // taken back within the delay ends here: its timer has been cleared and nothing is sent.
      if (JSON.stringify(question) === JSON.stringify(former)) return;
      // The first question goes out without the delay; later ones wait 150 ms, and each change in
      // that time replaces the one before.
      const timer = setTimeout(
        () => {
          this.pages.ask(question);
        },
        former ? REST_MS : 0,
      );
      release(() => {
        clearTimeout(timer);
      });
    });
    whileInView(() => {
      this.filters.askForBounds();
    });
    retryWithLine(this.pages.state, () => {
      this.pages.askAgain();
    });
    // The callback toggles, which closes the filters, as they are followed only while they are
    // open on a mobile device.
    inject(Layers).follow(
      () => this.isMobileDevice && this.isExpandMode(),
      () => {
        this.toggleFilters();
      },
    );
  }

  /**
   * The order matters. The list comes first, since its type is needed to find the state left
   * behind. The provider is chosen before the restoring, so that restored choices have the last
   * word, and the loading comes at the end.
   */
  protected override onInit(): void {
    this.filters.list.set(listOfView(this.widgetId));
    if (this.manager) this.filters.choose('_manager', this.manager);
    if (this.isMobileDevice) this.restore();
    void this.filters.load();
  }

  protected override onDestroy(): void {
    const { shown } = this.pages;
    // Without pages that were shown there is nothing worth coming back to.
    if (!this.isMobileDevice || !shown) return;
    const { _manager } = this.filters.choices().codes;
    this.leftLists.leave(this.filters.list().type, {
      manager: _manager === this.manager ? this.manager : undefined,
      filters: this.filters.filters(),
      choices: this.filters.choices(),
      sort: this.sort(),
      pages: shown,
      scrolled: this.scrollTop,
    });
  }

  /** Who comes from a provider wants his products alone. */
  private get manager(): string | undefined {
    // Anything but a string counts as no provider.
    const manager: unknown = this.queryParams['manager'];
    return typeof manager === 'string' ? manager : undefined;
  }

  private restore(): void {
    const left = this.leftLists.find(this.filters.list().type, this.manager);
    if (!left) return;
    this.filters.restore(left.filters, left.choices);
    this.chosenOrder.set(left.sort);
    this.pages.showAgain(left.pages);
    // The list can be scrolled only once the restored products are in the document. The injector
    // is passed because this runs outside the constructor, where afterNextRender finds none.
    afterNextRender(
      () => {
        this.scrolled()?.nativeElement.scrollTo({ top: left.scrolled });
      },
      { injector: this.injector },
    );
  }

  protected toggleFilters(): void {
    this.isExpandMode.update(isExpanded => !isExpanded);
    // Kept in the store as well, as the next list page reads it when it is created.
    this.store.filterSettings.isFiltersExpanded = this.isExpandMode();
  }

  protected show(isListView: boolean): void {
    this.isListView.set(isListView);
    this.store.filterSettings.isListViewOn = isListView;
  }

  protected sortByColumn(column: string): void {
    // Begins in the usual direction of the column and carries no label, as the column was picked
    // from the offered orders.
    this.chosenOrder.set(sortedBy(column));
  }

  protected changeOrder(sort: SortedBy): void {
    this.chosenOrder.set(sort);
  }

  protected turnPage(step: 1 | -1): void {
    // The number passed runs one behind currentPage: on page 3 a step of 1 passes 3 and a step of
    // -1 passes 1. The limits are not checked here.
    this.pages.ask(this.question(), this.pages.currentPage() - 1 + step);
  }

  /** Among the products of this list, to open one of them. */
  protected invokeSymbolSearch(): void {
    void this.symbolSearch.openDialog(undefined, this.searchOptions(), product => {
      this.actions.openProfile(product);
    });
  }

  private withCount(text: string): string {
    // Only the first placeholder in the text is replaced.
    return text.replace('|COUNT|', formatQtyValue(this.pages.numberOfRecords()));
  }
}
