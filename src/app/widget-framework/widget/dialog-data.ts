import { inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';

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
  const found = inject<Partial<OpenDialog>>(MatDialogRef, { optional: true });
  const dialogRef = found && 'close' in found ? (found as OpenDialog) : undefined;
  const data = inject<unknown>(MAT_DIALOG_DATA, { optional: true });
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
