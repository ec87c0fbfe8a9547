import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { codeText } from '@app/stores/trading/submission/describe-order';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { PAGE_SIZES } from '@app/widget-framework/shared-controls/pagination';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { orderOptions } from '../order-list/order-options';
import { OrderSearchTerms } from './order-search';
import { SearchFormComponent } from './search-form.component';
import { searchedStatuses } from './search-terms';

/** The fields of an order search. */
@Component({
  selector: 'app-orders-filter',
  imports: [FIELD, SearchFormComponent, SelectFieldComponent],
  templateUrl: './orders-filter.component.html',
})
export class OrdersFilterComponent {
  readonly terms = input.required<OrderSearchTerms>();
  readonly searchOrdersEmitter = output<OrderSearchTerms>();
  readonly cleared = output();

  protected readonly texts = injectTexts();
  protected readonly options = orderOptions();
  protected readonly chosen = linkedSignal(this.terms);
  protected readonly statuses = computed(() =>
    searchedStatuses.map(value => ({
      value,
      viewValue: value ? codeText(LocalizationKeyPrefix.OrderStatus, value, this.texts) : this.texts.ALL,
    })),
  );
  protected readonly pageSizes = PAGE_SIZES.map(value => ({ value, viewValue: String(value) }));

  protected choose(change: Partial<OrderSearchTerms>): void {
    this.chosen.update(terms => ({ ...terms, ...change }));
  }

  /** Of the portfolio, the side and the type, which the options of the list have too. */
  protected chooseOption(name: string, value: unknown): void {
    this.choose({ [name]: value });
  }

  protected valueOf(name: string): unknown {
    return this.chosen()[name as keyof OrderSearchTerms];
  }
}
