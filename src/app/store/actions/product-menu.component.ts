import { Component, computed, inject, input, viewChild } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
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
    @if (product()) {
      <button
        appIconButton="ellipsis icon--small"
        aria-haspopup="menu"
        [aria-label]="texts.MORE + ': ' + name()"
        (click)="open($event)"
      ></button>
    }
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
  /** Rows of a list that are no products have no menu. */
  readonly product = input.required<SymbolReference | undefined>();
  /** What can be done with it here besides. */
  readonly more = input<readonly MenuEntry[]>([]);

  private readonly actions = inject(ProductActions);
  private readonly device = inject(DeviceInformationService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  protected readonly texts = injectTexts();
  private readonly menu = viewChild.required(GridMenuComponent);

  protected readonly name = computed(() => {
    const { exchangeCode, symbolCode } = this.product() ?? {};
    const isKnown = exchangeCode && symbolCode;
    return isKnown ? longSymbolName(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]).live()) : '';
  });

  /** What is around has clicks of its own. */
  open(event: MouseEvent): void {
    const product = this.product();
    if (!product) return;
    event.preventDefault();
    event.stopPropagation();
    if (this.device.isTouchDevice) void this.actions.openSheet(product, this.more());
    else this.menu().openAt([...this.actions.entriesFor(product), ...this.more()], event);
  }
}
