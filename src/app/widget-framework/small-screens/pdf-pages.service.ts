import { Injectable } from '@angular/core';
import type { PDFWorker } from 'pdfjs-dist/legacy/build/pdf.mjs';

/** Draws documents itself: the web view of a phone app has no viewer of its own. */
@Injectable({ providedIn: 'root' })
export class PdfPages {
  /** For all documents: one of their own would go with the former document while the next one is being read. */
  private worker: PDFWorker | undefined;

  /**
   * Shows the document as wide as the container, which scrolls. The text of its pages can be marked. Calling the result
   * gives everything back.
   */
  async show(address: string, container: HTMLDivElement): Promise<() => void> {
    const pdf = await import('pdfjs-dist/legacy/build/pdf.mjs');
    // Needs the former.
    const { EventBus, PDFLinkService, PDFViewer } = await import('pdfjs-dist/legacy/web/pdf_viewer.mjs');
    this.worker ??= pdf.PDFWorker.create({
      port: new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' }),
    });
    const loading = pdf.getDocument({ url: address, worker: this.worker });
    const document = await loading.promise;
    const eventBus = new EventBus();
    const linkService = new PDFLinkService({ eventBus });
    // The library puts an element of its own beside the pages, which must go with them.
    const [place, pages] = [container.ownerDocument.createElement('div'), container.ownerDocument.createElement('div')];
    place.append(pages);
    container.append(place);
    const viewer = new PDFViewer({ container, viewer: pages, eventBus, linkService });
    linkService.setViewer(viewer);
    let isGone = false;
    eventBus.on('pagesinit', () => {
      if (!isGone) viewer.currentScaleValue = 'page-width';
    });
    viewer.setDocument(document);
    linkService.setDocument(document);
    const drawn = viewer.pagesPromise as Promise<unknown> | null;
    return () => {
      isGone = true;
      viewer.cleanup();
      place.remove();
      // The library takes it for an error when a document goes while its pages are still being read.
      void Promise.resolve(drawn).then(() => {
        viewer.setDocument(null as never); // until then it listens to our page, and stays with all that it has drawn
        return loading.destroy();
      });
    };
  }
}
