import { Component, DestroyRef, inject, signal } from '@angular/core';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';

/** The user's alerts that have gone off, until he has closed each: a message of the snack bar would replace them. */
@Component({
  selector: 'app-alert-panel',
  imports: [IconButtonComponent, IconComponent],
  template: `
    @for (alert of alerts(); track alert) {
      <div class="snack" [class]="alert.panelClass" role="alert">
        <span class="snack-msg-icon-container"><app-icon name="bell" /></span>
        <div class="grow">
          @for (line of linesOf(alert); track $index) {
            <p>{{ line }}</p>
          }
        </div>
        <button appIconButton="uni-close icon--small" [aria-label]="texts.CLOSE" (click)="close(alert)"></button>
      </div>
    }
  `,
  styles: `
    :host {
      position: fixed;
      z-index: var(--z-message);
      inset-block-start: calc(var(--h-header) + var(--sp-2)); /* they stay: the header must remain usable */
      inset-inline-end: var(--sp-2);
      display: grid;
      gap: var(--sp-1);
      width: 320px;
      max-height: calc(100vh - var(--h-header) - 2 * var(--sp-2));
      overflow: hidden auto;
    }
    :host-context(.ios) {
      width: min(400px, 100vw - 2 * var(--sp-2));
    }
  `,
})
export class AlertPanelComponent {
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();

  protected readonly alerts = signal<readonly SnackBarMessage[]>([]);

  constructor() {
    const take = (alert: SnackBarMessage | null) => {
      if (alert) this.alerts.update(shown => [...shown, alert]);
    };
    const listening = this.notificationService.listen(NotificationTypes.AlertPopUp, take, true);
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }

  protected linesOf({ data }: SnackBarMessage): readonly string[] {
    return [data].flat();
  }

  protected close(alert: SnackBarMessage): void {
    this.alerts.update(shown => shown.filter(other => other !== alert));
  }
}
