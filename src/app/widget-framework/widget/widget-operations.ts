import { DOCUMENT, inject, signal } from '@angular/core';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { WidgetServices } from './widget-services';

/** The small things that every widget does. */
export abstract class WidgetOperations extends WidgetServices {
  readonly #document = inject(DOCUMENT);
  readonly #busy = signal(false);

  /** A request is running: the frame shows its line. */
  get isBusy(): boolean {
    return this.#busy();
  }

  startSpinner(): void {
    this.#busy.set(true);
  }

  endSpinner(): void {
    this.#busy.set(false);
  }

  showSnackBar(message: string | readonly string[], panelClass: SnackBarPanelClass): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass });
  }

  /** `TimeIntervals.Infinite` keeps the message until the user closes it. */
  showSnackBarWithCustomDuration(
    message: string | readonly string[],
    panelClass: SnackBarPanelClass,
    durationMs: number,
  ): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data: message, panelClass, interval: durationMs });
  }

  closeDialog(result?: unknown): void {
    this.dialogPlace.dialogRef?.close(result);
  }

  /** Leaves the widget, whether it is a dialog or a view. */
  closeComponent(result?: unknown): void {
    if (this.dialogPlace.dialogRef) this.closeDialog(result);
    else void this.navigationService.backToParent();
  }

  /** While the pointer is over something that scrolls or zooms itself, the page around it stands still. */
  mouseEvent(event: 'enter' | 'exit'): void {
    const ids = [`outlet-perfect-scrollbar-${this.tabHeaderPageId ?? ''}`, 'no-tab-header-perfect-scrollbar'];
    const area = ids.map(id => this.#document.getElementById(id)).find(Boolean);
    area?.classList.toggle('disabled-perfect-scroll', event === 'enter');
  }

  /** The same for the finger on a phone: the carousel around does not turn its page. */
  swiperOff({ type, target }: Event): void {
    const carousel = target instanceof Element ? target.closest('.carousel') : null;
    carousel?.classList.toggle('pointer-event-none', type === 'touchstart');
  }
}
