/*
 * Lists the documents of a product as buttons and opens the chosen one as a PDF. The list is read
 * from the live profile, and a click hands that record to one method, which asks the PDF service
 * to open it and falls back to a notification when that doesn't succeed.
 */
import { Component, inject, input } from '@angular/core';
import { StoreDocumentRecord } from '@protocol/price/store-records';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { StoreProfileEntity } from '@app/stores/market-data/profiles/store-profile-entity';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { PdfDocuments } from '@app/widget-framework/small-screens/pdf-documents.service';

/** What there is to read about a product, the prospectus first. */
@Component({
  selector: 'app-store-profile-fact-sheet',
  imports: [IconComponent],
  template: `
    <h2>{{ texts.DOCUMENTS }}</h2>
    <div class="links">
      @for (document of storeObj().live().prospect; track document.link) {
        <button type="button" class="btn" (click)="openFactSheet(document)">
          <app-icon name="file-text" />{{ document.title }}
        </button>
      }
    </div>
  `,
  styles: `
    h2 {
      margin: 0 0 var(--sp-2);
      font-size: var(--fs-title);
      font-weight: var(--fw-strong);
    }
    .links {
      display: flex;
      flex-wrap: wrap;
      gap: var(--sp-2);
    }
  `,
})
export class StoreProfileFactSheetComponent {
  readonly storeObj = input.required<StoreProfileEntity>();

  private readonly notificationService = inject(NotificationService);
  private readonly pdfDocuments = inject(PdfDocuments);
  protected readonly texts = injectTexts();

  /**
   * Takes only the title and link out of the record; the rest of the name comes from the product
   * that is shown.
   */
  protected async openFactSheet({ title, link }: StoreDocumentRecord): Promise<void> {
    // For symbol code ABC and title Prospectus this gives "ABC Prospectus.pdf", so files of
    // different products with the same title stay apart.
    const fileName = `${this.storeObj().symbolCode} ${title}.pdf`;
    // A truthy result ends the method. Only a falsy one leads on to the failure message; a
    // rejected promise would pass by it and reach the caller.
    if (await this.pdfDocuments.open({ title, fileName, address: link })) return;
    const message = { data: this.texts.DOCUMENT_FAILED, panelClass: 'snack-fail' } as const;
    this.notificationService.notify(NotificationTypes.SnackBar, message);
  }
}
