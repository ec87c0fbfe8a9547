import { DestroyRef, ElementRef, inject } from '@angular/core';

const REACHED = 'a[href], button:not(:disabled), input, select, textarea, [tabindex="0"]';

/**
 * An element that scrolls and holds nothing that takes the focus takes it itself, or the keyboard could not scroll it.
 * To be called while its directive is built.
 */
export function reachByKeyboard(): void {
  if (!('ResizeObserver' in globalThis)) return; // tests without a laid-out page
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const sizes = new ResizeObserver(() => {
    const isNeeded = element.scrollHeight > element.clientHeight && !element.querySelector(REACHED);
    if (isNeeded) element.tabIndex = 0;
    else element.removeAttribute('tabindex');
  });
  const watchSizes = () => {
    sizes.disconnect();
    for (const part of [element, ...element.children]) sizes.observe(part);
  };
  const content = new MutationObserver(watchSizes);
  content.observe(element, { childList: true });
  watchSizes();
  inject(DestroyRef).onDestroy(() => {
    content.disconnect();
    sizes.disconnect();
  });
}
