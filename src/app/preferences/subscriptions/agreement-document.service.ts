import { DOCUMENT, Injectable, inject } from '@angular/core';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TradeRequests } from '@protocol/trade/requests';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { PageActions } from '@app/core/platform/page-actions.service';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { PdfPopupComponent } from '@app/widget-framework/small-screens/pdf-popup.component';

const FILE = 'Download/agreement_L2.pdf';

/** Shows a signed agreement: in a window, or on phones and tablets where documents are shown there. */
@Injectable({ providedIn: 'root' })
export class AgreementDocument {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialog = inject(DialogRenderService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly notificationService = inject(NotificationService);
  private readonly pageActions = inject(PageActions);
  private readonly texts = injectTexts();
  private readonly tradeInquiries = inject(TradeInquiries);
  private readonly window = inject(DOCUMENT).defaultView;

  async open(exchangeCode: string, feedLevel: PriceSubscriptionLevels): Promise<void> {
    const { isAndroid, isMobileDevice, isNativeApp, isTabletDevice } = this.deviceInformationService;
    const isTouch = isMobileDevice || isTabletDevice;
    // Safari opens a window only while the finger is on the button.
    const target = isTouch && !isNativeApp && !isAndroid ? this.window?.open('', '_blank') : undefined;
    const request = { exchangeCode, feedLevel };
    const outcome = await this.tradeInquiries.ask(TradeRequests.ExchangeAgreementDownload, request);
    const address = outcome?.kind === 'answered' ? webAddress(outcome.data['agreeUrl']) : undefined;
    if (!address) {
      target?.close();
      if (outcome) this.refuse(outcome.kind === 'answered' ? this.texts.REQUEST_REFUSED : outcome.reason);
    } else if (target) target.location.href = address;
    else if (isNativeApp && isAndroid && !isTabletDevice) await this.save(address);
    else if (isNativeApp || isTouch) await this.nativeShellService.openUrlInBrowser(address);
    else this.show(address);
  }

  private show(pdfUrl: string): void {
    this.dialog.open(PdfPopupComponent, { title: this.texts.EXCHANGE_AGREEMENT, pdfUrl, isFromBackEnd: true }, 'table');
  }

  private async save(address: string): Promise<void> {
    try {
      const { uri } = await this.nativeShellService.fileWrite(FILE, await this.pageActions.readFile(address));
      if (uri) await this.nativeShellService.openSavedFile(uri);
      else this.refuse(this.texts.SAVE_FAILED);
    } catch (error) {
      this.loggerService.logError('File could not be read', 'AgreementDocument', error);
      this.refuse(this.texts.SAVE_FAILED);
    }
  }

  private refuse(data: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }
}

function webAddress(value: unknown): string | undefined {
  const url = typeof value === 'string' ? URL.parse(value) : null;
  return url && /^https?:$/.test(url.protocol) ? url.href : undefined;
}
