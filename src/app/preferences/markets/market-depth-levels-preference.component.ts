/*
 * Offers all levels or five levels for the market depth. The field shows what PreferenceChanges
 * has under the key, with all levels as the fallback, and hands each choice back to it. keep then
 * writes the choice to the preferences.
 */
import { Component, computed } from '@angular/core';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { Preferences } from '@app/core/preferences/preferences';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { PreferenceChanges } from '../frame/preference-changes';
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
        [value]="changes.text(key, all)"
        (valueChange)="changes.choose(key, $event)"
      />
    </app-preference-item>
  `,
})
export class MarketDepthLevelsPreferenceComponent extends PreferenceItemBase {
  protected readonly key = Preferences.DepthDisplayLevel;
  /**
   * Serves as an option and as the fallback in the template. It is text because the preference is
   * read with changes.text, and the field can match only values of one type.
   */
  protected readonly all = String(ShowAllLevels);
  protected readonly changes = new PreferenceChanges();
  /**
   * Both values go through String for the same reason, so a further level would have to as well.
   */
  protected readonly levels = computed(() => [
    { value: this.all, viewValue: this.texts.ALL_LEVELS },
    { value: String(ShowFiveLevels), viewValue: this.texts.FIVE_LEVELS },
  ]);

  /**
   * Leaving without this call drops the choice, which until then is held in changes.
   */
  override keep(): void {
    this.changes.write();
  }
}
