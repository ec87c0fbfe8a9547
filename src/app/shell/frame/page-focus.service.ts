import { DOCUMENT, Injectable, inject } from '@angular/core';

/** In these the user goes on with what he has begun, whatever page there is behind. */
const STAYS = 'main, input, .cdk-overlay-container';

/** Where the keyboard begins on a page. */
@Injectable({ providedIn: 'root' })
export class PageFocus {
  private readonly document = inject(DOCUMENT);
  private start: HTMLElement | undefined;
  private kept: HTMLElement | undefined;

  beginAt(start: HTMLElement | undefined): void {
    this.start = start;
  }

  lead(): void {
    this.start?.blur(); // or it would not be read again
    this.start?.focus({ preventScroll: true });
  }

  /** Here the focus stays, also when the next page comes. */
  keepAt(control: HTMLElement | null): void {
    control?.focus();
    this.kept = control ?? undefined;
  }

  followPage(): void {
    const { activeElement } = this.document;
    const isKept = activeElement === this.kept;
    this.kept = undefined;
    if (activeElement === this.start || !(isKept || activeElement?.closest(STAYS))) this.lead();
  }
}
