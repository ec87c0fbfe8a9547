import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';

/** Stands after the name of a product of which parts can be bought. */
@Component({
  selector: 'app-parts-mark',
  template: `<img
    src="assets/images/fractional-fixed-income-icon.svg"
    width="16"
    height="16"
    [alt]="texts.SOLD_IN_PARTS"
    [title]="texts.SOLD_IN_PARTS"
  />`,
  styles: `
    :host {
      display: inline-flex;
      flex: none;
      vertical-align: middle;
    }
  `,
})
export class PartsMarkComponent {
  protected readonly texts = injectTexts();
}
