import { ApplicationRef, DOCUMENT, DestroyRef, Injectable, effect, inject, untracked } from '@angular/core';

/**
 * What stands over a page, or has taken the place of its form. Escape leaves the uppermost, and on phones and tablets so
 * does the way back, which leads to another page only from the page itself.
 */
@Injectable({ providedIn: 'root' })
export class Layers {
  private readonly document = inject(DOCUMENT);
  /** Windows, menus and lists of choices know the key themselves; they stand above all of these. */
  private layers: readonly (() => void)[] = [];

  constructor() {
    this.document.addEventListener('keydown', event => {
      const leave = this.layers.at(-1);
      if (!leave || event.key !== 'Escape' || event.defaultPrevented) return;
      event.preventDefault();
      leave();
    });
  }

  /**
   * In a constructor: from now on `leave` is called to leave what `isShown` tells of. The effect belongs to the
   * application, since those of a component rest while its page is kept in the background.
   */
  follow(isShown: () => boolean, leave: () => void): void {
    const following = effect(
      onCleanup => {
        if (!isShown()) return;
        const layer = () => {
          untracked(leave);
        };
        this.layers = [...this.layers, layer];
        onCleanup(() => {
          this.layers = this.layers.filter(other => other !== layer);
        });
      },
      { injector: inject(ApplicationRef).injector, manualCleanup: true },
    );
    inject(DestroyRef).onDestroy(() => {
      following.destroy();
    });
  }

  /** Leaves the uppermost layer, or stays on one that can't be left now. False: there is none but the page. */
  leaveTop(): boolean {
    const init = { key: 'Escape', code: 'Escape', keyCode: 27, bubbles: true, cancelable: true };
    const escape = new KeyboardEvent('keydown', init);
    (this.document.activeElement ?? this.document.body).dispatchEvent(escape);
    return escape.defaultPrevented;
  }
}
