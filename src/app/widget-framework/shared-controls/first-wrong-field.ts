import { DOCUMENT, ElementRef, Injector, afterNextRender, afterRenderEffect, inject } from '@angular/core';

const WRONG_FIELD = 'input[aria-invalid=true], input.ng-invalid.ng-touched, .is-wrong :is(mat-select, input, button)';

/** Once what is wrong has been marked, the first of it gets the focus. */
export function leadToWrongField(form: () => HTMLElement | undefined, injector: Injector): void {
  afterNextRender(() => form()?.querySelector<HTMLElement>(WRONG_FIELD)?.focus(), { injector });
}

/**
 * Controls that are locked while something is on its way lose the focus. When they are free again, it goes to what is
 * wrong, else back to where it was, else to the first field.
 */
export function returnFocus(isLocked: () => boolean): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const document = inject(DOCUMENT);
  let last: HTMLElement | undefined;
  element.addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLElement) last = target;
  });
  let wasLocked = false;
  afterRenderEffect(() => {
    const isFree = wasLocked && !isLocked();
    wasLocked = isLocked();
    if (!isFree || document.activeElement !== document.body) return;
    const former = last?.isConnected ? last : undefined;
    (element.querySelector<HTMLElement>(WRONG_FIELD) ?? former ?? element.querySelector('input'))?.focus();
  });
}
