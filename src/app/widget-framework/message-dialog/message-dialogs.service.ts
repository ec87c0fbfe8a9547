import { Injectable, inject } from '@angular/core';
import { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { DialogBoxResult, DialogMessage, FrameworkDialogs, PopupData } from '@app/core/dialogs/framework-dialogs';
import { DialogBoxComponent } from './dialog-box.component';

/** Shows the messages and questions of services that stand below the widget framework. */
@Injectable({ providedIn: 'root' })
export class MessageDialogs extends FrameworkDialogs {
  private readonly dialog = inject(MatDialog);

  override openMessage(message: DialogMessage, config?: MatDialogConfig): Promise<DialogBoxResult | undefined> {
    const dialog = this.dialog.open<DialogBoxComponent, DialogMessage, DialogBoxResult>(DialogBoxComponent, {
      ...config,
      data: message,
    });
    return firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
  }

  /** The window comes with the first popup: the login page needs none. */
  override async openPopup(data: PopupData, config?: MatDialogConfig): Promise<void> {
    const { WidgetPopupComponent } = await import('../popup/widget-popup.component');
    this.dialog.open(WidgetPopupComponent, { ...config, data });
  }
}
