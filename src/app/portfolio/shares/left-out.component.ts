import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';

/** Says below shares or results which holdings they don't count, since there is no rate for their currencies. */
@Component({
  selector: 'app-left-out',
  template: `{{ text() }}`,
  host: { class: 'muted font-small', '[hidden]': '!currencies().length' },
})
export class LeftOutComponent {
  readonly currencies = input.required<readonly string[]>();

  private readonly texts = injectTexts();
  protected readonly text = computed(() =>
    this.texts.NOT_COUNTED_WITHOUT_RATE.replace('|CURRENCIES|', this.currencies().join(this.texts.LIST_SEPARATOR)),
  );
}
