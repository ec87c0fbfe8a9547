import { Injectable, Type, inject } from '@angular/core';
import { MatDialogConfig } from '@angular/material/dialog';
import { Subject, concatMap, startWith, switchMap } from 'rxjs';
import { ViewId } from '@app/config/views/view-list';
import { ViewPart } from '@app/config/views/view-parts';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { VIEW_LOADERS } from '@app/core/navigation/view-loaders';
import { ViewComponents } from '@app/core/navigation/view-components.service';
import { SessionEndService } from '@app/core/session/session-end.service';

interface Popup {
  readonly load: () => Promise<Type<unknown> | undefined>;
  readonly config: MatDialogConfig;
  /** Takes the result of the popup. */
  readonly answer?: (result: unknown) => void;
}

/**
 * Opens the popups of a frame one after the other, in the order in which they were asked for, however long each takes to
 * load. At a logout those that wait are forgotten, and nobody is answered.
 */
@Injectable({ providedIn: 'root' })
export class PopupQueue {
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly loggerService = inject(LoggerService);
  private readonly viewComponents = inject(ViewComponents);
  private readonly views = inject(VIEW_LOADERS);
  private readonly popups = new Subject<Popup>();

  constructor() {
    const sessions = inject(SessionEndService).ended.pipe(startWith(undefined));
    const loaded = this.popups.pipe(concatMap(async popup => ({ ...popup, component: await this.load(popup) })));
    sessions.pipe(switchMap(() => loaded)).subscribe(({ component, config, answer }) => {
      if (!component) {
        answer?.(undefined);
        return;
      }
      const dialogId = this.dialogRenderService.nextDialogId();
      if (answer) this.dialogRenderService.dialogAfterClosed(dialogId, answer);
      this.dialogRenderService.openDialog({ component, config, dialogId, isNotificationRequired: !!answer });
    });
  }

  isThere(view: ViewId | ViewPart): boolean {
    return view in this.views;
  }

  open(load: Popup['load'], config: MatDialogConfig): void {
    this.popups.next({ load, config });
  }

  /** Opens a screen of another area, if it is there. */
  openView(view: ViewId | ViewPart, config: MatDialogConfig): void {
    if (this.isThere(view)) this.open(() => this.viewComponents.load(view), config);
  }

  /** Resolves with the result of the popup; with none when it can't be shown, so that others come after it. */
  ask(load: Popup['load'], config: MatDialogConfig): Promise<unknown> {
    return new Promise(answer => {
      this.popups.next({ load, config, answer });
    });
  }

  private async load({ load }: Popup): Promise<Type<unknown> | undefined> {
    try {
      return await load();
    } catch (error) {
      this.loggerService.logError('A popup can not be loaded', 'PopupQueue', error);
      return undefined;
    }
  }
}
