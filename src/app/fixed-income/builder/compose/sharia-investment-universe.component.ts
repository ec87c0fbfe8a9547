/*
 * Lets the customer pick shares in a grid, choose a rebalancing period and settle the risk, then
 * has a draft made of it all. A click on a row flips its selection in the grid; the grid reports
 * the change, and the keys are kept in a signal from which the note, the button and the request
 * are derived. The button stays disabled while nothing is selected or the risk is being assessed.
 * Creating the draft, with its messages and navigation, is left to DraftCreation.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { RowClickedEvent, SelectionChangedEvent } from 'ag-grid-community';
import { symbolKey } from '@protocol/price/symbol-key';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { emptyState } from '@app/widget-framework/data-state/data-state';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { followNames } from '../advisory-names';
import { DraftCreation } from '../draft-creation';
import { portfolioName } from './portfolio-name';
import { PortfolioBuilderQuestionnaireComponent } from './questionnaire.component';
import { NO_PERIOD, rebalancePeriods } from './rebalance-periods';
import { RiskChoice } from './risk-choice';
import { shariaColumns } from './sharia-columns';
import { ShariaSymbol } from './sharia-symbol';
import { StepEndComponent } from './step-end.component';

/** The sharia-compliant shares that a portfolio is made of. */
@Component({
  selector: 'app-sharia-investment-universe',
  imports: [GridComponent, PortfolioBuilderQuestionnaireComponent, SelectFieldComponent, StepEndComponent],
  template: `
    <app-grid
      class="symbols"
      [columnDefs]="columns"
      [rowData]="rowData()"
      [getRowNodeId]="rowId"
      [gridOptions]="gridOptions"
      [state]="state()"
      (retry)="shariaSymbols.ask()"
      (rowClicked)="toggle($event)"
    />
    <app-select-field
      class="period"
      [label]="texts.REBALANCE_PERIOD"
      [options]="periods()"
      [(value)]="selectedRebalanceFrequency"
    />
    <app-portfolio-builder-questionnaire [risk]="risk" />
    <app-step-end
      [label]="texts.PROCEED"
      [note]="note()"
      [isDisabled]="!selectedSymbols().length || risk.isAssessing()"
      [isWaiting]="creation.isWaitingForResponse()"
      (next)="proceed()"
    />
  `,
  styleUrl: './compose.scss',
})
export class ShariaInvestmentUniverseComponent extends BaseWidgetComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly creation = new DraftCreation();
  protected readonly risk = new RiskChoice();
  protected readonly shariaSymbols = advisoryAnswer(RovoRequestTypes.ShariaSymbolList, () => ({}));

  protected readonly columns = shariaColumns;
  /**
   * Rows are built as new objects whenever rowData is computed again; the key gives a row the same
   * id each time.
   */
  protected readonly rowId = ({ key }: ShariaSymbol) => key;
  /**
   * An empty list stands in until the answer is there. Each symbol is tied to its stock in the
   * exchange data store, from which the columns read code and name.
   */
  protected readonly rowData = computed(() =>
    (this.shariaSymbols.data()?.shariaSymbolList ?? []).map(({ exchange, symbol }): ShariaSymbol => {
      const stock = this.exchangeDataStore.getOrAddStock([exchange, symbol]);
      const key = symbolKey(exchange, symbol);
      const company = stock.live().symbolCompanyId;
      return { key, company, exchangeCode: exchange, symbolCode: symbol, stock, shownEntities: [stock] };
    }),
  );
  protected readonly state = computed(() => emptyState(this.shariaSymbols.state()));
  /**
   * Selection by click is turned off in the grid because toggle() does it. With both on, two
   * handlers would act on the same click.
   */
  protected readonly gridOptions = {
    context: { componentParent: this },
    rowSelection: {
      mode: 'multiRow' as const,
      checkboxes: false,
      headerCheckbox: false,
      enableClickSelection: false,
    },
    // The grid reports all selected rows and not just the change, so keepSelected() works out what
    // is new and what is gone.
    onSelectionChanged: ({ api }: SelectionChangedEvent<ShariaSymbol>) => {
      this.keepSelected(api.getSelectedRows());
    },
  };

  /** Keys, in the order in which they were chosen. */
  protected readonly selectedSymbols = signal<readonly string[]>([]);
  /**
   * Starts with the value of the first option in periods, so the field shows that no period is
   * chosen.
   */
  protected readonly selectedRebalanceFrequency = signal(NO_PERIOD);
  protected readonly periods = computed(() => [
    { value: NO_PERIOD, viewValue: this.texts.NONE },
    ...rebalancePeriods(this.texts),
  ]);

  /**
   * What is missing comes first: no symbols, then an assessment under way. Otherwise it shows the
   * count, such as 3 followed by the text for selected.
   */
  protected readonly note = computed(() => {
    const { length } = this.selectedSymbols();
    if (!length) return this.texts.CHOOSE_SYMBOLS;
    return this.risk.isAssessing() ? this.texts.RISK_BEING_ASSESSED : `${length} ${this.texts.SELECTED}`;
  });

  constructor() {
    super();
    // Passed as a function, so that the keys can be read again once the symbols have come; at this
    // point the list may still be empty.
    followNames(() => this.rowData().map(({ key }) => key));
  }

  /**
   * Changes the selection only in the grid; selectedSymbols follows through onSelectionChanged.
   */
  protected toggle({ node }: Pick<RowClickedEvent<ShariaSymbol>, 'node'>): void {
    node.setSelected(!node.isSelected());
  }

  /**
   * Checks the same conditions as the button once more, so the method holds them whoever calls it.
   */
  protected proceed(): void {
    const selected = this.selectedSymbols();
    if (!selected.length) {
      this.loggerService.logError('No symbols selected', 'ShariaInvestmentUniverseComponent');
      return;
    }
    if (this.risk.isAssessing()) return;
    // The result is not awaited, since create() itself shows the waiting state and reports a
    // missing or refused draft.
    void this.creation.create('sharia', {
      geoInvestmentUniverse: '',
      investmentSectors: '',
      ...this.risk.fields(),
      rebalanceFrequency: this.selectedRebalanceFrequency(),
      shariaSymbolList: selected.join(),
      modelPortfolioName: portfolioName(selected.map(key => this.displaySymbol(key))),
    });
  }

  /**
   * Keeps the order of choice, whatever order the grid reports. With C and A chosen before and A,
   * B, C reported, the result is C, A, B: former keys that are still selected keep their places
   * and new ones go to the end. If C is then deselected, A, B remain.
   */
  private keepSelected(rows: readonly ShariaSymbol[]): void {
    const keys = rows.map(({ key }) => key);
    this.selectedSymbols.update(former => [
      ...former.filter(key => keys.includes(key)),
      ...keys.filter(key => !former.includes(key)),
    ]);
  }

  /**
   * Used for the name of the portfolio only; the request carries the keys. Takes the display code
   * once it is known, then the symbol code of the row, and the key itself if no row has it.
   */
  private displaySymbol(key: string): string {
    const { stock, symbolCode } = this.rowData().find(row => row.key === key) ?? {};
    return isKnownText(stock?.dispCode) ? stock.dispCode : (symbolCode ?? key);
  }
}
