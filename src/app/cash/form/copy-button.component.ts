/*
 * Copies a number to the clipboard and confirms it by a changed icon and label, for as long as the
 * number shown is the one copied.
 */
import { Component, computed, input, signal } from '@angular/core';
import { CdkCopyToClipboard } from '@angular/cdk/clipboard';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';

/** Copies a number that the customer needs at his own bank. */
@Component({
  selector: 'app-copy-button',
  imports: [CdkCopyToClipboard, IconButtonComponent],
  template: `
    <button
      type="button"
      [appIconButton]="isCopied() ? 'uni-check' : 'copy'"
      [aria-label]="isCopied() ? texts.COPIED : texts.COPY_NUMBER + ': ' + name()"
      [cdkCopyToClipboard]="number()"
      (cdkCopyToClipboardCopied)="copied.set($event ? number() : undefined)"
    ></button>
  `,
})
export class CopyButtonComponent {
  readonly number = input.required<string>();
  /** What the number is: there may be several. */
  readonly name = input.required<string>();

  protected readonly texts = injectTexts();
  /**
   * Holds the number itself instead of a flag: once '123' is copied and the input becomes '456',
   * the two differ and the copy icon returns. A failed copy stores undefined, which equals no
   * number.
   */
  protected readonly copied = signal<string | undefined>(undefined);
  protected readonly isCopied = computed(() => this.copied() === this.number());
}
