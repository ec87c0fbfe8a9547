import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, Type, computed, inject, signal, viewChild } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { TradingMatrixComponent } from '../trades/trading-matrix.component';
import { OrderBookComponent } from './order-book.component';
import { ProfileViewOrderBookComponent } from './profile-view-order-book.component';

/** Kept on the device, so the values never change. */
export enum OrderBookView {
  Profile = '0',
  Matrix = '1',
  Table = '2',
}

interface ViewOfBook {
  readonly id: OrderBookView;
  readonly lanKey: 'TABLE' | 'CHART' | 'TRADING_MATRIX';
  readonly icon: string;
  readonly component: Type<WidgetModeComponent>;
}

const { Profile, Matrix, Table } = OrderBookView;
const table: ViewOfBook = { id: Table, lanKey: 'TABLE', icon: 'table-2', component: OrderBookComponent };
const views: readonly ViewOfBook[] = [
  table,
  { id: Profile, lanKey: 'CHART', icon: 'uni-market-summary', component: ProfileViewOrderBookComponent },
  { id: Matrix, lanKey: 'TRADING_MATRIX', icon: 'chart-bar-decreasing', component: TradingMatrixComponent },
];

const STATE = 'OrderBookView';

/** The order book of a symbol in the form that the customer has chosen. */
@Component({
  selector: 'app-order-book-container',
  imports: [IconButtonComponent, MatMenuModule, MenuPanelComponent, NgComponentOutlet, NgTemplateOutlet],
  template: `
    <ng-container *ngComponentOutlet="view().component; inputs: viewInputs()" />

    <ng-template #links>
      <app-menu-panel #forms [entries]="entries()" />
      <button
        [appIconButton]="view().icon + ' icon--small'"
        [aria-label]="texts.SHOW_AS + ': ' + texts[view().lanKey]"
        [matMenuTriggerFor]="forms.menu()"
      ></button>
      @if (navLinks; as given) {
        <ng-container *ngTemplateOutlet="given.template; context: given.context ?? null" />
      }
    </ng-template>
  `,
})
export class OrderBookContainerComponent extends WidgetModeComponent {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly links = viewChild.required<TemplateRef<unknown>>('links');
  private readonly chosen = signal(Table);

  /** Not every market has a matrix. */
  private readonly offered = computed(() => {
    const exchange = this.exgStock && this.exchangeDataStore.getOrAddExchange(this.exgStock[0]).live();
    const hasMatrix = !!exchange?.isWindowTypeEnabled(ExchangeFeature.TradingMatrix);
    return views.filter(({ id }) => id !== Matrix || hasMatrix);
  });
  protected readonly view = computed(() => this.offered().find(({ id }) => id === this.chosen()) ?? table);
  protected readonly entries = computed(() =>
    this.offered().map(({ id, lanKey, icon }): MenuEntry => ({
      name: this.texts[lanKey],
      icon,
      checked: id === this.view().id,
      action: () => {
        this.show(id);
      },
    })),
  );
  protected readonly viewInputs = computed(() => ({
    ...{ exgStock: this.exgStock, widgetId: this.widgetId, outletId: this.outletId, height: this.height },
    ...{ popupMode: this.popupMode, isPopup: this.isPopup, addCardClass: this.addCardClass },
    ...{ hideHeader: this.hideHeader, isOneStopTrading: this.isOneStopTrading },
    isWidgetMode: this.hasSymbolInput,
    navLinks: { template: this.links() },
  }));

  protected override onInit(): void {
    void this.loadState(STATE, Table);
  }

  protected override onLayoutUpdate(view: OrderBookView): void {
    this.chosen.set(view);
  }

  private show(view: OrderBookView): void {
    this.chosen.set(view);
    this.saveState({ component: STATE, values: view });
  }
}
