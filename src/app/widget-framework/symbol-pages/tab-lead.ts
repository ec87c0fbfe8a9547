import { Signal } from '@angular/core';
import { TabItem } from './tab-item';

/** The page of tabs around a widget, for what leads from one tab to another. */
export abstract class TabLead {
  /** The tab that is shown. */
  abstract readonly activeLink: Signal<Pick<TabItem, 'url'> | undefined>;
  /** The page has this tab for the customer and the symbol. */
  abstract hasTab(url: string): boolean;
  /** Opens it for the same symbol. */
  abstract leadToTab(url: string): void;
}
