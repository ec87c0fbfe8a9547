import { DOCUMENT, ElementRef, afterRenderEffect, inject } from '@angular/core';

/**
 * An entry that has the focus may go to another list, or to another place in its own, when `entries` change. Then its
 * button has the focus there, if it is still in its list, else the one that has taken its place.
 */
export function keepPlace(entries: () => unknown): void {
  const document = inject(DOCUMENT);
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let list: Element | null = null;
  let button: HTMLElement | undefined;
  let place = 0;
  element.addEventListener('focusin', ({ target }) => {
    if (!(target instanceof HTMLElement)) return;
    list = target.closest('ul');
    button = target;
    place = buttonsOf(list).indexOf(target);
  });
  afterRenderEffect(() => {
    entries();
    if (!list || document.activeElement !== document.body) return;
    const buttons = buttonsOf(list);
    const own = buttons.find(other => other === button);
    (own ?? buttons[Math.min(place, buttons.length - 1)])?.focus();
  });
}

function buttonsOf(list: Element | null): HTMLElement[] {
  return [...(list?.querySelectorAll('button') ?? [])];
}
