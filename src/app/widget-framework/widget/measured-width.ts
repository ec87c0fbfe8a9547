import { DestroyRef, ElementRef, Signal, inject, signal } from '@angular/core';

/** How many pixels wide the component is, for what a style sheet can't decide. To be called in a field initialiser. */
export function measuredWidth(): Signal<number> {
  const width = signal(0);
  if (!('ResizeObserver' in globalThis)) return width; // tests without a laid-out page
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const observer = new ResizeObserver(() => {
    width.set(element.clientWidth);
  });
  observer.observe(element);
  inject(DestroyRef).onDestroy(() => {
    observer.disconnect();
  });
  return width;
}
