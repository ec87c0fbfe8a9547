/*
 * Shows a button that moves the focus to the start of the page by way of PageFocus, and does
 * nothing while no page has named its start. Without the focus it is clipped to one pixel instead
 * of being removed from display, which would also take it out of the tab order.
 */
import { Component, inject } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PageFocus } from './page-focus.service';

/** The first thing that the keyboard reaches leads past the frame. Nobody else sees it. */
@Component({
  selector: 'app-skip-link',
  template: `<button type="button" class="btn" (click)="pageFocus.lead()">{{ texts.SKIP_TO_CONTENT }}</button>`,
  styles: `
    button {
      position: fixed;
      z-index: var(--z-sticky);
      top: var(--sp-1);
      inset-inline-start: var(--sp-1);
      background: var(--surface-3);
    }
    button:not(:focus) {
      width: 1px;
      height: 1px;
      padding: 0;
      overflow: hidden;
      clip-path: inset(50%);
    }
  `,
})
export class SkipLinkComponent {
  protected readonly pageFocus = inject(PageFocus);
  protected readonly texts = injectTexts();
}
