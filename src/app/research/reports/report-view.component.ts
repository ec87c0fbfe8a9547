/*
 * Chooses how to show one document: in a frame, as a PDF, as a link, or not at all but with a
 * message. The address comes from the url input, else from the popup data, else from the query of
 * the page, and the template tests it in a fixed order. The refusal comes before the test for PDF,
 * so a PDF from the query that needs a tab is refused too.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { FrameAddresses } from '@app/core/navigation/frame-addresses.service';
import { SafePipe } from '@app/core/navigation/safe.pipe';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DocumentLinkComponent } from '@app/widget-framework/small-screens/document-link.component';
import { PdfDocumentComponent } from '@app/widget-framework/small-screens/pdf-document.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { LOCATION } from '@app/core/platform/browser';

interface Report {
  readonly url?: string;
  readonly title?: string;
}

/** One document of the research service: beside its list, in a window, or as a page of a phone. */
@Component({
  selector: 'app-report-view',
  imports: [DataStateComponent, DocumentLinkComponent, PdfDocumentComponent, SafePipe, WIDGET_FRAME],
  template: `
    <widget-holder>
      @if (!hideHeaderContent() && !popupData && !isMobileDevice) {
        <widget-header>
          <h2 class="cut">{{ shownTitle() }}</h2>
        </widget-header>
      }
      <widget-body class="report-frame">
        @if (!address() || noDataAvailable()) {
          <app-data-state
            state="none"
            [message]="noDataAvailable() ? texts.NO_DATA_AVAILABLE : texts.CHOOSE_A_REPORT"
          />
        } @else if (needsTab() && !isFromList()) {
          <app-data-state [state]="{ kind: 'refused', reason: texts.REPORT_MISSING }" />
        } @else if (isPdf()) {
          <app-pdf-document [address]="address()" [isFromBackEnd]="isFromList()" [failure]="texts.REPORT_MISSING" />
        } @else if (needsTab() && address(); as link) {
          <app-document-link [address]="link" />
        } @else {
          @if (!isDataLoaded()) {
            <app-data-state state="awaited" />
          }
          <iframe
            [class.is-hidden]="!isDataLoaded()"
            [src]="address() | safe: isFromList()"
            [title]="shownTitle()"
            (load)="onPDFLoadComplete()"
          ></iframe>
        }
      </widget-body>
    </widget-holder>
  `,
  styles: `
    widget-body {
      display: flex;
      flex-direction: column;
    }
    iframe {
      flex: 1;
      border: 0;
    }
    .is-hidden {
      visibility: hidden;
    }
  `,
})
export class ReportViewComponent extends BaseWidgetComponent {
  readonly url = input<string>();
  readonly title = input<string>();
  readonly hideHeaderContent = input(false);
  readonly noDataAvailable = input(false);

  /**
   * Only narrows the inherited type: with declare no field is created that could overwrite the
   * value with undefined.
   */
  declare readonly popupData: Report | undefined;
  private readonly frameAddresses = inject(FrameAddresses);
  private readonly location = inject(LOCATION);

  /** A phone's page has it in its address, which anybody can write: it shows only what the configuration trusts, and no words. */
  private readonly report = computed((): Report => this.popupData ?? { url: (this.queryParams as Report).url });
  /**
   * An address out of the query must not count here, or the template would no longer refuse it
   * when it needs a tab.
   */
  protected readonly isFromList = computed(() => !!this.url() || !!this.popupData);
  /**
   * An empty url input is kept and leads to the request to choose a report.
   */
  protected readonly address = computed(() => this.url() ?? this.report().url);
  protected readonly needsTab = computed(() => this.frameAddresses.needsTab(this.address()));
  /**
   * The first text that is not empty wins. A report out of the query carries no title, so without
   * a title input the general one is shown.
   */
  protected readonly shownTitle = computed(() => {
    return [this.title(), this.report().title, this.texts.REPORT_PREVIEW].find(Boolean) ?? '';
  });
  /**
   * Looks at the path alone: /a.PDF?page=2 is a PDF, /show?file=a.pdf is not.
   */
  protected readonly isPdf = computed(() => {
    // URL.parse gives null for what it cannot read, where the constructor would throw. Relative
    // addresses are resolved against the current page.
    const path = URL.parse(this.address() ?? '', this.location.href)?.pathname;
    return !!path && /\.pdf$/i.test(path);
  });
  /**
   * Falls back to false with each new address, so the frame stays hidden until the next document
   * has loaded.
   */
  protected readonly isDataLoaded = linkedSignal({ source: this.address, computation: () => false });

  /**
   * Called by the load event of the iframe, which shows documents that isPdf does not recognise;
   * the others go to the PDF component.
   */
  protected onPDFLoadComplete(): void {
    this.isDataLoaded.set(true);
  }
}
