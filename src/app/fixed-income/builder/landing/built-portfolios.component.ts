/*
 * Shows the real and the virtual portfolios of a customer in one paged grid and keeps it up to
 * date while something is being bought or sold. Two answers are joined into rows, and the page,
 * the pager and the state are all computed from them. The constructor sets up what happens by
 * itself: asking again, telling of finished sales and telling the parent when nothing is under way
 * any more. What the customer chooses goes to the actions, which call back into load and the
 * changed output. Portfolios being sold are remembered in a service, since a finished sale shows
 * only by its absence from a later answer.
 */
import { Component, computed, effect, inject, input, output, signal, viewChild } from '@angular/core';
import { CellContextMenuEvent, RowClickedEvent } from 'ag-grid-community';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { writeDate } from '@app/core/formatting/date-pattern';
import { isolate } from '@app/core/formatting/isolate';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AnalysisCardComponent } from '@app/widget-framework/analysis-card/analysis-card.component';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { GridMenuComponent } from '@app/widget-framework/grid/menu/grid-menu.component';
import { PagerComponent } from '@app/widget-framework/shared-controls/pager.component';
import { countedPages } from '@app/widget-framework/shared-controls/pagination';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { askWhile } from '../ask-while';
import { timeOfDay } from '../chart-lines';
import { OrderedPortfolios } from '../invest/ordered-portfolios.service';
import { BuiltPortfolioActions, BuiltPortfolioItem } from './built-portfolio-actions';
import { BuiltPortfolioRow, PortfolioStatus, builtPortfolioColumns, phoneColumns } from './built-portfolio-columns';

const PAGE_SIZE = 10;

/** The customer's built portfolios, of real and of virtual money, and what can be done with them. */
@Component({
  selector: 'app-built-portfolios',
  imports: [AnalysisCardComponent, GridComponent, GridMenuComponent, PagerComponent],
  template: `
    <app-analysis-card [title]="texts.BUILT_PORTFOLIOS">
      <ng-template>
        <app-grid
          domLayout="autoHeight"
          [columnDefs]="columns"
          [rowData]="page()"
          [getRowNodeId]="rowId"
          [gridOptions]="{ context: { componentParent: this } }"
          [refreshGridWithTimer]="false"
          [state]="state()"
          [emptyText]="texts.NO_BUILT_PORTFOLIOS"
          (retry)="load()"
          (rowClicked)="onRowClicked($event)"
        />
        @if (rows().length > pageSize) {
          <app-pager [pagination]="paginationData()" (previous)="loadPreviousPage()" (next)="loadNextPage()" />
        }
      </ng-template>
    </app-analysis-card>
    <app-grid-menu />
  `,
  styles: ':host { position: relative; display: flex; flex: none; flex-direction: column; }',
  host: { '[style.display]': "onlyWithRows() && !rows().length ? 'none' : null" },
})
export class BuiltPortfoliosComponent extends BaseWidgetComponent {
  /** Where other things tell that there is none. */
  readonly onlyWithRows = input(false);
  /** One has another name, or is being sold. */
  readonly changed = output();

  /**
   * Runs after a rename or liquidate window has closed: the lists here are asked for again, and
   * the parent learns that its own data may be out of date.
   */
  private readonly actions = new BuiltPortfolioActions(() => {
    this.load();
    this.changed.emit();
  });
  /**
   * The order counts: real portfolios stand before virtual ones in the grid, and the state of the
   * real list is looked at first.
   */
  private readonly lists = [
    advisoryAnswer(RovoRequestTypes.RealPortfolioList, customerNumber => ({ customerNumber })),
    advisoryAnswer(RovoRequestTypes.VirtualPortfolioList, customerNumber => ({ customerNumber })),
  ];
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly orderedPortfolios = inject(OrderedPortfolios);
  private readonly menu = viewChild.required(GridMenuComponent);
  private readonly chosenPage = signal(1);

  protected readonly pageSize = PAGE_SIZE;
  protected readonly columns = this.isMobileDevice ? phoneColumns : builtPortfolioColumns;
  protected readonly rowId = ({ portfolioId }: BuiltPortfolioRow) => portfolioId;
  /**
   * A list that is not there yet counts as empty here, so the rows of the other one can already be
   * counted.
   */
  protected readonly rows = computed(() =>
    this.lists.flatMap(list => list.data()?.portfolioList ?? []).map(portfolio => this.row(portfolio)),
  );
  /** One of the two lists alone would hide that the other is missing. */
  protected readonly state = computed(() => {
    // The first list that is not there decides for both; only when both are there does the grid
    // count as loaded.
    const states = this.lists.map(list => list.state());
    return emptyState(states.find(state => state !== 'there') ?? 'there');
  });
  protected readonly paginationData = computed(() => {
    const pagination = countedPages(this.chosenPage(), PAGE_SIZE, this.rows().length);
    // Rows can vanish while a late page is open. With page 3 chosen and 20 rows left, there are 2
    // pages, so page 2 is shown instead of an empty one.
    return { ...pagination, currentPage: Math.min(this.chosenPage(), pagination.noOfPages ?? 1) };
  });
  protected readonly page = computed(() => {
    // Page 2 starts at (2 - 1) * 10 = 10 and takes the rows at 10 to 19; slice cuts a shorter last
    // page by itself.
    const start = (this.paginationData().currentPage - 1) * PAGE_SIZE;
    return this.rows().slice(start, start + PAGE_SIZE);
  });

  constructor() {
    super();
    // True as long as at least one portfolio is being bought or sold; without rows it is false.
    const isUnderWay = computed(() => this.rows().some(({ status }) => status !== PortfolioStatus.Held));
    askWhile(isUnderWay, () => {
      this.load();
    });
    effect(() => {
      this.tellOfSales();
    });
    // A plain variable and not a signal, so that writing it inside the effect doesn't start the
    // effect again.
    let wasUnderWay = false;
    effect(() => {
      // Emits only on the step from under way to done, not at the start, when wasUnderWay is still
      // false. The signal is read again in the next line, so the effect depends on it even when
      // this condition stops early.
      if (wasUnderWay && !isUnderWay()) this.changed.emit();
      wasUnderWay = isUnderWay();
    });
  }

  contextMenu({ data }: CellContextMenuEvent<BuiltPortfolioRow>): readonly BuiltPortfolioItem[] {
    return data ? this.actions.itemsFor(data) : [];
  }

  onSelectMenuItem({ id }: BuiltPortfolioItem, portfolio: BuiltPortfolioRow): void {
    void this.actions.run(id, portfolio);
  }

  /**
   * Named as callBackFn in the menu column, so the two names have to agree.
   */
  openMenu(_item: unknown, portfolio: BuiltPortfolioRow, event: Event): void {
    if (this.isTouchDevice) void this.actions.openSheet(portfolio);
    else this.menu().openAt(this.actions.entriesFor(portfolio), event);
  }

  /**
   * Phones have no menu column, so a tap on the row is their way to the actions. With a mouse a
   * click on the row does nothing.
   */
  protected onRowClicked({ data }: Pick<RowClickedEvent<BuiltPortfolioRow>, 'data'>): void {
    if (data && this.isTouchDevice) void this.actions.openSheet(data);
  }

  protected loadPreviousPage(): void {
    // Counts from the page that is shown, not from the chosen one: with 3 chosen but 2 shown,
    // going back leads to 1 at once.
    this.chosenPage.set(this.paginationData().currentPage - 1);
  }

  protected loadNextPage(): void {
    this.chosenPage.set(this.paginationData().currentPage + 1);
  }

  protected load(): void {
    for (const list of this.lists) list.ask();
  }

  /** No answer says so: what was being sold is gone once that is done. */
  private tellOfSales(): void {
    const lists = this.lists.map(list => list.data()?.portfolioList);
    // An empty list is an answer and goes on; a missing one stops here. Otherwise a list that is
    // still loading would report its portfolios as sold.
    if (lists.includes(undefined)) return; // not known is not gone
    const portfolios = lists.flatMap(list => list ?? []);
    const { beingSold } = this.orderedPortfolios;
    const isAmong = (list: readonly ManagedPortfolioRecord[], { portfolioId }: ManagedPortfolioRecord) =>
      list.some(one => one.portfolioId === portfolioId);
    const sold = beingSold.filter(one => !isAmong(portfolios, one));
    // With A and B remembered, and an answer holding B and a C that is being sold, A is told as
    // sold, and B and C are remembered. B stays whatever its status says, so a sale is followed
    // even before the answer shows it. As A drops out, it is told only once; the others are kept
    // as the newest records, with their latest value.
    this.orderedPortfolios.beingSold = portfolios.filter(
      one => one.status === PortfolioStatus.BeingSold || isAmong(beingSold, one),
    );
    if (sold.length) this.showSnackBar(sold.map(portfolio => this.soldText(portfolio)).join('\n'), 'snack-success');
  }

  /** The last value is all that anybody knows of virtual money; what real shares have brought stands in the account. */
  private soldText({ name, value, currency, isVirtual }: ManagedPortfolioRecord): string {
    const { PORTFOLIO_SOLD, VIRTUAL_PORTFOLIO_SOLD } = this.texts;
    // The replacements are functions because replace gives a meaning to signs such as $& in a
    // plain string; a name or an amount with a dollar sign goes in unchanged this way.
    return (isVirtual === 1 ? VIRTUAL_PORTFOLIO_SOLD : PORTFOLIO_SOLD)
      .replace('|NAME|', () => isolate(name))
      .replace('|AMOUNT|', () => isolate(this.priceHelperService.moneyText(value, currency)));
  }

  private row(portfolio: ManagedPortfolioRecord): BuiltPortfolioRow {
    const { PORTFOLIO_BEING_BOUGHT, PORTFOLIO_BEING_SOLD, PORTFOLIO_HELD, REAL_PORTFOLIO, VIRTUAL_PORTFOLIO } =
      this.texts;
    // The positions follow PortfolioStatus: 0 being bought, 1 held, 2 being sold. Another order
    // would put the wrong text beside a portfolio.
    const statusTexts = [PORTFOLIO_BEING_BOUGHT, PORTFOLIO_HELD, PORTFOLIO_BEING_SOLD];
    const statusText = statusTexts[portfolio.status] ?? '';
    const kind = portfolio.isVirtual === 1 ? VIRTUAL_PORTFOLIO : REAL_PORTFOLIO;
    // A held virtual portfolio has its kind as short status; one with status 2 has the text for
    // being sold, which matters more than whose money it is.
    return {
      ...portfolio,
      kind,
      statusText,
      day: writeDate(timeOfDay(portfolio.created), 'YYYYMMDD'),
      shortStatus: portfolio.status === PortfolioStatus.Held ? kind : statusText,
    };
  }
}
