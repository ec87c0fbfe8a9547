import { Component, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { SearchedSymbol } from './searched-symbol';

/** Finds the symbol by which a list is searched. The widget around hears of it by `onSymbolSearchSuccess`. */
@Component({
  selector: 'app-symbol-field',
  imports: [WidgetSymbolSearchComponent],
  template: `
    <span class="label">{{ texts.SYMBOL }}</span>
    <app-widget-symbol-search [stockObj]="searched().stock()" [hideFlag]="true" (pointerdown)="opening.emit()" />
  `,
  host: { class: 'field' },
})
export class SymbolFieldComponent {
  readonly searched = input.required<SearchedSymbol>();
  /** Phones leave the page for it, so fast that this has to be told before the click. */
  readonly opening = output();

  protected readonly texts = injectTexts();
}
