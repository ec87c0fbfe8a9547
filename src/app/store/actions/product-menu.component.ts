import { Component, inject, input, viewChild } from '@angular/core';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { injectTexts } from '@app/core/localization/inject-texts';
import { GridMenuComponent } from '@app/widget-framework/grid/menu/grid-menu.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { ProductActions } from './product-actions';

/**
 * The "..." of a card or a row, and its right click:
 * `<tr (contextmenu)="menu.open($event)"> … <app-product-menu #menu [product]="row" />`.
 */
@Component({
  selector: 'app-product-menu',
  imports: [GridMenuComponent, IconButtonComponent],
  template: `
    <button
      appIconButton="ellipsis icon--small"
      aria-haspopup="menu"
      [aria-label]="texts.MORE"
      (click)="open($event)"
    ></button>
    <app-grid-menu />
  `,
  styles: `
    :host {
      position: relative;
      flex: none;
    }
  `,
})
export class ProductMenuComponent {
  readonly product = input.required<SymbolReference>();

  private readonly actions = inject(ProductActions);
  protected readonly texts = injectTexts();
  private readonly menu = viewChild.required(GridMenuComponent);

  /** What is around has clicks of its own. */
  open(event: MouseEvent): void {
    event.preventDefault();
    event.stopPropagation();
    if (this.actions.isForFingers) void this.actions.openSheet(this.product());
    else this.menu().openAt(this.actions.entriesFor(this.product()), event);
  }
}
