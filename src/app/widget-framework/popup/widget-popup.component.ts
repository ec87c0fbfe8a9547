import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { NgComponentOutlet } from '@angular/common';
import { Component, Type, afterNextRender, computed, inject, signal, viewChild } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogTitle } from '@angular/material/dialog';
import { isSameSymbol } from '@protocol/price/symbol-key';
import { injectTexts } from '@app/core/localization/inject-texts';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { BaseWidgetComponent } from '../widget/base-widget.component';
import { symbolOf } from '../widget/symbol-of';

/** The hosted widget finds all of this as its own dialog data, whatever further fields it needs included. */
export interface WidgetPopupData {
  readonly component: Type<unknown>;
  /** Translation key. */
  readonly mainTitle: string;
  /** Usually the display code of the symbol. */
  readonly secondaryTitle?: string;
  readonly isNonDraggable?: boolean;
  readonly [field: string]: unknown;
}

/** Shows any widget in a window with a title: `dialog.open(WidgetPopupComponent, { hasBackdrop: false, data })`. */
@Component({
  selector: 'app-widget-popup',
  imports: [CdkDrag, CdkDragHandle, IconButtonComponent, MatDialogClose, MatDialogTitle, NgComponentOutlet],
  templateUrl: './widget-popup.component.html',
  styleUrl: './widget-popup.component.scss',
})
export class WidgetPopupComponent {
  protected readonly data = inject<WidgetPopupData>(MAT_DIALOG_DATA);
  protected readonly texts = injectTexts();
  private readonly outlet = viewChild.required(NgComponentOutlet);
  private readonly hosted = signal<unknown>(undefined);

  /** A widget that has changed its symbol must not stand under the name of the former one. */
  protected readonly secondaryTitle = computed(() => {
    const hosted = this.hosted();
    const shown = hosted instanceof BaseWidgetComponent ? hosted.exgStock : undefined;
    return !shown || isSameSymbol(shown, symbolOf(this.data) ?? shown) ? this.data.secondaryTitle : shown[1];
  });

  constructor() {
    afterNextRender(() => {
      this.hosted.set(this.outlet().componentInstance);
    });
  }
}
