import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { isolate } from '@app/core/formatting/isolate';
import { IconComponent } from '../icon/icon.component';
import { WidgetSymbolSearchComponent } from '../symbol-search-field/widget-symbol-search.component';

/** In the place of a page about a symbol that nobody knows: a link may be old, or misspelt. */
@Component({
  selector: 'app-unknown-symbol',
  imports: [IconComponent, WidgetSymbolSearchComponent],
  template: `
    <div class="state" role="status">
      <app-icon name="search" />
      <p class="state__text">{{ message() }}</p>
      <app-widget-symbol-search />
    </div>
  `,
  styles: ':host { flex: 1; }',
})
export class UnknownSymbolComponent {
  readonly symbolCode = input.required<string>();

  protected readonly texts = injectTexts();
  protected readonly message = computed(() => {
    return this.texts.SYMBOL_NOT_FOUND.replace('|SYMBOL|', () => isolate(this.symbolCode()));
  });
}
