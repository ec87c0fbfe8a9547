import { NgComponentOutlet } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import {
  MAT_DIALOG_DATA,
  MatDialogActions,
  MatDialogClose,
  MatDialogContent,
  MatDialogRef,
  MatDialogTitle,
} from '@angular/material/dialog';
import { DialogBoxResult, DialogMessage } from '@app/core/dialogs/dialog-message';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconComponent } from '../icon/icon.component';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { announceText } from './announce-text';

/** A message or a question: a title, a text and up to three buttons. It closes with the button that was pressed. */
@Component({
  selector: 'app-dialog-box',
  imports: [
    IconButtonComponent,
    IconComponent,
    MatButton,
    MatDialogActions,
    MatDialogClose,
    MatDialogContent,
    MatDialogTitle,
    NgComponentOutlet,
  ],
  templateUrl: './dialog-box.component.html',
  styleUrl: './dialog-box.component.scss',
})
export class DialogBoxComponent {
  readonly option1 = DialogBoxResult.First;
  readonly option2 = DialogBoxResult.Second;
  readonly option3 = DialogBoxResult.Third;

  protected readonly data = inject<DialogMessage | null>(MAT_DIALOG_DATA) ?? {};
  protected readonly dialogRef = inject<MatDialogRef<DialogBoxComponent, DialogBoxResult>>(MatDialogRef);
  protected readonly texts = injectTexts();

  /** Who must answer gets no other way out. Without a button there is nothing to answer: he waits for an end. */
  protected readonly mayLeave = !this.dialogRef.disableClose;
  protected readonly isWaiting = !this.mayLeave && !this.data.btnLabel1 && !this.data.btnLabel2 && !this.data.btnLabel3;
  protected readonly textId = this.data.component ? undefined : announceText();
  private readonly hasSecondaryButton = signal(false);

  /** The first button is not what the user is expected to press. */
  get isSecondaryButton(): boolean {
    return this.hasSecondaryButton();
  }

  set isSecondaryButton(isSecondary: boolean) {
    this.hasSecondaryButton.set(isSecondary);
  }
}
