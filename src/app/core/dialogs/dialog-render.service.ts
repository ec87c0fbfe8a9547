import { Dialog } from '@angular/cdk/dialog';
import { NoopScrollStrategy } from '@angular/cdk/overlay';
import { ComponentType } from '@angular/cdk/portal';
import { Binding, DOCUMENT, Injectable, Type, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialog, MatDialogConfig, MatDialogRef, MatDialogState } from '@angular/material/dialog';
import { NavigationEnd, Router } from '@angular/router';
import { Observable, Subject, filter, firstValueFrom, fromEvent, map, merge, takeUntil } from 'rxjs';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '../configuration/config.service';
import { DeviceInformationService } from '../device/device-information.service';
import { primaryPath } from '../navigation/addresses';
import { SessionEndService } from '../events/session-end.service';
import { DialogBoxResult, DialogMessage } from './dialog-message';
import { offerWindows } from './inject-dialogs';
import { OVERLAYS } from './overlays';
import { WindowContent, WindowContents } from './window-contents.service';
import { WindowSize, windowConfig } from './window-sizes';
import { WindowData, WindowResult, WindowView } from './window-types';

export interface DialogRequest {
  readonly component: ComponentType<unknown>;
  readonly config?: MatDialogConfig;
  /** From `nextDialogId()`; the caller keeps it to ask for the result. */
  readonly dialogId: number;
  /** The closing result goes to the callbacks of `dialogAfterClosed`. */
  readonly isNotificationRequired?: boolean;
  /** Path of the only page over which it may stand. */
  readonly page?: string;
}

export interface WindowOptions {
  /**
   * Nobody has asked for it: it waits until nothing covers the page any more, and is left out when it can't be loaded.
   */
  readonly isNotice?: boolean;
  /** Path of the page to which a notice belongs: over another one it would come between the customer and his work. */
  readonly page?: string;
  /** Neither Escape nor a click beside it closes it. */
  readonly mustAnswer?: boolean;
  /** Something is chosen or typed in it: Escape leaves it, but no click beside it, which would lose that. */
  readonly isForm?: boolean;
  /** What Escape does where it may not simply close the window. */
  readonly onEscape?: () => void;
  /** Selector of what gets the focus afterwards, where the control that had it may be off by then. */
  readonly restoreFocus?: string;
  /** Inputs and outputs of a component that the caller has given. */
  readonly bindings?: Binding[];
}

export interface OpenWindow<Result = unknown> {
  /** What it was closed with. Nothing when the user has left it, or when it could not be shown. */
  readonly result: Promise<Result | undefined>;
  /** Closes it, also while it is still being loaded. */
  readonly close: () => void;
}

type ResultCallback = (result: unknown) => void;

/** Opens whatever stands over the page, and closes all of it at a logout. */
@Injectable({ providedIn: 'root' })
export class DialogRenderService {
  private readonly configService = inject(ConfigService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialog = inject(OVERLAYS).get(MatDialog);
  private readonly document = inject(DOCUMENT);
  /** Holds everything that stands over the page, also what is not modal. */
  private readonly popups = inject(OVERLAYS).get(Dialog);
  private readonly router = inject(Router);
  private readonly windowContents = inject(WindowContents);
  private readonly callbacks = new Map<number, ResultCallback>();
  private readonly escapes = new WeakMap<MatDialogRef<unknown>, () => void>();
  private readonly reset = new Subject<void>();
  /** Asked for by `open`, and neither closed since nor forgotten at a logout. */
  private readonly wanted = new Set<number>();
  /** What the customer had before him when he last clicked. */
  private clicked: { readonly windows: ReadonlySet<number>; readonly overlay?: Element | null } = {
    windows: new Set(),
  };
  /** Of each open window: gives the focus back to where it was opened. */
  private readonly waysBack = new Map<string | undefined, () => void>();
  private noticesLoaded: Promise<unknown> = Promise.resolve();
  private waiting: DialogRequest[] = [];
  /** One of them stands there, or waits for what does. */
  private isOpen = false;
  private lastDialogId = 0;

  constructor() {
    merge(...['mousedown', 'click'].map(type => fromEvent<MouseEvent>(this.document, type, { capture: true })))
      .pipe(takeUntilDestroyed())
      .subscribe(event => {
        this.endDoubleClick(event);
      });
    this.router.events.pipe(takeUntilDestroyed()).subscribe(event => {
      if (event instanceof NavigationEnd && !this.isOpen) this.openNext();
    });
    inject(SessionEndService)
      .loginPageDue.pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.resetDialogQueue();
      });
  }

  /**
   * Opens a view, or a component of the caller's own, in a window of one of the usual sizes. With a `mainTitle` (a
   * translation key) among its data it stands under a title bar.
   */
  open<View extends WindowView>(
    view: View,
    data?: WindowData<View>,
    size?: WindowSize,
    options?: WindowOptions,
  ): OpenWindow<WindowResult<View>>;
  open<Result = unknown>(
    component: Type<unknown>,
    data?: object,
    size?: WindowSize,
    options?: WindowOptions,
  ): OpenWindow<Result>;
  open(
    view: WindowView | Type<unknown>,
    data?: object,
    size: WindowSize = 'message',
    {
      isNotice = false,
      isForm = false,
      mustAnswer = isForm,
      onEscape,
      restoreFocus,
      bindings,
      page,
    }: WindowOptions = {},
  ): OpenWindow {
    const dialogId = this.nextDialogId();
    const id = `window-${dialogId}`;
    // The others have a heading that names them.
    const ariaLabel = size === 'options' ? (data as { readonly title?: string } | undefined)?.title : undefined;
    const options = { ariaLabel, disableClose: mustAnswer, restoreFocus: restoreFocus ?? true, bindings };
    // Who is typing when a notice comes must not press its button.
    const config = { ...this.configOf(view, size), id, ...options, ...(isNotice && { autoFocus: 'dialog' }) };
    const content = this.windowContents.find(view, data, size, isNotice);
    const close = () => {
      this.wanted.delete(dialogId);
      this.dialog.getDialogById(id)?.close();
    };
    this.wanted.add(dialogId);
    const result = isNotice
      ? this.showInTurn(content, config, dialogId, page)
      : this.show(content, config, dialogId, onEscape ?? (isForm ? close : undefined));
    return { result, close };
  }

  /** Asks a question: only the first button says yes, and so nobody does who leaves it. */
  async ask(message: DialogMessage, size?: WindowSize, options?: WindowOptions): Promise<boolean> {
    return (await this.open('dialogBox', message, size, options).result) === DialogBoxResult.First;
  }

  /** The page is out of reach behind a window, and so would be whatever opens there now. */
  isPageCovered(): boolean {
    return this.covering().length > 0;
  }

  /** For what leads from a window to another page. */
  uncoverPage(): void {
    for (const window of this.covering()) window.close();
  }

  /** Resolves when every notice that has come so far is open, or waits for those before it. */
  noticesInTurn(): Promise<unknown> {
    return this.noticesLoaded;
  }

  /** An id that no other dialog has. */
  nextDialogId(): number {
    return ++this.lastDialogId;
  }

  /** Opens one dialog after the other, and none over what the customer is busy with. `open` puts notices here. */
  openDialog(request: DialogRequest): void {
    this.waiting.push(request);
    if (!this.isOpen) this.openNext();
  }

  /** Calls back once with the result of the dialog, when it was opened with `isNotificationRequired`. */
  dialogAfterClosed(dialogId: number, callback: ResultCallback): void {
    this.callbacks.set(dialogId, callback);
  }

  /** Closes the dialog on top. */
  closeDialog(): void {
    this.dialog.openDialogs.at(-1)?.close();
  }

  /** Closes everything that stands over the page and forgets what waits; nobody is called back. */
  resetDialogQueue(): void {
    this.waiting = [];
    this.callbacks.clear();
    this.wanted.clear();
    this.isOpen = false;
    this.reset.next();
    this.popups.closeAll();
  }

  /** Emits whenever no dialog is open or waiting any more, and at once when there is none now. */
  allDialogClosedObserver(): Observable<true> {
    return this.dialog.afterAllClosed.pipe(
      filter(() => !this.waiting.length),
      map(() => true as const),
      takeUntil(this.reset),
    );
  }

  private covering(): readonly MatDialogRef<unknown>[] {
    return this.popups.openDialogs.flatMap(({ id, config }) => {
      const window = config.hasBackdrop ? this.dialog.getDialogById(id) : undefined;
      return window?.getState() === MatDialogState.OPEN ? [window] : [];
    });
  }

  /**
   * The second half of a double click was meant for what the first one has hit. Once that has opened a window, it would open
   * another, or close it by the page behind it; once it has closed one, it would press what stood below, or take the focus
   * away from where the window has left it.
   */
  private endDoubleClick(event: MouseEvent): void {
    const { windows, overlay } = this.clicked;
    const hasOpened = [...this.wanted].some(id => !windows.has(id));
    const hasLeft = !!overlay && !(event.target instanceof Node && overlay.contains(event.target));
    if (event.detail > 1 && (hasOpened || hasLeft)) {
      event.stopPropagation();
      event.preventDefault();
    } else if (event.type === 'click') {
      const pane = event.target instanceof Element ? event.target.closest('.cdk-overlay-pane') : null;
      this.clicked = { windows: new Set(this.wanted), overlay: pane };
    }
  }

  /** Without a wait for what is there already: the focus returns to where it is now. */
  private async show(
    content: Awaitable,
    config: MatDialogConfig,
    dialogId: number,
    onEscape?: () => void,
  ): Promise<unknown> {
    const found = content instanceof Promise ? await content : content;
    if (!found || !this.wanted.has(dialogId)) return undefined;
    const goBack = this.rememberFocus();
    this.waysBack.set(config.id, goBack);
    const dialogRef = this.dialog.open<unknown, unknown, unknown>(found.component, { ...config, data: found.data });
    this.followEscape(dialogRef, onEscape);
    dialogRef.beforeClosed().subscribe(() => this.wanted.delete(dialogId));
    const result = await firstValueFrom(dialogRef.afterClosed(), { defaultValue: undefined });
    this.waysBack.delete(config.id);
    goBack();
    return result;
  }

  /**
   * What had the focus may be gone by then, as the row of an order that was amended: what stands in its place gets it. Where
   * it was in another window that has closed meanwhile, the focus goes to where that one was opened.
   */
  private rememberFocus(): () => void {
    const { activeElement: former, body } = this.document;
    const { x = 0, y = 0, width = 0, height = 0 } = former?.getBoundingClientRect() ?? {};
    const leaveWindow = this.waysBack.get(former?.closest('[id^=window-]')?.id);
    return () => {
      if (!former || this.document.activeElement !== body) return;
      if (former.isConnected) (former as HTMLElement).focus();
      else if (leaveWindow) leaveWindow();
      else this.focusAt(x + width / 2, y + height / 2);
    };
  }

  private focusAt(x: number, y: number): void {
    const target = this.document.elementFromPoint(x, y);
    target?.closest<HTMLElement>('[role=gridcell], button, a, input, [tabindex]')?.focus();
  }

  /** A window that fades away still gets the keys, which are meant for the one below it. */
  private followEscape(dialogRef: MatDialogRef<unknown>, onEscape?: () => void): void {
    if (onEscape) this.escapes.set(dialogRef, onEscape);
    let isFading = false;
    dialogRef.beforeClosed().subscribe(() => {
      queueMicrotask(() => (isFading = true)); // the key that closes it is still being told
    });
    dialogRef.keydownEvents().subscribe(event => {
      if (event.key !== 'Escape') return;
      event.preventDefault(); // it was meant for the window, also when that has to stay
      if (isFading) this.leaveNext();
      else onEscape?.();
    });
  }

  private leaveNext(): void {
    const next = this.dialog.openDialogs.filter(dialog => dialog.getState() === MatDialogState.OPEN).at(-1);
    if (!next) return;
    if (next.disableClose) this.escapes.get(next)?.();
    else next.close();
  }

  /** In the order in which they were asked for, however long each takes to load. */
  private showInTurn(content: Awaitable, config: MatDialogConfig, dialogId: number, page?: string): Promise<unknown> {
    const loaded = Promise.all([content, this.noticesLoaded]);
    this.noticesLoaded = loaded.then(() => undefined);
    return new Promise(answer => {
      void loaded.then(([found]) => {
        if (!this.wanted.delete(dialogId)) return; // the session has ended
        if (!found) {
          answer(undefined);
          return;
        }
        this.dialogAfterClosed(dialogId, answer);
        const { component, data } = found;
        this.openDialog({ component, config: { ...config, data }, dialogId, isNotificationRequired: true, page });
      });
    });
  }

  /** The page of the workstation and of the desktop wrapper does not scroll, so windows leave it alone. */
  private configOf(view: WindowView | Type<unknown>, size: WindowSize): MatDialogConfig {
    const isFixedPage = [AppMode.DESKTOP, AppMode.VELTA].includes(this.configService.appMode);
    const config = windowConfig(size, view, this.deviceInformationService.isTouchDevice);
    return isFixedPage ? { ...config, scrollStrategy: new NoopScrollStrategy() } : config;
  }

  private openNext(): void {
    this.isOpen = false; // and stays so when the dialog can't be built: the next request goes on
    const request = this.waiting.find(({ page }) => !page || page === primaryPath(this.router.url));
    const [cover] = this.covering();
    if (!request) return;
    if (cover) {
      this.isOpen = true;
      this.openAfter(cover);
      return;
    }
    this.waiting = this.waiting.filter(other => other !== request);
    const dialog = this.dialog.open<unknown, unknown, unknown>(request.component, request.config);
    this.followEscape(dialog);
    this.isOpen = true;
    this.openAfter(dialog, result => {
      this.report(request, result);
    });
  }

  private openAfter(dialog: MatDialogRef<unknown>, closed?: (result: unknown) => void): void {
    dialog
      .afterClosed()
      .pipe(takeUntil(this.reset))
      .subscribe(result => {
        closed?.(result);
        this.openNext();
      });
  }

  private report({ dialogId, isNotificationRequired }: DialogRequest, result: unknown): void {
    const callback = this.callbacks.get(dialogId);
    this.callbacks.delete(dialogId);
    if (isNotificationRequired) callback?.(result);
  }
}

type Awaitable = WindowContent | Promise<WindowContent | undefined>;

offerWindows({ service: DialogRenderService, reference: MatDialogRef, data: MAT_DIALOG_DATA });
