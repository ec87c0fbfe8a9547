import { Type } from '@angular/core';
import { MatDialogConfig } from '@angular/material/dialog';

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
  readonly btnLabel1?: string;
  readonly btnLabel2?: string;
  readonly btnLabel3?: string;
  readonly activeLanguageCode?: string;
}

/** A screen in a window of its own. It finds all of this as its dialog data. */
export interface PopupData {
  readonly component: Type<unknown>;
  /** Translation key. */
  readonly mainTitle: string;
  /** Pixels. */
  readonly widgetHeight?: number;
  readonly [name: string]: unknown;
}

/** Opens the dialogs of the widget framework for services that stand below it. */
export abstract class FrameworkDialogs {
  /** Resolves with the button that was pressed, or with nothing when the message was closed without one. */
  abstract openMessage(message: DialogMessage, config?: MatDialogConfig): Promise<DialogBoxResult | undefined>;

  abstract openPopup(data: PopupData, config?: MatDialogConfig): void;
}
