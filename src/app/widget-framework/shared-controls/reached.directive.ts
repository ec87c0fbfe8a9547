/*
 * Watches its element from the first render until it is destroyed, and turns the observer's
 * reports into an output.
 */
import { DestroyRef, Directive, ElementRef, afterNextRender, inject, output } from '@angular/core';

/** Tells each time the customer has scrolled to the element: `<button appReached (appReached)="loadNextPage()">`. */
@Directive({ selector: '[appReached]' })
export class ReachedDirective {
  readonly appReached = output();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const observer = new IntersectionObserver(entries => {
        // Reports also come on leaving and once at the start, so an element already in view emits
        // without scrolling.
        if (entries.some(({ isIntersecting }) => isIntersecting)) this.appReached.emit();
      });
      observer.observe(element);
      destroyRef.onDestroy(() => {
        observer.disconnect();
      });
    });
  }
}
