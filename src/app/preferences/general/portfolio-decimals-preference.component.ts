import { Component, computed, signal } from '@angular/core';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { Preferences } from '@app/core/preferences/preferences';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';
import { decimalChoices } from './decimal-choices';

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
        [value]="decimals()"
        (valueChange)="decimals.set($event)"
      />
    </app-preference-item>
  `,
})
export class PortfolioDecimalsPreferenceComponent extends PreferenceItemBase {
  protected readonly decimals = signal(this.saved);
  protected readonly choices = computed(() => [
    { value: Number(Currency), viewValue: this.texts.DECIMALS_OF_CURRENCY },
    { value: Number(OfSymbol), viewValue: this.texts.DECIMALS_OF_SYMBOL },
    ...decimalChoices(this.texts),
  ]);

  private get saved(): number {
    return this.preferencesService.getPrefAsInt(Preferences.PortfolioDecimalPlaces) || Currency;
  }

  override keep(): void {
    const decimals = this.decimals();
    if (decimals !== this.saved) this.preferencesService.setNumberPref(Preferences.PortfolioDecimalPlaces, decimals);
  }
}
