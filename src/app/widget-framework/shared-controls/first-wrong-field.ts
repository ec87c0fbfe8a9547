import { DOCUMENT, ElementRef, Injector, afterNextRender, afterRenderEffect, inject } from '@angular/core';

const WRONG_FIELD = 'input[aria-invalid=true], input.ng-invalid.ng-touched, .is-wrong :is(mat-select, input, button)';

/**
 * Once what is wrong has been marked, the first of it gets the focus, and a number there gives way to what is typed next.
 * Who is in that field already may be typing the next one: he keeps every digit.
 */
export function leadToWrongField(form: () => HTMLElement | undefined, injector: Injector): void {
  const lead = () => {
    const field = form()?.querySelector<HTMLElement>(WRONG_FIELD);
    if (!field || field === field.ownerDocument.activeElement) return;
    field.focus();
    if (field instanceof HTMLInputElement && field.inputMode === 'decimal') field.select();
  };
  afterNextRender(lead, { injector });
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
