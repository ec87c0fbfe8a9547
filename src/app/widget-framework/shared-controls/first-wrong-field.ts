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
  /** None once the focus has left for something else, such as a window. */
  let last: HTMLElement | undefined;
  element.addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLElement) last = target;
  });
  element.addEventListener('focusout', ({ relatedTarget }) => {
    if (relatedTarget) last = undefined;
  });
  let wasLocked = false;
  afterRenderEffect(() => {
    const isFree = wasLocked && !isLocked();
    wasLocked = isLocked();
    if (!isFree || !last || document.activeElement !== document.body) return;
    const former = last.isConnected ? last : element.querySelector('input');
    (element.querySelector<HTMLElement>(WRONG_FIELD) ?? former)?.focus();
  });
}
