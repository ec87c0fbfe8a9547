import { Component, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '../shared-controls/icon-button.component';

/** Gives a widget its whole page. It stays in the bar while it is hidden, and has the focus again afterwards. */
@Component({
  selector: 'app-maximise',
  imports: [IconButtonComponent],
  template: `
    <button
      appIconButton="maximize-2 icon--small"
      [aria-label]="texts.MAXIMISE"
      [style.display]="isMaximised() ? 'none' : null"
      (click)="pressed.emit()"
    ></button>
  `,
  styles: ':host { display: contents; }',
})
export class MaximiseComponent {
  readonly isMaximised = input(false);
  readonly pressed = output();
  protected readonly texts = injectTexts();
}
