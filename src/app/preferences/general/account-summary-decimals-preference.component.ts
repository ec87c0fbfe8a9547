/*
 * Lets the customer choose the number of decimals for the account summary. The select field shows
 * what `changes` holds under `key` and passes a new choice back to it. Nothing more happens until
 * the button to save is pressed: then the base class calls `keep`, which has `changes` write.
 */
import { Component, computed } from '@angular/core';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { Preferences } from '@app/core/preferences/preferences';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { decimalChoices } from './decimal-choices';

/** With how many decimals the account summary writes its amounts. */
@Component({
  selector: 'app-account-summary-decimals-preference',
  imports: [PreferenceItemComponent, SelectFieldComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.ACC_SUMMARY_DECIMAL_SELECT">
      <app-select-field
        [aria-label]="texts.ACC_SUMMARY_DECIMAL_SELECT"
        [options]="choices()"
        [value]="changes.number(key) ?? 0"
        (valueChange)="changes.choose(key, $event)"
      />
    </app-preference-item>
  `,
})
export class AccountSummaryDecimalsPreferenceComponent extends PreferenceItemBase {
  protected readonly key = Preferences.AccountSummaryDecimals;
  protected readonly changes = new PreferenceChanges();
  /**
   * The first entry has to keep the value 0, since the template falls back to 0 when `changes` has
   * no number; an unset preference thus shows that entry.
   */
  protected readonly choices = computed(() => [
    { value: 0, viewValue: this.texts.AS_THE_BROKERAGE },
    { value: Number(PortfolioDecimalOption.Currency), viewValue: this.texts.DECIMALS_OF_CURRENCY },
    ...decimalChoices(this.texts),
  ]);

  /**
   * It returns nothing, and `onClickSave` stops only at false, so the save goes on.
   */
  override keep(): void {
    this.changes.write();
  }
}
