import { inject } from '@angular/core';
import { MatDialogContainer, MatDialogRef } from '@angular/material/dialog';

/** Screen readers read the text with the id that this gives as soon as the window opens, not its title alone. */
export function announceText(): string {
  const textId = `${inject(MatDialogRef).id}-text`;
  Object.assign(inject(MatDialogContainer)._config, { role: 'alertdialog', ariaDescribedBy: textId });
  return textId;
}
