import { inject } from '@angular/core';
import type { MatDialogRef } from '@angular/material/dialog';
import { loadedWindows } from '@app/core/dialogs/inject-dialogs';

export type OpenDialog = MatDialogRef<unknown>;

/** The first widget of a dialog takes the dialog's data; those inside it get theirs from it. */
const owners = new WeakMap<OpenDialog, object>();

export interface DialogPlace {
  readonly dialogRef: OpenDialog | undefined;
  readonly popupData: object | undefined;
  release(): void;
}

/** Where the widget stands; to be called while it is built. A page has an empty object for its dialog. */
export function findDialogPlace(widget: object): DialogPlace {
  const windows = loadedWindows();
  const found = windows && inject<Partial<OpenDialog>>(windows.reference, { optional: true });
  const dialogRef = found && 'close' in found ? (found as OpenDialog) : undefined;
  const data = windows && inject(windows.data, { optional: true });
  const isFirst = !!dialogRef && !owners.has(dialogRef);
  if (isFirst) owners.set(dialogRef, widget);
  return {
    dialogRef,
    popupData: isFirst && typeof data === 'object' && data !== null ? data : undefined,
    release() {
      if (isFirst) owners.delete(dialogRef);
    },
  };
}
