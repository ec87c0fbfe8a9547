import { DOCUMENT, Injectable, inject } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { CLOCK } from '@app/core/platform/browser';
import { PageActions } from '@app/core/platform/page-actions.service';
import { PdfPopupComponent } from './pdf-popup.component';

export interface PdfDocument {
  readonly title: string;
  /** Where a phone's application saves it. */
  readonly fileName: string;
  /** From one of our back ends. Whoever asks for it first gives the promise at once; undefined: there is no document. */
  readonly address: string | undefined | Promise<string | undefined>;
}

/** Shows documents of the back end: in a window, or on phones and tablets where documents are shown there. */
@Injectable({ providedIn: 'root' })
export class PdfDocuments {
  private readonly clock = inject(CLOCK);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialog = inject(DialogRenderService);
  private readonly frameAddresses = inject(FrameAddresses);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly notificationService = inject(NotificationService);
  private readonly pageActions = inject(PageActions);
  private readonly texts = injectTexts();
  private readonly window = inject(DOCUMENT).defaultView;

  /** Unknown in older browsers. */
  private get isJustPressed(): boolean {
    const { userActivation }: Partial<Navigator> = this.window?.navigator ?? {};
    return !!userActivation?.isActive;
  }

  /** False without an address that can be opened: the caller says why. */
  async open({ title, fileName, address }: PdfDocument): Promise<boolean> {
    const { isAndroid, isNativeApp, isTabletDevice, isTouchDevice } = this.deviceInformationService;
    // Safari opens a window only while the finger is on the button.
    const target = isTouchDevice && !isNativeApp && !isAndroid ? this.window?.open('', '_blank') : undefined;
    const pdfUrl = webAddress(await address);
    if (!pdfUrl) {
      target?.close();
      return false;
    }
    if (target) target.location.href = pdfUrl;
    else if (isNativeApp && isAndroid && !isTabletDevice) await this.save(pdfUrl, fileName);
    else if (isNativeApp || isTouchDevice) await this.nativeShellService.openUrlInBrowser(pdfUrl);
    // Late answers come too late for a tab, which the browser opens only for a click: then the window leads there.
    else if (this.frameAddresses.needsTab(pdfUrl) && this.isJustPressed) this.pageActions.openInNewTab(pdfUrl);
    else this.dialog.open(PdfPopupComponent, { title, pdfUrl, isFromBackEnd: true }, 'table');
    return true;
  }

  /** Keeps a document that was made here: a phone's application opens it at once. False when the customer reads that it failed. */
  async keep(name: string, content: Blob): Promise<boolean> {
    const { isAndroid, isNativeApp } = this.deviceInformationService;
    if (!isNativeApp) {
      this.pageActions.saveFile(`${name}.pdf`, content);
      return true;
    }
    // Android keeps all of them, so that each needs a name of its own.
    const time = new Date(this.clock.now()).toISOString().replaceAll(':', '-');
    const path = isAndroid ? `Download/${name}-${time}.pdf` : `${name}.pdf`;
    return this.write(path, this.pageActions.dataAddressOf(content));
  }

  private async save(address: string, fileName: string): Promise<void> {
    await this.write(`Download/${fileName}`, this.pageActions.readFile(address));
  }

  private async write(path: string, content: Promise<string>): Promise<boolean> {
    try {
      const { uri } = await this.nativeShellService.fileWrite(path, await content);
      if (uri) {
        await this.nativeShellService.openSavedFile(uri);
        return true;
      }
    } catch (error) {
      this.loggerService.logError('File could not be read', 'PdfDocuments', error);
    }
    this.tellOfFailure();
    return false;
  }

  private tellOfFailure(): void {
    this.notificationService.notify(NotificationTypes.SnackBar, {
      data: this.texts.SAVE_FAILED,
      panelClass: 'snack-fail',
    });
  }
}

function webAddress(value: string | undefined): string | undefined {
  const url = value ? URL.parse(value) : null;
  return url && /^https?:$/.test(url.protocol) ? url.href : undefined;
}
