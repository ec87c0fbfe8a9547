import { Directive, booleanAttribute, input } from '@angular/core';

/**
 * The total of an order that is about to leave: `<div [appFact]="row.name" [appTotal]="row.isTotal">`. It may come while
 * the customer waits for it, and whoever doesn't see it hears it then. Its row must stay the same element meanwhile.
 */
@Directive({
  selector: 'div[appTotal]',
  host: {
    '[class.total]': 'appTotal()',
    '[attr.aria-live]': 'appTotal() && isSpoken() ? "polite" : null',
    '[attr.aria-atomic]': 'appTotal() || null',
  },
})
export class TotalDirective {
  readonly appTotal = input.required({ transform: booleanAttribute });
  /** In a form it would be heard at each key. */
  readonly isSpoken = input(true);
}
