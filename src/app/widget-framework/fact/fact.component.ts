import { Component, input } from '@angular/core';

/**
 * A name and what there is to say of it, in a list with the class `facts`, or `sums` for what something costs:
 * `<dl class="facts"><div [appFact]="texts.LAST_PRICE">{{ price() }}</div></dl>`. `total` stands out.
 */
@Component({
  selector: 'div[appFact]',
  template: `
    <dt>{{ appFact() }}</dt>
    <dd class="num"><ng-content /></dd>
  `,
})
export class FactComponent {
  readonly appFact = input.required<string | undefined>();
}
