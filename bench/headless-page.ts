import '@angular/compiler';
import 'fake-indexeddb/auto';
import { createRequire } from 'node:module';
import { BrowserTestingModule, platformBrowserTesting } from '@angular/platform-browser/testing';
import { getTestBed } from '@angular/core/testing';

/** The package has no types of its own. */
interface Jsdom {
  readonly JSDOM: new (markup: string, options: object) => { readonly window: Readonly<Record<string, unknown>> };
}

const used = ['window', 'document', 'localStorage', 'sessionStorage', 'location', 'navigator', 'Node', 'Document'];
const frames = ['requestAnimationFrame', 'cancelAnimationFrame'];

/** Gives Node an empty page, so that the services of the application run without a browser. */
export function openHeadlessPage(): void {
  const { JSDOM } = createRequire(import.meta.url)('jsdom') as Jsdom;
  const { window } = new JSDOM('', { url: 'http://localhost/', pretendToBeVisual: true });
  for (const name of [...used, ...frames]) {
    Object.defineProperty(globalThis, name, { value: window[name], configurable: true, writable: true });
  }
  getTestBed().initTestEnvironment(BrowserTestingModule, platformBrowserTesting());
}
