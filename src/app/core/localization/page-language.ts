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

  show(languageCode: string, direction: 'ltr' | 'rtl'): void {
    this.turnPage(languageCode, direction);
    const { titles, favicon } = this.configService.configObj.customisationConfigs ?? {};
    const title = titles?.[languageCode] ?? '';
    this.title.setTitle(title === '' ? PRODUCT_NAME : title);
    const icon = favicon?.[languageCode];
    if (icon) this.document.querySelector('link[rel="icon"]')?.setAttribute('href', icon);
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
