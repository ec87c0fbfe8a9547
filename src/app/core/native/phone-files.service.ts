import { Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '../device/device-information.service';
import { LoggerService } from '../logging/logger.service';
import { NATIVE_APP } from './native-bridge';

const CATEGORY = 'NativeShellService';

/** A written file has an address; without one the file was not saved. */
export interface FileWriteResult {
  readonly uri?: string;
  /** What went wrong. */
  readonly message?: string;
}

/** Writes files to the public storage of the phone, and shows them. */
@Injectable({ providedIn: 'root' })
export class PhoneFiles {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);

  /** `data` is a data address. A failure is a result too: callers look for the address of the file. */
  async write(path: string, data: string): Promise<FileWriteResult> {
    this.loggerService.logInfo('Writing file', CATEGORY);
    try {
      if (!this.nativeApp) throw new Error('There is no phone app');
      const directory = this.deviceInformationService.isAndroid ? 'EXTERNAL' : 'DOCUMENTS';
      const result = await this.nativeApp.plugins.Filesystem.writeFile({ path, data, directory, recursive: true });
      this.loggerService.logInfo('File saved', CATEGORY);
      return result;
    } catch (error) {
      this.loggerService.logInfo('Unable to save file', CATEGORY);
      return error instanceof Error ? error : new Error(String(error));
    }
  }

  async open(filePath: string): Promise<void> {
    try {
      await this.nativeApp?.plugins.FileOpener.open({ filePath });
    } catch (error) {
      this.loggerService.logWarning('The phone has no viewer for the file', CATEGORY, error);
    }
  }
}
