import { Injectable, inject } from '@angular/core';
import { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { DialogBoxResult, DialogMessage, FrameworkDialogs, PopupData } from '@app/core/dialogs/framework-dialogs';
import { LocalizationService } from '@app/core/localization/localization.service';
import { DialogBoxComponent } from './dialog-box.component';

/** Shows the messages and questions of services that stand below the widget framework. */
@Injectable({ providedIn: 'root' })
export class MessageDialogs extends FrameworkDialogs {
  private readonly dialog = inject(MatDialog);
  private readonly localizationService = inject(LocalizationService);

  override openMessage(message: DialogMessage, config?: MatDialogConfig): Promise<DialogBoxResult | undefined> {
    const dialog = this.dialog.open<DialogBoxComponent, DialogMessage, DialogBoxResult>(DialogBoxComponent, {
      ...config,
      data: message,
    });
    return firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
  }

  override openPopup(data: PopupData, config?: MatDialogConfig): void {
    const title = this.localizationService.language[data.mainTitle] ?? data.mainTitle;
    this.dialog.open(DialogBoxComponent, { ...config, data: { ...data, title } });
  }
}
