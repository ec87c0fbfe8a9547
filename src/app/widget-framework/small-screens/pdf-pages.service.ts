import { Injectable } from '@angular/core';

/** Draws documents itself: the web view of a phone app has no viewer of its own. */
@Injectable({ providedIn: 'root' })
export class PdfPages {
  /**
   * Shows the document as wide as the container, which has one element in it and scrolls. The text of its pages can be
   * marked. Calling the result gives everything back.
   */
  async show(address: string, container: HTMLDivElement): Promise<() => void> {
    const { GlobalWorkerOptions, getDocument } = await import('pdfjs-dist');
    const { EventBus, PDFLinkService, PDFViewer } = await import('pdfjs-dist/web/pdf_viewer.mjs'); // needs the former
    GlobalWorkerOptions.workerPort ??= new Worker(new URL('./pdf.worker', import.meta.url), { type: 'module' });
    const loading = getDocument({ url: address });
    const document = await loading.promise;
    const eventBus = new EventBus();
    const linkService = new PDFLinkService({ eventBus });
    const viewer = new PDFViewer({ container, eventBus, linkService });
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
      container.firstElementChild?.replaceChildren();
      // The library takes it for an error when a document goes while its pages are still being read.
      void Promise.resolve(drawn).then(() => loading.destroy());
    };
  }
}
