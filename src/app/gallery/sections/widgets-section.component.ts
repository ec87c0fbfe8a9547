/*
 * Shows sample widgets in a grid of three columns, opens one of them in a dialog and raises
 * messages of four kinds. Messages leave as SnackBar notifications through the notification
 * service. The section keeps the snack bar host listening from its construction until it is
 * destroyed.
 */
import { Directionality } from '@angular/cdk/bidi';
import { Component, DestroyRef, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SnackBarPanelClass } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { SnackBarHost } from '@app/widget-framework/snack-bar/snack-bar-host.service';

import { SayPipe } from '../say.pipe';
import { SampleWidgetComponent } from './sample-widget.component';

@Component({
  selector: 'app-widgets-section',
  imports: [MatButton, SampleWidgetComponent, SayPipe],
  templateUrl: './widgets-section.component.html',
  styles: `
    .widgets {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--gap-area);
      margin-top: var(--sp-3);
      padding: var(--gap-area);
      background: var(--surface-0);
    }
  `,
})
export class WidgetsSectionComponent {
  private readonly dialog = inject(DialogRenderService);
  private readonly directionality = inject(Directionality);
  private readonly notificationService = inject(NotificationService);

  /**
   * The type limits the entries to known panel classes, so a misspelt one fails to compile.
   */
  protected readonly kinds: readonly SnackBarPanelClass[] = [
    'snack-success',
    'snack-fail',
    'snack-info',
    'snack-warning',
  ];

  constructor() {
    // Both inject calls need the injection context of the constructor. Without the unsubscribe on
    // destroy the subscription would outlive the section, and each new visit would add another
    // one.
    const listening = inject(SnackBarHost).listen();
    inject(DestroyRef).onDestroy(() => {
      listening.unsubscribe();
    });
  }

  /**
   * Opens the widget that the grid also uses, with its symbol passed as data. TLMR stands in both
   * the title and the pair, so the two must change together.
   */
  protected openPopup(): void {
    const data = {
      mainTitle: 'DETAIL_QUOTE',
      secondaryTitle: 'TLMR',
      exgStock: ['KAD', 'TLMR'],
      popupMode: true,
    };
    this.dialog.open(SampleWidgetComponent, data, 'depth');
  }

  protected showMessage(panelClass: SnackBarPanelClass): void {
    // The direction is read at each click, so the message follows the current one: rtl gives the
    // Arabic text, anything else the English.
    const isArabic = this.directionality.valueSignal() === 'rtl';
    const data = isArabic ? 'أضيف الرمز إلى قائمة المتابعة.' : 'The symbol was added to the watchlist.';
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass });
  }
}
