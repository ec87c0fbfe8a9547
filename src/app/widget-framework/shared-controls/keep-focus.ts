import { ElementRef, afterRenderEffect, inject } from '@angular/core';

/**
 * Gives the focus to the first of these controls in sight whenever another screen has taken the place of the one that had
 * it: who uses the keyboard alone would begin anew else.
 */
export function keepFocus(screen: () => unknown, controls: string): void {
  const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  let shown = screen();
  afterRenderEffect(() => {
    if (screen() === shown) return;
    shown = screen();
    const inSight = [...element.querySelectorAll<HTMLElement>(controls)].find(
      control => control.getClientRects().length > 0,
    );
    inSight?.focus();
  });
}
