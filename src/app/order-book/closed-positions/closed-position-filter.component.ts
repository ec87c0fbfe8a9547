import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { OrderOrExecution, ProfitLossFilter } from '@protocol/codes/reports';
import { ClosedPositionRecord } from '@protocol/trade/history-records';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent, SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
import { spanText } from '@app/widget-framework/shared-controls/day-span';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { ClosedPositionExport } from './closed-position-export';
import { ClosedPositionSearch } from './closed-position-search';

/** The fields by which closed positions are searched, and their export. */
@Component({
  selector: 'app-closed-position-filter',
  imports: [IconButtonComponent, SearchFormComponent, SelectFieldComponent],
  templateUrl: './closed-position-filter.component.html',
})
export class ClosedPositionFilterComponent {
  readonly search = input.required<ClosedPositionSearch>();
  readonly portfolios = input.required<readonly SelectOption<string>[]>();
  /** Those that are exported. */
  readonly closedTradersList = input.required<readonly ClosedPositionRecord[]>();
  readonly closedOrdersEmitter = output<ClosedPositionSearch>();
  readonly cleared = output();

  protected readonly spreadsheet = inject(ClosedPositionExport);
  protected readonly spanText = spanText;
  protected readonly texts = injectTexts();
  readonly chosen = linkedSignal(this.search);
  protected readonly results = computed(() => [
    { value: ProfitLossFilter.All, viewValue: this.texts.ALL },
    { value: ProfitLossFilter.Profit, viewValue: this.texts.CLOSED_IN_PROFIT },
    { value: ProfitLossFilter.Loss, viewValue: this.texts.CLOSED_IN_LOSS },
  ]);
  protected readonly groupings = computed(() => [
    { value: OrderOrExecution.Execution, viewValue: this.texts.BY_EXECUTION },
    { value: OrderOrExecution.Order, viewValue: this.texts.BY_ORDER },
  ]);

  protected choose(change: Partial<ClosedPositionSearch>): void {
    this.chosen.update(search => ({ ...search, ...change }));
  }
}
