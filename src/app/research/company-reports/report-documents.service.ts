/*
 * Opens a report as a PDF under its title and shows a snack bar when that does not succeed.
 */
import { Injectable, inject } from '@angular/core';
import { CompanyReportRecord } from '@protocol/price/fundamentals-records';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PdfDocuments } from '@app/widget-framework/small-screens/pdf-documents.service';

/** Opens what has been written on a company, or says that it is missing. */
@Injectable({ providedIn: 'root' })
export class ReportDocuments {
  private readonly notificationService = inject(NotificationService);
  private readonly pdfDocuments = inject(PdfDocuments);
  private readonly texts = injectTexts();

  async open({ title, url }: Pick<CompanyReportRecord, 'title' | 'url'>): Promise<void> {
    // The result alone decides about the message, and the url is not examined beforehand. The
    // title serves twice: a report called Results gets the file name Results.pdf.
    const isOpen = await this.pdfDocuments.open({ title, fileName: `${title}.pdf`, address: url });
    if (isOpen) return;
    const message = { data: this.texts.REPORT_MISSING, panelClass: 'snack-fail' } as const;
    this.notificationService.notify(NotificationTypes.SnackBar, message);
  }
}
