import {
  Component,
  DestroyRef,
  ElementRef,
  Injector,
  afterNextRender,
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
import { PageFocus } from './page-focus.service';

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
      <button type="button" class="btn btn--small" (click)="keep([])">
        {{ texts.CLOSE_ALL }} ({{ alerts().length }})
      </button>
    }
  `,
  styleUrl: './alert-panel.component.scss',
  host: {
    '[class.is-line]': 'isSmall',
    '[class.is-empty]': '!alerts().length',
    '[class.is-at-start]': 'isAtStart()',
    '(focusin)': 'remember($event)',
    '(document:keydown.escape)': 'leave($event)',
  },
})
export class AlertPanelComponent {
  private readonly device = inject(DeviceInformationService);
  private readonly injector = inject(Injector);
  private readonly notificationService = inject(NotificationService);
  private readonly pageFocus = inject(PageFocus);
  private readonly panel = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly texts = injectTexts();

  /** The newest first. */
  protected readonly alerts = signal<readonly SnackBarMessage[]>([]);
  protected readonly shownAlerts = computed(() => (this.isSmall ? this.alerts().slice(0, 1) : this.alerts()));

  /** An order that is being typed stays in sight, wherever its ticket stands. */
  protected readonly isAtStart = signal(false);

  /** Where the customer was before he came to the alerts. */
  private former: HTMLElement | undefined;

  constructor() {
    afterRenderEffect(() => {
      if (this.alerts().length === 1) this.isAtStart.set(untracked(this.isAtStart) !== isOverTicket(this.panel));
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
    this.keep(this.alerts().filter(other => other !== alert));
  }

  /** The key, not the way back, which is told as one: that leads to the page before. */
  protected leave({ defaultPrevented, isTrusted }: Event): void {
    if (isTrusted && !defaultPrevented) this.keep(this.alerts().slice(1));
  }

  protected remember({ relatedTarget }: FocusEvent): void {
    if (relatedTarget instanceof HTMLElement && !this.panel.contains(relatedTarget)) this.former = relatedTarget;
  }

  /** The focus of one that is closed goes to the next, and after the last to where it was. */
  protected keep(alerts: readonly SnackBarMessage[]): void {
    const hadFocus = !!this.panel.querySelector(':focus');
    this.alerts.set(alerts);
    if (!hadFocus) return;
    afterNextRender(
      () => {
        const next = this.panel.querySelector('button') ?? this.former;
        if (next?.isConnected) next.focus({ preventScroll: true });
        else this.pageFocus.lead();
      },
      { injector: this.injector },
    );
  }
}

function isOverTicket(panel: HTMLElement): boolean {
  const { left, right, top, bottom } = panel.getBoundingClientRect();
  return [...panel.ownerDocument.querySelectorAll('app-ticket-frame')].some(ticket => {
    const box = ticket.getBoundingClientRect();
    return box.left < right && box.right > left && box.top < bottom && box.bottom > top;
  });
}
