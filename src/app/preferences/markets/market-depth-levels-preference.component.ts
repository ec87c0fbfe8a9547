import { Component, computed, signal } from '@angular/core';
import { DepthDisplayLevels } from '@app/constants/market-screens';
import { Preferences } from '@app/core/preferences/preferences';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;

/** How many prices the market depth shows on each side. */
@Component({
  selector: 'app-market-depth-levels-preference',
  imports: [ChoiceFieldComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.MARKET_DEPTH_LEVELS">
      <app-choice-field
        [aria-label]="texts.MARKET_DEPTH_LEVELS"
        [options]="levels()"
        [value]="level()"
        (valueChange)="level.set($event)"
      />
    </app-preference-item>
  `,
})
export class MarketDepthLevelsPreferenceComponent extends PreferenceItemBase {
  protected readonly levels = computed(() => [
    { value: String(ShowAllLevels), viewValue: this.texts.ALL_LEVELS },
    { value: String(ShowFiveLevels), viewValue: this.texts.FIVE_LEVELS },
  ]);
  protected readonly level = signal(this.saved);

  private get saved(): string {
    return this.preferencesService.getPrefAsString(Preferences.DepthDisplayLevel) || String(ShowAllLevels);
  }

  override keep(): void {
    if (this.level() !== this.saved) this.preferencesService.setStringPref(Preferences.DepthDisplayLevel, this.level());
  }
}
