/*
 * Chooses between a fixed market for the header and the one shown last. One field stands for two
 * preferences: the mode, and the market that counts when the mode is the default one. Choices
 * gather in a PreferenceChanges, from which the field also gets its value, and keep writes them.
 */
import { Component, computed, inject } from '@angular/core';
import { DefaultSelectionMode } from '@app/constants/controls';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

const { showDefault, showLastSelected } = DefaultSelectionMode;
/** In place of a market: the one that was shown last. */
const LAST = '';

/** The market with which the header begins. */
@Component({
  selector: 'app-trading-interest-preference',
  imports: [PreferenceItemComponent, SelectFieldComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.TRADING_INTEREST">
      <app-select-field
        [aria-label]="texts.TRADING_INTEREST"
        [options]="options()"
        [value]="chosen()"
        (valueChange)="choose($event)"
      />
    </app-preference-item>
  `,
})
export class TradingInterestPreferenceComponent extends PreferenceItemBase {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly changes = new PreferenceChanges();

  /**
   * The entry for the last market stays in first place; chosen relies on this when it takes the
   * second entry as the first real market.
   */
  protected readonly options = computed(() => [
    { value: LAST, viewValue: this.texts.LAST_SELECTED_MARKET },
    ...this.userState.nonVirtualExchangeList.map(code => ({
      value: code,
      viewValue: this.exchangeDataStore.getOrAddExchange(code).live().longDesc,
    })),
  ]);
  protected readonly chosen = computed(() => {
    // The mode goes first: a market may still be stored from earlier, but it doesn't count while
    // the last one shown is wanted. The constant is turned into text because the preference is
    // read as text.
    if (this.changes.text(Preferences.topBarIndexDisplaySelection) === String(showLastSelected)) return LAST;
    const [, first] = this.options();
    const market = this.changes.text(Preferences.AppHeaderDefaultExchange);
    // A stored market that is no longer on offer gives way to the first one. With A and B in the
    // list, a stored B stays and a stored C shows A. With no markets at all the value is
    // undefined.
    return market && this.options().some(({ value }) => value === market) ? market : first?.value;
  });

  override keep(): void {
    this.changes.write();
  }

  protected choose(market: string): void {
    this.changes.choose(Preferences.topBarIndexDisplaySelection, market === LAST ? showLastSelected : showDefault);
    // Going over to the last market shown leaves the stored market as it was, so choosing a market
    // again sets both preferences.
    if (market !== LAST) this.changes.choose(Preferences.AppHeaderDefaultExchange, market);
  }
}
