import { Component, input, output } from '@angular/core';
import { OptionOrderValidationMode } from '@app/stores/trading/orders/option-order-entity';
import { OptionCoveredCallValidationPanelComponent } from './option-covered-call-validation-panel.component';
import { OptionEntry } from './option-entry';
import { OptionSingleLegValidationPanelComponent } from './option-single-leg-validation-panel.component';

/** Why an order can't go on as it is, because of what the customer holds already. Nothing is sent from here. */
@Component({
  selector: 'app-option-order-validation',
  imports: [OptionCoveredCallValidationPanelComponent, OptionSingleLegValidationPanelComponent],
  template: `
    @switch (entry().draft.order.validationMode) {
      @case (validationMode.SingleLegValidation) {
        <app-option-single-leg-validation-panel [entry]="entry()" (cancelled)="cancelled.emit()" />
      }
      @case (validationMode.CoveredCallValidation) {
        <app-option-covered-call-validation-panel
          [entry]="entry()"
          (cancelled)="cancelled.emit()"
          (reduced)="reduced.emit($event)"
        />
      }
    }
  `,
})
export class OptionOrderValidationComponent {
  readonly entry = input.required<OptionEntry>();
  readonly cancelled = output();
  /** To as many contracts as can be ordered. */
  readonly reduced = output<number>();

  protected readonly validationMode = OptionOrderValidationMode;
}
