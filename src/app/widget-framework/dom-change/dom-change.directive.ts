import { DestroyRef, Directive, ElementRef, inject, output } from '@angular/core';

/** Reports each change of the element itself: of its attributes, its children and its text, not of what lies deeper. */
@Directive({ selector: '[appDomChange]' })
export class DomChangeDirective {
  readonly appDomChange = output<MutationRecord>();

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const observer = new MutationObserver(changes => {
      for (const change of changes) this.appDomChange.emit(change);
    });
    observer.observe(element, { attributes: true, childList: true, characterData: true });
    inject(DestroyRef).onDestroy(() => {
      observer.disconnect();
    });
  }
}
