import { Component, computed, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { injectTexts } from '@app/core/localization/inject-texts';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OptionEntry } from './option-entry';

/** The customer has written the contract that he wants to buy. */
@Component({
  selector: 'app-option-single-leg-validation-panel',
  imports: [IconComponent, MatButton],
  template: `
    <app-icon name="triangle-alert" />
    <p>{{ errorObj().rejectedCoveredCallTxt }}</p>
    <div class="actions">
      <button matButton="outlined" type="button" cdkFocusInitial (click)="onClickCancel()">
        {{ texts.BTN_CANCEL }}
      </button>
    </div>
  `,
  styleUrl: './option-validation-panel.scss',
})
export class OptionSingleLegValidationPanelComponent {
  readonly entry = input.required<OptionEntry>();
  readonly cancelled = output();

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
