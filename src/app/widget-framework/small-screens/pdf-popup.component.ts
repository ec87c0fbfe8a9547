import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { DocumentLinkComponent } from './document-link.component';

export interface PdfPopupData {
  readonly title: string;
  /** One of our own pages or of the servers of the configuration; any other leaves the frame empty. */
  readonly pdfUrl: string;
  /** It came from one of our back ends, which may keep its documents anywhere: others are opened in a tab. */
  readonly isFromBackEnd?: boolean;
}

/** A dialog with a document in a frame. */
@Component({
  selector: 'app-pdf-popup',
  imports: [DocumentLinkComponent, IconButtonComponent, MatDialogClose, MatDialogTitle, SafePipe],
  template: `
    <h2 mat-dialog-title [attr.aria-label]="data.title">
      <span class="grow">{{ data.title }}</span>
      <button appIconButton="uni-close" [aria-label]="texts.CLOSE" mat-dialog-close></button>
    </h2>
    @if (needsTab) {
      <app-document-link [address]="data.pdfUrl" />
    } @else {
      <iframe [src]="data.pdfUrl | safe: data.isFromBackEnd" [title]="data.title"></iframe>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100vh;
    }
    iframe {
      flex: 1;
      width: 100%;
      border: 0;
    }
  `,
})
export class PdfPopupComponent {
  protected readonly data = inject<PdfPopupData>(MAT_DIALOG_DATA);
  protected readonly texts = injectTexts();
  protected readonly needsTab = !!this.data.isFromBackEnd && inject(FrameAddresses).needsTab(this.data.pdfUrl);
}
