import { Component, Directive, inject } from '@angular/core';
import { MAT_SNACK_BAR_DATA, MatSnackBarRef } from '@angular/material/snack-bar';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';

export interface SnackBarData {
  readonly message: string | readonly string[];
  /** Id of the element that holds the text. */
  readonly id?: string | undefined;
  readonly signs?: readonly SnackBarPanelClass[] | undefined;
}

const ICONS: Readonly<Record<string, string>> = {
  'snack-success': 'circle-check',
  'snack-fail': 'circle-x',
  'snack-warning': 'triangle-alert',
};

/** What a message of the snack bar holds, without its look. */
@Directive()
export abstract class SnackBarBaseDirective {
  readonly data = inject<SnackBarData>(MAT_SNACK_BAR_DATA);
  readonly id = this.data.id ?? 'snack-bar';
  readonly lines = [this.data.message].flat();

  /** The message that is open, set by whoever opened it. */
  snackBarComponenetRef: MatSnackBarRef<unknown> | undefined;

  private readonly notificationService = inject(NotificationService);

  onClose(): void {
    this.snackBarComponenetRef?.dismiss();
    this.notificationService.notify(NotificationTypes.SnackBarClosed, { isClosed: true });
  }
}

/** A short message at the top of the screen, until its time is over or the user closes it. */
@Component({
  selector: 'app-snack-bar',
  imports: [IconButtonComponent, IconComponent],
  template: `
    <div class="snack">
      @if (data.signs; as signs) {
        <ul class="grow">
          @for (line of lines; track $index) {
            <li [class]="signs[$index]">
              <span class="snack-msg-icon-container"><app-icon [name]="iconOf(signs[$index])" /></span>
              <p>{{ line }}</p>
            </li>
          }
        </ul>
      } @else {
        <span class="snack-msg-icon-container"><app-icon [name]="iconOf(id)" /></span>
        <div class="grow" [id]="id">
          @for (line of lines; track $index) {
            <p>{{ line }}</p>
          }
        </div>
      }
      <button appIconButton="uni-close icon--small" [aria-label]="texts.CLOSE" (click)="onClose()"></button>
    </div>
  `,
})
export class SnackBarComponent extends SnackBarBaseDirective {
  protected readonly texts = injectTexts();

  protected iconOf(sign = ''): string {
    return ICONS[sign] ?? 'uni-info';
  }
}
