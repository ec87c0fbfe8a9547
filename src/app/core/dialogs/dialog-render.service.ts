import { Dialog } from '@angular/cdk/dialog';
import { ComponentType } from '@angular/cdk/portal';
import { Injectable, inject } from '@angular/core';
import { MatDialog, MatDialogConfig } from '@angular/material/dialog';
import { Observable, Subject, filter, map, takeUntil } from 'rxjs';

export interface DialogRequest {
  readonly component: ComponentType<unknown>;
  readonly config?: MatDialogConfig;
  /** From `nextDialogId()`; the caller keeps it to ask for the result. */
  readonly dialogId: number;
  /** The closing result goes to the callbacks of `dialogAfterClosed`. */
  readonly isNotificationRequired?: boolean;
}

type ResultCallback = (result: unknown) => void;

/** Opens dialogs one after the other, and closes all of them at a logout. */
@Injectable({ providedIn: 'root' })
export class DialogRenderService {
  private readonly dialog = inject(MatDialog);
  /** Holds everything that stands over the page: dialogs, bottom sheets and popups that are not modal. */
  private readonly popups = inject(Dialog);
  private readonly callbacks = new Map<number, ResultCallback>();
  private readonly reset = new Subject<void>();
  private waiting: DialogRequest[] = [];
  private isOpen = false;
  private lastDialogId = 0;

  /** An id that no other dialog has. */
  nextDialogId(): number {
    return ++this.lastDialogId;
  }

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

  private openNext(): void {
    this.isOpen = false; // and stays so when the dialog can't be built: the next request goes on
    const request = this.waiting.shift();
    if (!request) return;
    const dialog = this.dialog.open<unknown, unknown, unknown>(request.component, request.config);
    this.isOpen = true;
    dialog
      .afterClosed()
      .pipe(takeUntil(this.reset))
      .subscribe(result => {
        this.report(request, result);
        this.openNext();
      });
  }

  private report({ dialogId, isNotificationRequired }: DialogRequest, result: unknown): void {
    const callback = this.callbacks.get(dialogId);
    this.callbacks.delete(dialogId);
    if (isNotificationRequired) callback?.(result);
  }
}
