import {
  Component,
  ElementRef,
  SecurityContext,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { DataStateComponent } from '../data-state/data-state.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { PdfPages } from './pdf-pages.service';

interface PdfSource {
  readonly popupMode?: boolean;
  readonly pdfSrc?: string;
  /** Style of the viewer, as text. */
  readonly styles?: string;
}

/** Shows a document, as a page or in a dialog. An address that the application does not trust shows nothing. */
@Component({
  selector: 'app-pdf-viewer',
  imports: [DataStateComponent, IconButtonComponent],
  template: `
    @if (popupMode) {
      <button appIconButton="uni-close" [aria-label]="texts.CLOSE" (click)="closeDialog()"></button>
    }
    @if (hasFailed()) {
      <app-data-state [state]="{ kind: 'refused', reason: texts.DOCUMENT_FAILED }" />
    }
    <div class="pdf-place" [style]="source().styles">
      <div #pages class="pdf-pages" tabindex="0" role="document" [attr.aria-label]="texts.DOCUMENT"><div></div></div>
    </div>
  `,
  styleUrl: './pdf-viewer.component.scss',
  encapsulation: ViewEncapsulation.None, // the pages are drawn by the library
})
export class PdfViewerComponent extends BaseWidgetComponent {
  declare readonly popupData: PdfSource | undefined;

  private readonly frameAddresses = inject(FrameAddresses);
  private readonly pdfPages = inject(PdfPages);
  private readonly sanitizer = inject(DomSanitizer);

  protected readonly hasFailed = signal(false);
  protected readonly source = computed((): PdfSource => (this.popupMode ? this.popupData : this.queryParams) ?? {});
  private readonly address = computed(() => {
    const { pdfSrc } = this.source();
    const trusted = pdfSrc ? this.frameAddresses.trustedFrameUrl(pdfSrc) : null;
    const address = this.sanitizer.sanitize(SecurityContext.RESOURCE_URL, trusted);
    return address === 'about:blank' ? null : address;
  });
  private readonly pages = viewChild.required<ElementRef<HTMLDivElement>>('pages');

  constructor() {
    super();
    effect(onCleanup => {
      const address = this.address();
      if (!address) return;
      const shown = this.pdfPages.show(address, this.pages().nativeElement);
      this.hasFailed.set(false);
      shown.catch((error: unknown) => {
        this.loggerService.logError('A document can not be shown', 'PdfViewerComponent', error);
        this.hasFailed.set(true);
      });
      onCleanup(() => {
        void shown.then(
          release => {
            release();
          },
          () => undefined,
        );
      });
    });
  }
}
