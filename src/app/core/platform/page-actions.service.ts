import { DOCUMENT, Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { FETCH } from './browser';

/** Things that only the browser's window can do. */
@Injectable({ providedIn: 'root' })
export class PageActions {
  private readonly fetch = inject(FETCH);
  private readonly document = inject(DOCUMENT);
  private readonly window = this.document.defaultView;

  /** The opened page gets no handle on ours. */
  openInNewTab(address: string): void {
    this.window?.open(address, '_blank', 'noopener');
  }

  /** Hands a file to the browser's downloads. */
  saveFile(name: string, content: Blob): void {
    const link = this.document.createElement('a');
    link.download = name;
    link.href = URL.createObjectURL(content);
    link.click();
    // Some browsers read the file only when the user has said where it goes.
    setTimeout(() => {
      URL.revokeObjectURL(link.href);
    }, TimeIntervals.OneMinute);
  }

  /** Keeps the browser's back button on the page that is shown now, until the application leaves it. */
  holdBackNavigation(): void {
    const { window } = this;
    if (!window) return;
    const { history, location } = window;
    const heldPage = location.href;
    const stay = () => {
      if (location.href === heldPage) history.pushState(history.state, '', heldPage);
      else window.removeEventListener('popstate', stay);
    };
    history.pushState(history.state, '', heldPage);
    window.addEventListener('popstate', stay);
  }

  /** A picture or document as a data address, to be put into a document or stored on a phone. */
  async readFile(path: string): Promise<string> {
    const response = await this.fetch(path);
    if (!response.ok) throw new Error(`${path}: HTTP ${response.status}`);
    return this.dataAddressOf(await response.blob());
  }

  /** The same of what the application has made itself. */
  dataAddressOf(content: Blob): Promise<string> {
    return new Promise((resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => {
        resolve(reader.result as string);
      };
      reader.onerror = () => {
        reject(reader.error ?? new Error('The file can’t be read'));
      };
      reader.readAsDataURL(content);
    });
  }
}
