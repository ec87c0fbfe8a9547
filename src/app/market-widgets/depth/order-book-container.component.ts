/*
 * Shows a symbol's order book in one of several forms and loads the component of that form when it
 * is needed. Control runs through a chain of signals: the chosen form, narrowed by what the
 * exchange offers, gives the view, the view gives the component to load, and the outlet renders it
 * with the settings of this widget. A choice in the menu sets the signal and is saved, while a
 * saved choice comes back through the layout update.
 */
import { NgComponentOutlet, NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, Type, computed, inject, resource, signal, viewChild } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { ExchangeFeature } from '@protocol/codes/market-data';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { MenuEntry } from '@app/widget-framework/grid/grid-owner';
import { MenuPanelComponent } from '@app/widget-framework/grid/menu/menu-panel.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { WidgetModeComponent } from '@app/widget-framework/widget/widget-mode.component';
import { OrderBookComponent } from './order-book.component';

/** Kept on the device, so the values never change. */
export enum OrderBookView {
  Profile = '0',
  Matrix = '1',
  Table = '2',
}

/**
 * The id is what gets saved, and lanKey has to be a key of the texts, since the name in the menu
 * and the label of the button are looked up with it.
 */
interface ViewOfBook {
  readonly id: OrderBookView;
  readonly lanKey: 'TABLE' | 'CHART' | 'TRADING_MATRIX';
  readonly icon: string;
  /** The first workspace shows the table: what else there is isn't loaded with it. */
  readonly load: () => Promise<Type<WidgetModeComponent>>;
}

const { Profile, Matrix, Table } = OrderBookView;
/**
 * Stands apart from the list because it is also the form to fall back on when the chosen one isn't
 * offered.
 */
const table: ViewOfBook = {
  id: Table,
  lanKey: 'TABLE',
  icon: 'table-2',
  load: () => Promise.resolve(OrderBookComponent),
};
const views: readonly ViewOfBook[] = [
  table,
  {
    id: Profile,
    lanKey: 'CHART',
    icon: 'uni-market-summary',
    // The dynamic import fetches this form only when it is chosen. If that fails, the resource
    // holds the error and the template offers a retry.
    load: () => import('./profile-view-order-book.component').then(file => file.ProfileViewOrderBookComponent),
  },
  {
    id: Matrix,
    lanKey: 'TRADING_MATRIX',
    icon: 'chart-bar-decreasing',
    load: () => import('../trades/trading-matrix.component').then(file => file.TradingMatrixComponent),
  },
];

/**
 * Saving and loading have to use the same key, or the choice isn't found again.
 */
const STATE = 'OrderBookView';

/** The order book of a symbol in the form that the customer has chosen. */
@Component({
  selector: 'app-order-book-container',
  imports: [
    DataStateComponent,
    IconButtonComponent,
    MatMenuModule,
    MenuPanelComponent,
    NgComponentOutlet,
    NgTemplateOutlet,
  ],
  template: `
    @if (component.hasValue()) {
      <ng-container *ngComponentOutlet="component.value(); inputs: viewInputs()" />
    } @else if (component.error()) {
      <app-data-state state="failed" (retry)="component.reload()" />
    }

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
  /**
   * A required query throws when it is read before the view exists, so links() belongs in code
   * that runs from the template on, not in the constructor.
   */
  private readonly links = viewChild.required<TemplateRef<unknown>>('links');
  /**
   * What was asked for, whether or not it is offered here. With the matrix chosen and an exchange
   * without one, view() gives the table while this keeps the matrix, which returns once it is
   * offered again.
   */
  private readonly chosen = signal(Table);
  /**
   * False until an entry of the menu is used, so that the first loading of a form doesn't draw the
   * focus into this widget.
   */
  private readonly isMenuUsed = signal(false);

  /** Not every market has a matrix. */
  private readonly offered = computed(() => {
    // Without a symbol, or while the exchange isn't known to have the feature, hasMatrix is false:
    // the matrix has to be confirmed before it is offered.
    const exchange = this.exgStock && this.exchangeDataStore.getOrAddExchange(this.exgStock[0]).live();
    const hasMatrix = !!exchange?.isWindowTypeEnabled(ExchangeFeature.TradingMatrix);
    return views.filter(({ id }) => id !== Matrix || hasMatrix);
  });
  protected readonly view = computed(() => this.offered().find(({ id }) => id === this.chosen()) ?? table);
  /**
   * The views are constants of the module, so when the offer is worked out again with the same
   * result, view() returns the same object and nothing is loaded anew.
   */
  protected readonly component = resource({ params: () => this.view(), loader: ({ params }) => params.load() });
  /**
   * The tick compares with view() and not with chosen(), so after a fallback it stands at the
   * table, the form that is really shown.
   */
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
  /**
   * The outlet sets these inputs by name on whichever component is loaded, so each form has to
   * declare all of them. Through navLinks the form also receives the template with the menu
   * button, which in turn renders the links given to this container.
   */
  protected readonly viewInputs = computed(() => ({
    exgStock: this.exgStock,
    widgetId: this.widgetId,
    outletId: this.outletId,
    height: this.height,
    popupMode: this.popupMode,
    isPopup: this.isPopup,
    addCardClass: this.addCardClass,
    hideHeader: this.hideHeader,
    isOneStopTrading: this.isOneStopTrading,
    isWidgetMode: this.hasSymbolInput,
    navLinks: { template: this.links() },
  }));

  constructor() {
    super();
    // The button of the menu comes anew with each form.
    keepFocus(() => this.isMenuUsed() && this.component.hasValue(), '[aria-haspopup=menu]', { ifLost: true });
  }

  protected override onInit(): void {
    // Nothing waits for the result: the table is the chosen form until onLayoutUpdate sets
    // another.
    void this.loadState(STATE, Table);
  }

  /**
   * Unlike show(), this neither saves nor marks the menu as used, because a form that comes from
   * the saved state is no act of the user.
   */
  protected override onLayoutUpdate(view: OrderBookView): void {
    this.chosen.set(view);
  }

  private show(view: OrderBookView): void {
    // The button that was clicked goes away with the old form. This flag lets keepFocus bring the
    // focus to the button of the new one.
    this.isMenuUsed.set(true);
    this.chosen.set(view);
    this.saveState({ component: STATE, values: view });
  }
}
