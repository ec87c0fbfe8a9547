/*
 * Lets the customer pick the decimals for portfolios: those of the currency, those of the symbol
 * or a fixed number. The field reads from and writes to a PreferenceChanges under one key, and
 * keep writes what has gathered there.
 */
import { Component, computed } from '@angular/core';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { Preferences } from '@app/core/preferences/preferences';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { decimalChoices } from './decimal-choices';

/**
 * Symbol gets another name here, since it would otherwise hide JavaScript's global Symbol in this
 * module.
 */
const { Currency, Symbol: OfSymbol } = PortfolioDecimalOption;

/** With how many decimals portfolios open. */
@Component({
  selector: 'app-portfolio-decimals-preference',
  imports: [PreferenceItemComponent, SelectFieldComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.PORTFOLIO_DECIMALS">
      <app-select-field
        [aria-label]="texts.PORTFOLIO_DECIMALS"
        [options]="choices()"
        [value]="changes.number(key) || currency"
        (valueChange)="changes.choose(key, $event)"
      />
    </app-preference-item>
  `,
})
export class PortfolioDecimalsPreferenceComponent extends PreferenceItemBase {
  protected readonly key = Preferences.PortfolioDecimalPlaces;
  /**
   * Shown when changes.number gives 0 or nothing, through the || in the template. Number brings it
   * to the type that the options have, so that the field can match the two.
   */
  protected readonly currency = Number(Currency);
  protected readonly changes = new PreferenceChanges();
  /**
   * The two rules come first and the fixed numbers from decimalChoices after them, all as numbers
   * under the same preference.
   */
  protected readonly choices = computed(() => [
    { value: this.currency, viewValue: this.texts.DECIMALS_OF_CURRENCY },
    { value: Number(OfSymbol), viewValue: this.texts.DECIMALS_OF_SYMBOL },
    ...decimalChoices(this.texts),
  ]);

  /**
   * Until this runs, a choice lives in changes alone.
   */
  override keep(): void {
    this.changes.write();
  }
}
