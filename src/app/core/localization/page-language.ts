import { Directionality } from '@angular/cdk/bidi';
import { DOCUMENT, Injectable, inject } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { ConfigService } from '../configuration/config.service';

const PRODUCT_NAME = 'Velta';

/** Gives the page the look of a language: direction, browser title and icon. */
@Injectable({ providedIn: 'root' })
export class PageLanguage {
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(Title);
  private readonly directionality = inject(Directionality);
  private readonly configService = inject(ConfigService);
  private product = PRODUCT_NAME;
  private pageName = '';

  show(languageCode: string, direction: 'ltr' | 'rtl'): void {
    this.turnPage(languageCode, direction);
    const { titles, favicon } = this.configService.configObj.customisationConfigs ?? {};
    const title = titles?.[languageCode] ?? '';
    this.product = title === '' ? PRODUCT_NAME : title;
    this.writeTitle();
    const icon = favicon?.[languageCode];
    if (icon) this.document.querySelector('link[rel="icon"]')?.setAttribute('href', icon);
  }

  /** Tabs of the browser and lists of windows tell pages apart by it. */
  namePage(name: string): void {
    this.pageName = name;
    this.writeTitle();
  }

  private writeTitle(): void {
    this.title.setTitle(this.pageName ? `${this.pageName} – ${this.product}` : this.product);
  }

  private turnPage(languageCode: string, direction: 'ltr' | 'rtl'): void {
    const page = this.document.documentElement;
    page.lang = languageCode.toLowerCase();
    page.dir = direction;
    page.classList.toggle('rtl', direction === 'rtl');
    page.classList.toggle('ltr', direction === 'ltr');
    // Dialogs and menus read the page's direction only once; this turns them too.
    this.directionality.valueSignal.set(direction);
    this.directionality.change.emit(direction);
  }
}
