/*
 * Lists research reports and opens the chosen one, beside the list or, on a mobile device, in a
 * view or browser of its own. The fields write to `filter`; only a search or a restored state
 * copies it to `searched`, from which `question` is computed. While the widget is in view, the
 * store is asked with that question, and state, list, next page and selection are read back from
 * the store's answer to it. A widget for a single category goes the same way with the first
 * filter, without restoring a kept one.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { OrderSides } from '@protocol/codes/orders';
import { UserSettings } from '@app/config/user-settings';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { CLOCK } from '@app/core/platform/browser';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ResearchDataStore } from '@app/stores/market-data/research/research-data-store';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { ResearchReportEntity } from '@app/stores/market-data/research/research-report-entity';
import { isolate } from '@app/core/formatting/isolate';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { OrderTickets } from '@app/widget-framework/order-tickets/order-tickets.service';
import { ProductObstacles } from '@app/widget-framework/order-tickets/product-obstacles.service';
import { ProductPurchases } from '@app/widget-framework/order-tickets/product-purchases.service';
import { ReachedDirective } from '@app/widget-framework/shared-controls/reached.directive';
import { walkArticles } from '@app/widget-framework/shared-controls/walk-articles';
import { ContentDisplayBoxComponent } from '@app/widget-framework/small-screens/content-display-box.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { categoryEntries } from './category-choice';
import { ReportFilter, firstFilter, reportQuestion, withoutUsualDays } from './report-filter';
import { ReportViewComponent } from './report-view.component';
import { ResearchFilterComponent } from './research-filter.component';
import { AdvisoryAction, ResearchRtaComponent } from './research-rta.component';

/** Of `initialCategory`: the whole page, with its filter. */
const EVERYTHING = 'ALL';
/**
 * Compared with === to the `cat` of a report, so it has to stay a string: a number 5 would match
 * nothing.
 */
const ADVISORY = '5';

/** What is kept until the next visit; days only where the customer has chosen them. */
type KeptFilter = Omit<ReportFilter, 'span'> & { readonly from?: number; readonly to?: number };

/** What analysts have written, and the report that is read beside it. */
@Component({
  selector: 'app-research-list',
  imports: [
    ContentDisplayBoxComponent,
    DataStateComponent,
    ReachedDirective,
    ReportViewComponent,
    ResearchFilterComponent,
    ResearchRtaComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './research-list.component.html',
  styleUrl: './research-list.component.scss',
})
export class ResearchListComponent extends BaseWidgetComponent {
  /** One category alone has no filter. */
  readonly initialCategory = input<string>();

  private readonly clock = inject(CLOCK);
  private readonly dateTexts = inject(DateTexts);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameAddresses = inject(FrameAddresses);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly obstacles = inject(ProductObstacles);
  private readonly orderTickets = inject(OrderTickets);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly productPurchases = inject(ProductPurchases);
  private readonly researchDataStore = inject(ResearchDataStore);

  /**
   * The input goes before the route's data, and without both it is the whole page. The route is
   * read as a snapshot, so a later change of its data alone does not compute this anew.
   */
  private readonly category = computed(() => {
    return this.initialCategory() ?? (this.route.snapshot.data['initialCategory'] as string | undefined) ?? EVERYTHING;
  });
  protected readonly hasFilter = computed(() => this.category() === EVERYTHING);
  /**
   * With a filter these come from the master data and may be empty until that is there; a single
   * category is its own only entry, without parts.
   */
  protected readonly categories = computed(() => {
    return this.hasFilter()
      ? categoryEntries(this.priceMasterDataStore.getResearchCategoryData())
      : [{ id: this.category(), longDesc: '', parts: [] }];
  });
  protected readonly markets = computed(() => this.userState.exchangeList);

  /** As it stands in the fields; the list follows with "Search". */
  protected readonly filter = signal(firstFilter);
  /**
   * Both signals begin with the same object; from then on they differ whenever a field has changed
   * and no search has followed.
   */
  protected readonly searched = signal(this.filter());
  /**
   * Reads `searched` and not `filter`, so that typing in the fields neither sends a request nor
   * empties the list.
   */
  private readonly question = computed(() =>
    reportQuestion(this.searched(), this.categories(), this.markets(), this.clock.now()),
  );
  /**
   * False only where categories are known and none is chosen. An empty list of categories counts
   * as true, so that reports can be asked for before the master data has come.
   */
  protected readonly hasCategory = computed(() => {
    const { CAT, SCAT } = this.question();
    return this.categories().length === 0 || [...(CAT ?? []), ...(SCAT ?? [])].length > 0;
  });
  protected readonly state = computed((): DataState => {
    return this.hasCategory() ? this.researchDataStore.reports.stateOf(this.question()) : 'none';
  });
  /**
   * Without a category, or before the store has a list, this is an empty array without a next
   * page, so that `reports` and `hasMore` need no check of their own.
   */
  private readonly found = computed(() => {
    this.state(); // with each answer there may be another list
    const list = this.hasCategory() ? this.researchDataStore.reports.find(this.question())?.live() : undefined;
    return { dataArray: list?.dataArray ?? [], nextPage: list?.nextPage };
  });
  protected readonly reports = computed(() => this.found().dataArray);
  protected readonly hasMore = computed(() => this.found().nextPage !== undefined);
  /** Only another search changes what is read. */
  protected readonly selectedReport = linkedSignal<
    { readonly search: ReportFilter; readonly first: ResearchReportEntity | undefined },
    ResearchReportEntity | undefined
  >({
    // `search` is compared by identity: more pages or a renewed list leave it the same object, and
    // the report being read stays. After a new search the first report is taken; if that is still
    // undefined because the answer is awaited, the empty previous value lets the first one in as
    // soon as it arrives.
    source: () => ({ search: this.searched(), first: this.reports()[0] }),
    computation: ({ search, first }, previous) =>
      previous?.source.search === search && previous.value ? previous.value : first,
  });

  constructor() {
    super();
    // also whoever comes back to the page: there may be new reports
    whileInView(() => {
      // Reads the question inside the callback, so that another search leads to another request
      // without a call from `onClickSearch`.
      if (this.hasCategory()) this.researchDataStore.getResearchData(this.question());
    });
    // prices of an advisory have the decimals of its share
    followSymbols(
      () =>
        this.reports()
          .filter(report => this.isAdvisory(report))
          .map(({ exchangeCode, symbolCode }) => [exchangeCode, symbolCode] as const),
      { feeds: () => [] },
    );
    // another customer or language begins anew
    whileInView(() => {
      if (this.state() === 'awaited') this.retry();
    });
  }

  handleSymbolNotification({ exchangeCode, symbolCode }: SymbolReference): void {
    // Changes the fields only; the list stays as it is until the next search.
    this.filter.update(filter => ({ ...filter, symbol: [exchangeCode, symbolCode] }));
  }

  /** What is found in the filter's own field. */
  onSymbolSearchSuccess(symbol: SymbolReference): void {
    this.handleSymbolNotification(symbol);
  }

  protected override onInit(): void {
    // A widget for one category stops here: a filter kept by the whole page must not narrow its
    // list, and it shows no field that a symbol could go to.
    if (!this.hasFilter()) return;
    void this.loadState<KeptFilter>(CacheKeys.researchComponentLatestResearch);
    this.listenForAppSearch();
  }

  protected override onLayoutUpdate(state: unknown): void {
    const kept = state as KeptFilter | undefined;
    if (!kept) return;
    const { from, to, ...choices } = kept;
    // The reverse of what `onClickSearch` saves: two times in milliseconds become dates again. If
    // either is missing, there is no span at all, never half of one.
    const span = from && to ? { fromDate: new Date(from), toDate: new Date(to) } : undefined;
    this.filter.set({ ...choices, span });
    // A restored filter counts as searched, otherwise the fields would show one choice and the
    // list another.
    this.searched.set(this.filter());
  }

  protected onClickSearch(): void {
    // Has to come before the copy below, so that the search, the fields and the saved state all
    // have the same days.
    this.filter.update(filter => withoutUsualDays(filter, this.clock.now()));
    // The copy is a new object even if nothing has changed, because a signal ignores a value that
    // is identical. So a repeated search also starts the selection anew.
    this.searched.set({ ...this.filter() });
    // `searched` is already set here, so the list is empty and its state is "none" while the
    // message shows. Returning before `saveState` leaves the last usable filter for the next
    // visit.
    if (!this.hasCategory()) {
      this.showSnackBar(this.texts.CHOOSE_A_CATEGORY, 'snack-fail');
      return;
    }
    const { span, ...choices } = this.filter();
    // Without a span this is undefined, and spreading it adds neither `from` nor `to` to what is
    // saved.
    const days = span && { from: span.fromDate.getTime(), to: span.toDate.getTime() };
    this.saveState({
      component: CacheKeys.researchComponentLatestResearch,
      values: { ...choices, ...days } satisfies KeptFilter,
    });
  }

  protected resetFilters(): void {
    this.filter.set(firstFilter);
    // Runs the search too, so that the reset reaches the list and replaces the kept filter.
    this.onClickSearch();
  }

  protected loadMore(): void {
    const page = this.found().nextPage;
    // Asks the same question for one further page; the result comes back through `found`. Without
    // a next page nothing is asked.
    if (page !== undefined) this.researchDataStore.reports.get(this.question(), [page]);
  }

  protected retry(): void {
    this.researchDataStore.getResearchData(this.question());
  }

  protected isAdvisory({ cat }: ResearchReportEntity): boolean {
    return cat === ADVISORY;
  }

  /** Such as "Technical research · 24-12-2026". */
  protected noteOf({ date, type }: ResearchReportEntity): string {
    // Only an existing date is wrapped. A missing one stays an empty text, which the filter below
    // drops, so that no separator is left over: a type alone gives "Technical research".
    const day = date ? isolate(this.dateTexts.formatDate(date, UserSettings.dateTime.defaultDateFormat)) : '';
    return [type, day].filter(Boolean).join(' · ');
  }

  protected canBuy({ exchangeCode, symbolCode }: ResearchReportEntity): boolean {
    return this.obstacles.canOrder(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live());
  }

  protected canSell(report: ResearchReportEntity): boolean {
    return this.orderTickets.canSell(report);
  }

  protected onReportChange(report: ResearchReportEntity): void {
    // On a mobile device nothing is selected: an address that needs a tab goes to the browser,
    // others to the child view. Elsewhere the report opens beside the list.
    if (this.isMobileDevice && this.frameAddresses.needsTab(report.url)) {
      void this.nativeShellService.openUrlInBrowser(report.url);
    } else if (this.isMobileDevice) {
      void this.navigationService.navigateToChildView('report', { url: report.url });
    } else this.selectedReport.set(report);
  }

  protected hotKeys(event: KeyboardEvent): void {
    if (this.isMobileDevice) return;
    const selected = this.selectedReport();
    // Looks for the same url among the present entities, since the selected object may belong to
    // an earlier list. If it is no longer listed, the old object is passed on.
    const listed = this.reports().find(({ url }) => url === selected?.url); // the list may have been renewed
    this.selectedReport.set(walkArticles(event, this.reports(), listed ?? selected));
  }

  protected handleClickEvent({ action }: { readonly action: AdvisoryAction }, report: ResearchReportEntity): void {
    const { exchangeCode, symbolCode } = report;
    // Has to compare with the enum: `Buy` is 0, so a test for truth would turn each purchase into
    // a sale.
    const orderSide = action === AdvisoryAction.Buy ? OrderSides.Buy : OrderSides.Sell;
    void this.productPurchases.trade({ exchangeCode, symbolCode, orderSide });
  }
}
