import { Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '../device/device-information.service';
import { NotificationTypes } from '../events/notification-types';
import { NotificationService } from '../events/notification.service';
import { toBase64 } from '../formatting/byte-text';
import { injectTexts } from '../localization/inject-texts';
import { LocalizationService } from '../localization/localization.service';
import { NativeShellService } from '../native/native-shell.service';
import { PageActions } from '../platform/page-actions.service';
import type { SheetRow } from './workbook';

const TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** Writes tables to spreadsheet files. */
@Injectable({ providedIn: 'root' })
export class ExcelExportService {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly localizationService = inject(LocalizationService);
  private readonly texts = injectTexts();
  private readonly nativeShellService = inject(NativeShellService);
  private readonly notificationService = inject(NotificationService);
  private readonly pageActions = inject(PageActions);

  /** The members of the rows are the titles of the columns, in the language of the user. */
  async exportExcel(rows: readonly SheetRow[], fileName: string): Promise<void> {
    const { createWorkbook } = await import('./workbook');
    const content = createWorkbook(rows, this.localizationService.isRTLMode);
    const name = `${fileName}.xlsx`;
    if (this.deviceInformationService.isNativeApp) await this.saveOnPhone(name, content);
    else this.pageActions.saveFile(name, new Blob([content], { type: TYPE }));
  }

  private async saveOnPhone(name: string, content: Uint8Array): Promise<void> {
    const path = this.deviceInformationService.isAndroid ? `Download/${name}` : name;
    const { uri } = await this.nativeShellService.fileWrite(path, `data:${TYPE};base64,${toBase64(content)}`);
    const { FILE_SAVED, SAVE_FAILED } = this.texts;
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: uri ? FILE_SAVED : SAVE_FAILED,
      panelClass: uri ? 'snack-success' : 'snack-fail',
    });
  }
}
