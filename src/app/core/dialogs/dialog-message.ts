import { Type } from '@angular/core';

/** The button that closed a message. */
export enum DialogBoxResult {
  First = 'Option1',
  Second = 'Option2',
  Third = 'Option3',
}

/** A message to the user. Its texts are translated already; a button without a text is not shown. */
export interface DialogMessage {
  readonly title?: string;
  readonly content?: string;
  /** The content is markup. */
  readonly loadContentFromHtml?: boolean;
  /** Stands in place of the content and the buttons. */
  readonly component?: Type<unknown>;
  readonly btnLabel1?: string;
  readonly btnLabel2?: string;
  readonly btnLabel3?: string;
  /** The second button has the focus: who goes on pressing Enter must not agree. */
  readonly isRisky?: boolean;
  readonly activeLanguageCode?: string;
}
