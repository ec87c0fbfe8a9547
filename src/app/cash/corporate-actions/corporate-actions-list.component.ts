/*
 * Asks for corporate actions page by page and shows them as grid rows, each with the label of its
 * election button. New terms, whether from the filter, the sorted column or the switch between
 * upcoming and past, go through `filterCorporateActions`, which empties the page and asks for the
 * first one. An answer lands in `page`, from which rows, pager and count are computed. Closing an
 * election ticket loads the asked page again, and `isOutdated` holds back the labels until fresh
 * statuses have come.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { CorporateActionParticipation, ElectionStatus } from '@protocol/codes/corporate-actions';
import { isCorporateActionRecord, recordsOf } from '@protocol/trade/record-guards';
import { CorporateActionRecord } from '@protocol/trade/records';
import { TradeRequests } from '@protocol/trade/requests';
import { ListFilterConstant } from '@app/constants/filters';
import { writeDate, writeLocalDate } from '@app/core/formatting/date-pattern';
import { readDisplayDateText } from '@app/core/formatting/date-text';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { CLOCK } from '@app/core/platform/browser';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { isolateDay } from '@app/core/formatting/isolate';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { dateText } from '@app/widget-framework/texts/cell-texts';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { ColumnSort, OwnerOptions } from '@app/widget-framework/grid/grid-inputs';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { tradedRows } from '@app/widget-framework/widget/traded-rows';
import { CorporateActionElectionTicketComponent, ElectionEnd } from './corporate-action-election-ticket.component';
import { CorporateActionRow, ELECTION_TICKET, SORTED_COLUMN, corporateActionsList } from './corporate-action-columns';
import { CorporateActionTerms, firstChoice, termsOf } from './corporate-action-terms';
import { CorporateActionsFilterComponent } from './corporate-actions-filter.component';

/**
 * One page as it was answered. `noOfRecords` counts the whole result, not the length of `records`,
 * and `currentPage` is the page on show, which can differ from `askedPage` while a request is
 * under way.
 */
interface EventPage {
  readonly records: readonly CorporateActionRecord[];
  readonly currentPage: number;
  readonly noOfRecords: number;
}

const PAGE_SIZE = 20;
const DAY = 'YYYYMMDD';
/** What the columns of a phone need beside each other. */
const LEAST_PHONE_WIDTH = 351;
const NOTHING: EventPage = { records: [], currentPage: 1, noOfRecords: 0 };
const { NOT_ELECTED, PENDING, REJECTED } = ElectionStatus;
/**
 * The type admits undefined so that a record without a status can be looked up; undefined is not a
 * member, so such an event gets no label.
 */
const undecided: ReadonlySet<ElectionStatus | undefined> = new Set([NOT_ELECTED, PENDING, REJECTED]);

/** What the companies that the customer has shares of are about to do, and what they have done. */
@Component({
  selector: 'app-corporate-actions-list',
  imports: [
    ChoiceFieldComponent,
    CorporateActionsFilterComponent,
    GridComponent,
    IconButtonComponent,
    PagerComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './corporate-actions-list.component.html',
  styleUrl: './corporate-actions-list.component.scss',
})
export class CorporateActionsListComponent extends BaseWidgetComponent {
  private readonly clock = inject(CLOCK);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly inquiry = new LatestInquiry();
  private readonly filter = viewChild.required(CorporateActionsFilterComponent);
  private readonly grid = viewChild.required<GridComponent<CorporateActionRow>>(GridComponent);

  readonly historyMode = signal(false);
  protected readonly modes = computed(() => [
    { value: false, viewValue: this.texts.UPCOMING },
    { value: true, viewValue: this.texts.PAST },
  ]);
  /**
   * `firstTerms` reads `historyMode` and `clock`, so both fields must be declared above this one:
   * initializers run in order.
   */
  private readonly terms = signal(this.firstTerms());
  /**
   * The page to ask for when a reload names none. It is noted before the answer comes, so a reload
   * after an unanswered request tries the same page again.
   */
  private askedPage = 1;

  private readonly portfolioIds = computed(() =>
    this.userEntity
      .live()
      .portfolioDropDownList()
      .map(({ value }) => value),
  );
  /** There is nothing to ask for without a portfolio. */
  protected readonly state = computed((): DataState => (this.portfolioIds().length ? this.inquiry.state() : 'none'));
  private readonly page = signal(NOTHING);
  /** A choice has been sent since: another one must begin with what the brokerage has noted. */
  private readonly isOutdated = signal(false);
  private readonly events = tradedRows(() => this.page().records);
  /**
   * The labels depend on signals too, so a change of `isOutdated` or of the election texts redraws
   * them without a new request.
   */
  readonly corporateActionsList = computed((): readonly CorporateActionRow[] =>
    this.events().map(event => ({ ...event, label: this.labelOf(event) })),
  );
  /**
   * With 45 records and 20 to a page there are 3 pages.
   */
  readonly paginationData = computed(() => {
    const { currentPage, noOfRecords } = this.page();
    return countedPages(currentPage, PAGE_SIZE, noOfRecords);
  });

  /**
   * Phones from 0 to 350 wide get the narrow columns, wider ones the usual phone columns. Past
   * events lose the ticket column, whichever set applies.
   */
  protected readonly columns = computed(() => {
    const { columnDefs, mobileColumnDefs, narrowColumnDefs } = corporateActionsList;
    const isNarrow = this.deviceInformationService.isResolutionBetween(0, LEAST_PHONE_WIDTH - 1);
    const phoneColumns = isNarrow ? narrowColumnDefs : mobileColumnDefs;
    const columns = this.isMobileDevice ? phoneColumns : columnDefs;
    return this.historyMode() ? columns.filter(({ colId }) => colId !== ELECTION_TICKET) : columns;
  });
  protected readonly defaultColDef = { sortable: false };
  protected readonly gridOptions: OwnerOptions<CorporateActionRow> = { context: { componentParent: this } };
  /**
   * One event can concern several accounts and then has a row for each, so the reference alone
   * would not be unique.
   */
  protected readonly rowId = ({ corporateActionEventReference, securityAccountNumber }: CorporateActionRow) =>
    `${securityAccountNumber} ${corporateActionEventReference}`;

  protected readonly countText = computed(() =>
    this.texts.EVENT_COUNT.replace('|COUNT|', formatQtyValue(this.page().noOfRecords)),
  );
  /**
   * Names the days of the terms last searched, not those that the filter shows but has not yet
   * sent.
   */
  protected readonly emptyText = computed(() => {
    const { fromDate, toDate } = this.terms();
    const days = [fromDate, toDate].map(day => isolateDay(dateText(day)));
    return this.texts.NO_EVENTS.replace('|DAYS|', days.join(' – '));
  });
  protected readonly disclaimerText = computed(
    () => this.userEntity.live().institutionalData.corporateActionsDisclaimerText,
  );

  /**
   * On phones the settings button opens and closes the filter by way of `toggleSettings`, so it is
   * shown only there.
   */
  constructor() {
    super();
    this.settingsIcon = this.isMobileDevice;
  }

  protected override onViewAppear(): void {
    void this.getCorporateActionsList();
  }

  override toggleSettings(): void {
    this.filter().toggle();
  }

  /**
   * The terms must be set first, because the request reads them. If the grid then reports its new
   * sort model back, `sort` finds the direction unchanged and asks nothing more. Emptying the page
   * keeps the rows of the former search from standing under the new terms.
   */
  filterCorporateActions(terms: CorporateActionTerms): void {
    this.terms.set(terms);
    this.page.set(NOTHING);
    this.grid().setSortModel([{ colId: SORTED_COLUMN, sort: terms.sortType === 'ASC' ? 'asc' : 'desc' }]);
    void this.getCorporateActionsList(1);
  }

  async getCorporateActionsList(currentPage = this.askedPage): Promise<void> {
    this.askedPage = currentPage;
    // `askedPage` is noted even so, but without a portfolio no request leaves, and `state` says
    // 'none'.
    if (!this.portfolioIds().length) return;
    const { selectedCAType, selectedCAEvent, selectedExchangeCode, selectedSymbolCode, ...terms } = this.terms();
    // Records are counted from 1: page 1 starts at record 1, page 2 at (2 - 1) * 20 + 1 = 21.
    // `All` is sent as an empty text for the type, while the event and the two codes go out as
    // they are chosen.
    const answer = await this.inquiry.ask(
      this.historyMode() ? TradeRequests.CorporateActionsHistory : TradeRequests.UpcomingCorporateActions,
      {
        securityAccountList: this.portfolioIds(),
        corporateActionType: selectedCAType === ListFilterConstant.All ? '' : selectedCAType,
        corporateActionEvent: selectedCAEvent,
        exchangeCode: selectedExchangeCode,
        symbolCode: selectedSymbolCode,
        fromDate: terms.fromDate,
        toDate: terms.toDate,
        sortField: terms.sortTag,
        sortOrder: terms.sortType,
        firstRecord: (currentPage - 1) * PAGE_SIZE + 1,
        pageSize: PAGE_SIZE,
      },
    );
    // Without an answer the page and `isOutdated` stay as they were.
    if (!answer) return;
    const records = recordsOf(answer['corporateActionsRecordList'], isCorporateActionRecord);
    this.isOutdated.set(false);
    // When no record passes the guard the total is 0 as well, whatever the answer says, so count
    // and pager agree with the empty list. A missing total also counts as 0.
    this.page.set({ records, currentPage, noOfRecords: records.length ? Number(answer['totalRecords'] ?? 0) : 0 });
  }

  /**
   * Bounds are not checked here, so this is for pages after the first. It counts from the page on
   * show: pressed twice before an answer, it asks for the same page twice.
   */
  loadPreviousPage(): void {
    void this.getCorporateActionsList(this.page().currentPage - 1);
  }

  loadNextPage(): void {
    void this.getCorporateActionsList(this.page().currentPage + 1);
  }

  async buttonClicked(row: CorporateActionRow): Promise<void> {
    const data = { ...row, mainTitle: 'YOUR_CHOICE' };
    const options = { isForm: true };
    const ticket = this.dialog.open<ElectionEnd>(CorporateActionElectionTicketComponent, data, 'message', options);
    const end = await ticket.result;
    // A ticket closed without a result leaves the labels as they are. With one, they vanish until
    // a reload is answered, since the statuses on show may no longer hold.
    this.isOutdated.set(!!end);
    await this.getCorporateActionsList();
    // The first reload can come before the choice has been answered. If `lateAnswer` later yields
    // something truthy, the list is loaded once more.
    if (await end?.lateAnswer) await this.getCorporateActionsList();
  }

  protected show(historyMode: boolean): void {
    if (historyMode === this.historyMode()) return; // the filter keeps what it says, too
    // Must come before `firstTerms`, which reads the mode to pick either the last week or the
    // coming one.
    this.historyMode.set(historyMode);
    this.filterCorporateActions(this.firstTerms());
  }

  /**
   * An empty sort model leaves `column` undefined and counts as descending: from ascending that
   * starts a new search, from descending it does nothing.
   */
  protected sort([column]: readonly ColumnSort[]): void {
    const sortType = column?.sort === 'asc' ? 'ASC' : 'DSC';
    if (sortType !== this.terms().sortType) this.filterCorporateActions({ ...this.terms(), sortType });
  }

  protected openNotices(): void {
    this.dialog.open('corporateActionNotices', { mainTitle: 'CORPORATE_ACTION_NOTICES' }, 'panel');
  }

  private firstTerms(): CorporateActionTerms {
    return termsOf(firstChoice(this.historyMode(), this.clock.now()));
  }

  private labelOf(event: CorporateActionRecord): string {
    const { corporateActionType, corporateActionKVRElectionDeadline: deadline, status } = event;
    // Of what comes anyway holders may choose the form: then there is a day until which they must.
    const isAsked = corporateActionType === CorporateActionParticipation.Voluntary || !!deadline;
    const isOver = !!deadline && this.isPast(deadline, event);
    // An empty label means that nothing is offered. A mandatory event without a deadline ends
    // here, and so does an approved choice; a rejected one may be elected anew.
    if (this.isOutdated() || !isAsked || isOver || !undecided.has(status)) return '';
    return status === PENDING ? this.texts.CHANGE_ELECTION : this.texts.ELECT;
  }

  /** The day that is named as deadline still counts, until it has ended for the customer and for the market. */
  private isPast(deadline: string, { exchange = '' }: CorporateActionRecord): boolean {
    // Written as year, month and day, the texts compare in calendar order: '20260520' <
    // '20260521'.
    const lastDay = writeDate(readDisplayDateText(deadline, 0), DAY);
    const today = writeLocalDate(new Date(this.clock.now()), DAY);
    // The day must have ended on both calendars. At 01:30 on 22 May in India, a deadline of 21 May
    // still holds while the market is at 21 May.
    return lastDay < today && lastDay < this.priceHelperService.todayAt(exchange);
  }
}
