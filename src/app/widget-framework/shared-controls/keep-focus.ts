import { DOCUMENT, ElementRef, afterRenderEffect, inject } from '@angular/core';

/**
 * Gives the focus to the first of these controls in sight whenever another screen has taken the place of the one that had
 * it: who uses the keyboard alone would begin anew else. Who works elsewhere on the page stays there, and with `ifLost`
 * so does who works in a control that is still there. Of several selectors the first counts that finds one.
 */
export function keepFocus(screen: () => unknown, controls: string | readonly string[], { ifLost = false } = {}): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const document = inject(DOCUMENT);
  let shown = screen();
  afterRenderEffect(() => {
    if (screen() === shown) return;
    shown = screen();
    const { activeElement, body } = document;
    if (activeElement && activeElement !== body && (ifLost || !element.contains(activeElement))) return;
    const found = [controls].flat().flatMap(selector => [...element.querySelectorAll<HTMLElement>(selector)]);
    found.find(control => control.getClientRects().length > 0 && !control.matches(':disabled'))?.focus();
  });
}
