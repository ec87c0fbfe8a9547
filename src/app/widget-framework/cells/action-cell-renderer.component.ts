import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ContextMenuItem } from '../grid/grid-owner';
import { actionOf } from '../grid/menu/menu-entries';
import { IconButtonComponent } from '../shared-controls/icon-button.component';
import { PressedCellRenderer } from './pressed-cell-renderer';

/** An icon that does with its row what the item of a menu would do: `cellRendererParams: { action: { lanKey, ... } }`. */
@Component({
  selector: 'app-action-cell-renderer',
  imports: [IconButtonComponent],
  template: `
    @if (row && item) {
      <button
        tabindex="-1"
        [appIconButton]="item.iconClass + ' icon--small'"
        [aria-label]="texts[item.lanKey ?? '']"
        (click)="press($event)"
      ></button>
    }
  `,
  // The whole cell, also its padding: the button is larger under a finger.
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      height: 100%;
      margin-inline: -8px;
    }
  `,
})
export class ActionCellRendererComponent extends PressedCellRenderer {
  protected readonly texts = injectTexts();

  protected get item(): ContextMenuItem | undefined {
    return this.params.action;
  }

  protected act(event: Event): void {
    const { item, owner, row } = this;
    if (item && owner && row) actionOf(owner, item, item.callBackParams ?? item, row, event)?.();
  }
}
