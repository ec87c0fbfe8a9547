import {
  Component,
  ElementRef,
  SecurityContext,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  untracked,
  viewChild,
} from '@angular/core';
import { DomSanitizer } from '@angular/platform-browser';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LoggerService } from '@app/core/logging/logger.service';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { DataState } from '../data-state/data-state';
import { DataStateComponent } from '../data-state/data-state.component';
import { DocumentLinkComponent } from './document-link.component';
import { PdfPages } from './pdf-pages.service';

/** The pages of a document, as wide as their place. An address that the application does not trust shows nothing. */
@Component({
  selector: 'app-pdf-document',
  imports: [DataStateComponent, DocumentLinkComponent],
  template: `
    @if (needsTab() && address(); as link) {
      <app-document-link [address]="link" />
    } @else if (state(); as state) {
      <app-data-state [isLine]="state === 'awaited'" [state]="state" />
    }
    <div class="pdf-place">
      <div #pages class="pdf-pages" tabindex="0" role="document" [attr.aria-label]="texts.DOCUMENT"></div>
    </div>
  `,
  styleUrl: './pdf-document.component.scss',
  encapsulation: ViewEncapsulation.None, // the pages are drawn by the library
})
export class PdfDocumentComponent {
  readonly address = input.required<string | undefined>();
  /** One of our back ends, which may keep its documents anywhere, has supplied the address. */
  readonly isFromBackEnd = input(false);
  /** What the customer reads when there is no such document. */
  readonly failure = input<string>();

  private readonly frameAddresses = inject(FrameAddresses);
  private readonly loggerService = inject(LoggerService);
  private readonly pdfPages = inject(PdfPages);
  private readonly sanitizer = inject(DomSanitizer);
  protected readonly texts = injectTexts();

  private readonly trustedAddress = computed(() => {
    const given = this.address();
    const trusted = given ? this.frameAddresses.trustedFrameUrl(given, this.isFromBackEnd()) : null;
    const address = this.sanitizer.sanitize(SecurityContext.RESOURCE_URL, trusted);
    return address === 'about:blank' ? null : address;
  });
  /** None once the pages are shown. */
  protected readonly state = linkedSignal<string | null, DataState | undefined>({
    source: this.trustedAddress,
    computation: address => (address ? 'awaited' : undefined),
  });
  /** Also once its server has refused to hand it to our page. */
  protected readonly needsTab = linkedSignal(
    () => this.isFromBackEnd() && this.frameAddresses.needsTab(this.address()),
  );
  private readonly pages = viewChild.required<ElementRef<HTMLDivElement>>('pages');

  constructor() {
    effect(onCleanup => {
      const address = this.trustedAddress();
      if (!address || untracked(this.needsTab)) return;
      const become = (state?: DataState) => {
        if (address === this.trustedAddress()) this.state.set(state);
      };
      const shown = this.pdfPages.show(address, this.pages().nativeElement);
      shown.then(
        () => {
          become();
        },
        (error: unknown) => {
          this.loggerService.logError('A document can not be shown', 'PdfDocumentComponent', error);
          become({ kind: 'refused', reason: this.failure() ?? this.texts.DOCUMENT_FAILED });
          // Without a status the server has not let our page read it; a tab of its own may.
          const isHidden = error instanceof Error && error.name !== 'ResponseException';
          if (isHidden && this.isFromBackEnd() && address === this.trustedAddress()) this.needsTab.set(true);
        },
      );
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
