import { Component, computed } from '@angular/core';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { PdfDocumentComponent } from './pdf-document.component';

interface PdfSource {
  readonly popupMode?: boolean;
  readonly pdfSrc?: string;
  /** Style of the viewer, as text. */
  readonly styles?: string;
}

/** Shows a document, as a page or in a dialog. */
@Component({
  selector: 'app-pdf-viewer',
  imports: [IconButtonComponent, PdfDocumentComponent],
  template: `
    @if (popupMode) {
      <button appIconButton="uni-close" [aria-label]="texts.CLOSE" (click)="closeDialog()"></button>
    }
    <app-pdf-document [address]="source().pdfSrc" [style]="source().styles" />
  `,
  styles: `
    :host {
      height: 100%;
    }
    button {
      align-self: flex-end;
      margin: var(--sp-2);
    }
  `,
})
export class PdfViewerComponent extends BaseWidgetComponent {
  declare readonly popupData: PdfSource | undefined;

  protected readonly source = computed((): PdfSource => (this.popupMode ? this.popupData : this.queryParams) ?? {});
}
