import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OptionEntry } from './option-entry';

let count = 0;

/** The customer has written the contract that he wants to buy. */
@Component({
  selector: 'app-option-single-leg-validation-panel',
  imports: [IconComponent, MatButton],
  template: `
    <app-icon name="triangle-alert" />
    <p [id]="reasonId">{{ errorObj().rejectedCoveredCallTxt }}</p>
    <div class="actions">
      <button
        matButton="outlined"
        type="button"
        cdkFocusInitial
        [attr.aria-describedby]="reasonId"
        (click)="onClickCancel()"
      >
        {{ texts.BTN_CANCEL }}
      </button>
    </div>
  `,
  styleUrl: './option-validation-panel.scss',
})
export class OptionSingleLegValidationPanelComponent {
  readonly entry = input.required<OptionEntry>();
  readonly cancelled = output();

  /** Read with the button, on which the focus arrives. */
  protected readonly reasonId = `option-order-reason-${++count}`;
  protected readonly texts = injectTexts();
  protected readonly errorObj = computed(() => ({
    rejectedCoveredCallTxt: this.texts.CONTRACT_IS_WRITTEN?.replace(
      '|SYMBOL|',
      symbolName(this.entry().draft.contracts()[0]),
    ),
  }));

  protected onClickCancel(): void {
    this.cancelled.emit();
  }
}
