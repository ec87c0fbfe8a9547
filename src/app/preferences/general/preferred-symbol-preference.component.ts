/*
 * Shows the preferred symbol in a search field and saves another one when it is kept. The whole
 * state is one key string: a search result is turned into a key, the stock on display is computed
 * from it, and keep splits it again. A key that can't be read shows no stock and isn't saved.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { readSymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

/** The symbol with which screens begin. */
@Component({
  selector: 'app-preferred-symbol-preference',
  imports: [IconComponent, MatTooltip, PreferenceItemComponent, WidgetSymbolSearchComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.PREFERRED_SYMBOL">
      <button
        itemTool
        #tip="matTooltip"
        type="button"
        class="icon-btn"
        [attr.aria-label]="texts.PREFERRED_SYMBOL_TOOLTIP"
        [matTooltip]="texts.PREFERRED_SYMBOL_TOOLTIP"
        (click)="tip.toggle()"
      >
        <app-icon name="uni-info" />
      </button>
      <app-widget-symbol-search [stockObj]="stock()" />
    </app-preference-item>
  `,
})
export class PreferredSymbolPreferenceComponent extends PreferenceItemBase {
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  /**
   * Read from the preferences once, when the component is created; after that the search alone
   * changes it.
   */
  private readonly chosenKey = signal(this.preferencesService.getPrefAsString(Preferences.preferredSymbol));
  /**
   * Follows chosenKey, so a new search result replaces the stock in the field without further
   * steps. The store is asked with the exchange and the symbol as a pair.
   */
  protected readonly stock = computed(() => {
    const pair = readSymbolKey(this.chosenKey());
    return pair ? this.exchangeDataStore.getOrAddStock(pair) : null;
  });

  /** The search tells it; the symbol in use changes without anything being chosen here. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    // Stored in the same form as the preference, so that keep can write it as it is.
    this.chosenKey.set(symbolKey(exchangeCode, symbolCode));
  }

  override keep(): void {
    // Without a readable pair, neither the preference nor userState is touched.
    const pair = readSymbolKey(this.chosenKey());
    if (!pair) return;
    const [exchangeCode, symbolCode] = pair;
    this.preferencesService.setStringPref(Preferences.preferredSymbol, this.chosenKey());
    // The preference holds the key as one string while userState holds the two codes apart, so
    // both are set together to keep them in step.
    this.userState.preferredSymbol = { exchangeCode, symbolCode };
  }
}
