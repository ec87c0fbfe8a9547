/*
 * Fetches the address of an agreement from the brokerage and hands it to the PDF viewer. The
 * viewer receives the address as a promise, so it can be called before the answer is in. Only if
 * it reports that it didn't open the document is the answer examined for a message.
 */
import { Injectable, inject } from '@angular/core';
import { PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { TradeRequests } from '@protocol/trade/requests';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeInquiries } from '@app/stores/trading/response-handler/trade-inquiries.service';
import { PdfDocuments } from '@app/widget-framework/small-screens/pdf-documents.service';

/** Shows a signed agreement. */
@Injectable({ providedIn: 'root' })
export class AgreementDocument {
  private readonly notificationService = inject(NotificationService);
  private readonly pdfDocuments = inject(PdfDocuments);
  private readonly texts = injectTexts();
  private readonly tradeInquiries = inject(TradeInquiries);

  async open(exchangeCode: string, feedLevel: PriceSubscriptionLevels): Promise<void> {
    const answer = this.tradeInquiries.ask(TradeRequests.ExchangeAgreementDownload, { exchangeCode, feedLevel });
    const address = answer.then(outcome => {
      // An answer without a textual address, like a failed inquiry, becomes undefined.
      const url = outcome?.kind === 'answered' ? outcome.data['agreeUrl'] : undefined;
      return typeof url === 'string' ? url : undefined;
    });
    const title = this.texts.EXCHANGE_AGREEMENT;
    if (await this.pdfDocuments.open({ title, fileName: 'agreement_L2.pdf', address })) return;
    // Awaits the same promise again, which sends no second request.
    const outcome = await answer;
    // An undefined outcome passes without a message. An answer that led to no document is reported
    // as refused, and other outcomes give their own reason.
    if (outcome) this.refuse(outcome.kind === 'answered' ? this.texts.REQUEST_REFUSED : outcome.reason);
  }

  private refuse(data: string): void {
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-fail' });
  }
}
