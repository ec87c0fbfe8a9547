import { Injectable, Type, inject } from '@angular/core';
import { MatDialogConfig } from '@angular/material/dialog';
import { LoggerService } from '../logging/logger.service';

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

/** Opens the dialogs of the widget framework for services that stand below it. The shell binds the framework's own. */
@Injectable({ providedIn: 'root', useFactory: () => new NoDialogs() })
export abstract class FrameworkDialogs {
  /** Resolves with the button that was pressed, or with nothing when the message was closed without one. */
  abstract openMessage(message: DialogMessage, config?: MatDialogConfig): Promise<DialogBoxResult | undefined>;

  abstract openPopup(data: PopupData, config?: MatDialogConfig): Promise<void>;
}

/** Where there is no framework, nobody can read a message or press a button. */
class NoDialogs extends FrameworkDialogs {
  private readonly loggerService = inject(LoggerService);

  override openMessage({ title }: DialogMessage): Promise<undefined> {
    this.note(title);
    return Promise.resolve(undefined);
  }

  override openPopup({ mainTitle }: PopupData): Promise<void> {
    this.note(mainTitle);
    return Promise.resolve();
  }

  private note(title = ''): void {
    this.loggerService.logWarning(`Nothing can show the dialog "${title}"`, 'FrameworkDialogs');
  }
}
