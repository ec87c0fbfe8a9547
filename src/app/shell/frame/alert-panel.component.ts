import {
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
  untracked,
} from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { SnackBarMessage } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';

/**
 * The user's alerts that have gone off, until he has closed each: a message of the snack bar would replace them. Windows
 * stand above them, and small screens have one line for the newest, over the foot of the frame: never over an order.
 */
@Component({
  selector: 'app-alert-panel',
  imports: [IconButtonComponent, IconComponent],
  template: `
    @for (alert of shownAlerts(); track alert) {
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
    @if (alerts().length > 1) {
      <button type="button" class="btn btn--small" (click)="alerts.set([])">
        {{ texts.CLOSE_ALL }} ({{ alerts().length }})
      </button>
    }
  `,
  styleUrl: './alert-panel.component.scss',
  host: {
    '[class.is-line]': 'isSmall',
    '[class.is-empty]': '!alerts().length',
    '[class.is-at-start]': 'isAtStart()',
    '(document:keydown.escape)': 'leave($event)',
  },
})
export class AlertPanelComponent {
  private readonly device = inject(DeviceInformationService);
  private readonly notificationService = inject(NotificationService);
  protected readonly texts = injectTexts();

  /** The newest first. */
  protected readonly alerts = signal<readonly SnackBarMessage[]>([]);
  protected readonly shownAlerts = computed(() => (this.isSmall ? this.alerts().slice(0, 1) : this.alerts()));

  /** An order that is being typed stays in sight, wherever its ticket stands. */
  protected readonly isAtStart = signal(false);

  constructor() {
    const { nativeElement: panel } = inject<ElementRef<HTMLElement>>(ElementRef);
    afterRenderEffect(() => {
      if (this.alerts().length === 1) this.isAtStart.set(untracked(this.isAtStart) !== isOverTicket(panel));
    });
    const take = (alert: SnackBarMessage | null) => {
      if (alert) this.alerts.update(shown => [alert, ...shown]);
    };
    const listening = this.notificationService.listen(NotificationTypes.AlertPopUp, take, true);
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }

  protected get isSmall(): boolean {
    return this.device.isMobileDevice || this.device.isLowScreen;
  }

  /** The first one says what has happened. */
  protected linesOf({ data }: SnackBarMessage): readonly string[] {
    const lines = [data].flat();
    return this.isSmall ? lines.slice(0, 1) : lines;
  }

  protected close(alert: SnackBarMessage): void {
    this.alerts.update(shown => shown.filter(other => other !== alert));
  }

  /** The key, not the way back, which is told as one: that leads to the page before. */
  protected leave({ defaultPrevented, isTrusted }: Event): void {
    if (isTrusted && !defaultPrevented) this.alerts.update(([, ...others]) => others);
  }
}

function isOverTicket(panel: HTMLElement): boolean {
  const { left, right, top, bottom } = panel.getBoundingClientRect();
  return [...panel.ownerDocument.querySelectorAll('app-ticket-frame')].some(ticket => {
    const box = ticket.getBoundingClientRect();
    return box.left < right && box.right > left && box.top < bottom && box.bottom > top;
  });
}
