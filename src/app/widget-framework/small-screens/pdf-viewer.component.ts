import { Component, computed } from '@angular/core';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { IconComponent } from '../icon/icon.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';

interface PdfSource {
  readonly popupMode?: boolean;
  readonly pdfSrc?: string;
  /** Style of the viewer, as text. */
  readonly styles?: string;
}

/** Shows a document, as a page or in a dialog. An address that the application does not trust stays empty. */
@Component({
  selector: 'app-pdf-viewer',
  imports: [IconComponent, SafePipe],
  template: `
    @if (popupMode) {
      <button type="button" class="icon-btn" [attr.aria-label]="texts.CLOSE" (click)="closeDialog()">
        <app-icon name="uni-close" />
      </button>
    }
    @if (source().pdfSrc; as address) {
      <iframe [src]="address + '#view=FitH' | safe" [title]="texts.DOCUMENT" [style]="source().styles"></iframe>
    }
  `,
  styles: `
    :host {
      height: 100%;
    }
    button {
      align-self: flex-end;
      margin: var(--sp-2);
    }
    iframe {
      flex: 1;
      width: 100%;
      border: 0;
    }
  `,
})
export class PdfViewerComponent extends BaseWidgetComponent {
  declare readonly popupData: PdfSource | undefined;

  protected readonly source = computed((): PdfSource => (this.popupMode ? this.popupData : this.queryParams) ?? {});
}
