import { CdkPortalOutlet, DomPortal } from '@angular/cdk/portal';
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialog, MatDialogRef } from '@angular/material/dialog';

export interface MaximisedWidget {
  /** What is shown, with the widget as its context. Without a template the widget itself moves into the dialog. */
  readonly template?: TemplateRef<unknown>;
  readonly parent: object;
  readonly element: HTMLElement;
  readonly isGridContainer?: boolean;
}

/** Shows a widget full screen. */
@Component({
  selector: 'app-maximised-widget-dialog',
  imports: [CdkPortalOutlet, NgTemplateOutlet],
  template: `
    @if (data.template) {
      <ng-container *ngTemplateOutlet="data.template; context: data.parent" />
    } @else {
      <ng-template [cdkPortalOutlet]="portal" />
    }
  `,
  styles: ':host { display: flex; flex-direction: column; height: 100%; }',
})
export class MaximisedWidgetDialogComponent {
  protected readonly data = inject<MaximisedWidget>(MAT_DIALOG_DATA);
  protected readonly portal = new DomPortal(this.data.element);
  private readonly dialogRef = inject(MatDialogRef);

  onClose(): void {
    this.dialogRef.close();
  }
}

/** Escape closes through the dialog itself, whatever has the focus. */
export function openFullScreen(dialog: MatDialog, data: MaximisedWidget): MatDialogRef<MaximisedWidgetDialogComponent> {
  const dialogRef = dialog.open(MaximisedWidgetDialogComponent, {
    data,
    width: '100%',
    height: '100%',
    maxWidth: '100vw',
    panelClass: 'no-border-page-wrapper',
    autoFocus: 'dialog',
    disableClose: true,
  });
  dialogRef.keydownEvents().subscribe(event => {
    if (event.key !== 'Escape') return;
    event.preventDefault();
    dialogRef.componentInstance.onClose();
  });
  return dialogRef;
}
