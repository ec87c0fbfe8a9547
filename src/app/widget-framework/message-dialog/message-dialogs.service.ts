import { Injectable, inject } from '@angular/core';
import { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { DialogBoxResult, DialogMessage, FrameworkDialogs, PopupData } from '@app/core/dialogs/framework-dialogs';

/** Shows the messages and questions of services that stand below the widget framework. */
@Injectable({ providedIn: 'root' })
export class MessageDialogs extends FrameworkDialogs {
  private readonly dialog = inject(MatDialog);

  /** Box and window come with the first dialog: the login page needs none. */
  override async openMessage(message: DialogMessage, config?: MatDialogConfig): Promise<DialogBoxResult | undefined> {
    const { DialogBoxComponent } = await import('./dialog-box.component');
    const dialog = this.dialog.open<unknown, DialogMessage, DialogBoxResult>(DialogBoxComponent, {
      ...config,
      data: message,
    });
    return firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
  }

  override async openPopup(data: PopupData, config?: MatDialogConfig): Promise<void> {
    const { WidgetPopupComponent } = await import('../popup/widget-popup.component');
    this.dialog.open(WidgetPopupComponent, { ...config, data });
  }
}
