/*
 * Fills a full-screen dialog with a widget, in one of two ways. With a template, the content is
 * drawn anew with the parent as its context; without one, the widget's own element is moved in
 * through a portal and goes back to its place when the portal is detached. The title comes from
 * the view list, by the widget's identifier.
 */
import { CdkPortalOutlet, DomPortal } from '@angular/cdk/portal';
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { viewList } from '@app/config/views/view-list';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '../shared-controls/icon-button.component';

export interface MaximisedWidget {
  /** What is shown, with the widget as its context. Without a template the widget itself moves into the dialog. */
  readonly template?: TemplateRef<unknown>;
  readonly parent: { readonly widgetId?: string };
  readonly element: HTMLElement;
  readonly isGridContainer?: boolean;
}

/** Shows a widget full screen. */
@Component({
  selector: 'app-maximised-widget-dialog',
  imports: [CdkPortalOutlet, IconButtonComponent, MatDialogTitle, NgTemplateOutlet],
  template: `
    <h2 mat-dialog-title [attr.aria-label]="title()">
      <span class="grow">{{ title() }}</span>
      <button appIconButton="uni-close" [aria-label]="texts.CLOSE" (click)="onClose()"></button>
    </h2>
    @if (data.template) {
      <ng-container *ngTemplateOutlet="data.template; context: data.parent" />
    } @else {
      <ng-template [cdkPortalOutlet]="portal" />
    }
  `,
  styles: ':host { display: flex; flex-direction: column; height: 100%; background: var(--surface-1); }',
})
export class MaximisedWidgetDialogComponent {
  protected readonly data = inject<MaximisedWidget>(MAT_DIALOG_DATA);
  /**
   * Needs `data`, so it has to stay below that field. Making the portal moves nothing yet: the
   * element moves once the outlet in the template attaches it.
   */
  protected readonly portal = new DomPortal(this.data.element);
  private readonly dialogRef = inject(MatDialogRef);
  protected readonly texts = injectTexts();

  protected title(): string {
    // A parent without `widgetId` matches no entry, which leaves the title empty.
    const view = Object.entries(viewList).find(([id]) => id === this.data.parent.widgetId);
    return (view && this.texts[view[1].tooltip]) ?? '';
  }

  onClose(): void {
    this.dialogRef.close();
  }
}
