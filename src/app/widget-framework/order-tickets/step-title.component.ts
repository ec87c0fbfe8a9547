import { Component, input, output } from '@angular/core';
import { MatDialogTitle } from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '../shared-controls/icon-button.component';

/** Heads the window in which an order goes on beside its form. Closing it leads back there. */
@Component({
  selector: 'app-step-title',
  imports: [IconButtonComponent, MatDialogTitle],
  template: `
    <h2 mat-dialog-title [attr.aria-label]="heading() ?? texts.CONFIRM_ORDER">
      <span class="grow">{{ heading() ?? texts.CONFIRM_ORDER }}</span>
      <button
        appIconButton="uni-close"
        [aria-label]="texts.CLOSE"
        [disabled]="isSending()"
        (click)="closed.emit()"
      ></button>
    </h2>
  `,
})
export class StepTitleComponent {
  readonly heading = input<string>();
  readonly isSending = input.required<boolean>();
  readonly closed = output();

  protected readonly texts = injectTexts();
}
