import { Injector, afterNextRender } from '@angular/core';

const WRONG_FIELD = 'input[aria-invalid=true], input.ng-invalid.ng-touched, .is-wrong :is(mat-select, input, button)';

/** Once what is wrong has been marked, the first of it gets the focus. */
export function leadToWrongField(form: () => HTMLElement | undefined, injector: Injector): void {
  afterNextRender(() => form()?.querySelector<HTMLElement>(WRONG_FIELD)?.focus(), { injector });
}
