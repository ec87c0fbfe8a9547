import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { OrderSides } from '@protocol/codes/orders';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { formatPriceValue, formatQtyValue } from '@app/core/formatting/number-text';
import { Layers } from '@app/core/navigation/layers.service';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { longSymbolName, symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { OrderListDataStore } from '@app/stores/trading/orders/order-list-data-store';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderConditions } from '@app/stores/trading/tickets/order-conditions';
import { isProtectiveSale } from '@app/stores/trading/tickets/order-terms';
import { ProtectedSource, ProtectiveSale } from '@app/stores/trading/tickets/protective-sale';
import { portfolioItem } from '@app/stores/trading/user/portfolio-lists';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { BracketOrderPreferenceComponent } from '@app/widget-framework/order-tickets/bracket-order-preference.component';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { leaveOnceSent } from '@app/widget-framework/order-tickets/leave-once-sent';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { orderInAddress } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { OrderConfirmationComponent } from '../steps/order-confirmation.component';
import { TicketFrameComponent } from '../ticket/ticket-frame.component';

interface BracketOrderData {
  readonly data?: ProtectedSource;
  readonly invokeFromOrderList?: boolean;
}

/** Puts a take profit and a stop loss on what is held, or on what an order has bought. */
@Component({
  selector: 'app-bracket-order',
  imports: [
    BracketOrderPreferenceComponent,
    DemoMarkComponent,
    FactComponent,
    FIELD,
    IconButtonComponent,
    IconComponent,
    MatButtonModule,
    NoDataAvailableComponent,
    OrderConfirmationComponent,
    OrderHindranceComponent,
    SelectFieldComponent,
    TicketFrameComponent,
    TypedNumberDirective,
  ],
  templateUrl: './bracket-order.component.html',
  styleUrl: './bracket-order.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class BracketOrderComponent extends OrderTicketBase implements BracketOrderData {
  declare readonly popupData: BracketOrderData | undefined;
  /** Handed to the page on phones; a dialog has them among its data. */
  data: ProtectedSource | undefined;
  invokeFromOrderList = false;

  private readonly orderListDataStore = inject(OrderListDataStore);
  private readonly given = signal<ProtectedSource | undefined>(undefined);
  /** Holdings may come after the page. A phone that has loaded it anew knows only its address. */
  private readonly source = computed(() => this.given() ?? this.draft.holding);
  protected readonly stockEntity = followSymbol({
    symbol: (): SymbolPair | undefined => {
      const { exchangeCode, symbolCode } = this.source() ?? this.place;
      return exchangeCode && symbolCode ? [exchangeCode, symbolCode] : undefined;
    },
  });
  protected readonly sale = new ProtectiveSale(this.draft);
  protected readonly conditions = new OrderConditions(this.draft);
  protected readonly onClickSubmit = leadToLastStep({
    order: () => this.orderEntity,
    entry: this.sale,
    goOn: () => {
      this.sale.complete();
    },
  });
  /** The last step stays until the window has closed, although the order is empty again. No other order follows. */
  protected readonly isDone = leaveOnceSent(this, { isBeside: () => false, begin: () => undefined });
  /** Symbol and price are known, so that the order is filled in. */
  protected readonly isBegun = signal(false);
  /** The customer changes how far from the price both levels lie. */
  protected readonly areLimitsShown = signal(false);

  /** A purchase that still waits in the market has brought nothing that could be sold. */
  protected readonly isUnfilled = computed(() => {
    const source = this.source();
    return !!source && !(source instanceof HoldingEntity) && !source.filledQty;
  });
  protected readonly portfolios = computed(() => this.sale.offer.portfolioList().map(portfolioItem));
  protected readonly prices = computed(() => {
    const { orderPrice, takeProfitVal, stopLossVal } = this.orderEntity;
    const decimals = this.stockEntity()?.live().decimalPlaces;
    const rows = [
      { name: this.texts.PRICE, price: orderPrice },
      { name: this.texts.TAKE_PROFIT, price: takeProfitVal },
      { name: this.texts.STOP_LOSS, price: stopLossVal },
    ];
    return rows.map(({ name, price }) => ({ name, value: formatPriceValue(price, decimals) }));
  });

  /**
   * Nobody knows which purchase a waiting sale protects: who protects one a second time sells more than he bought. Not
   * every brokerage holds shares back for orders that wait for a price.
   */
  protected readonly onSale = computed(() => {
    const { exchangeCode, securityAccountNumber, symbolCode } = this.orderEntity;
    const protecting = this.orderListDataStore
      .getActiveOrdersForStock(exchangeCode, symbolCode)
      .filter(order => isProtectiveSale(order) && order.securityAccountNumber === securityAccountNumber)
      .flatMap(({ filledQty, orderQuantity }) => [toNumber(orderQuantity), -toNumber(filledQty)]);
    const quantity = Math.max(toNumber(this.draft.holding?.live().sellPending), sumOf(protecting));
    return quantity ? this.texts.SHARES_ON_SALE.replace('|QUANTITY|', formatQtyValue(quantity)) : '';
  });

  constructor() {
    super();
    keepFocus(() => this.orderEntity.isConfirmationMode, '[cdkFocusInitial], input');
    keepFocus(this.areLimitsShown, 'input');
    inject(Layers).follow(this.areLimitsShown, () => {
      this.areLimitsShown.set(false);
    });
    const beginning = effect(() => {
      const source = this.source();
      if (!source || this.isUnfilled() || !this.stockEntity.isKnown() || !this.sale.priceOf(source)) return;
      beginning.destroy();
      this.given.set(source); // whichever portfolio is chosen from now on
      untracked(() => {
        this.sale.begin(source);
      });
      this.isBegun.set(true);
    });
  }

  protected get symbolName(): string {
    return symbolName(this.stockEntity()?.live());
  }

  protected get productName(): string {
    return longSymbolName(this.stockEntity()?.live());
  }

  /** No other ticket sees this order. */
  protected override initOrder(): void {
    const { data = this.data, invokeFromOrderList = this.invokeFromOrderList } = this.popupData ?? {};
    this.invokeFromOrderList = invokeFromOrderList;
    const { exchangeCode, symbolCode, securityAccountNumber = '' } = data ?? this.place;
    const orderTicketType = `${WidgetTypes.BracketOrder}-${securityAccountNumber}-${symbolCode}`;
    const place = { exchangeCode, symbolCode, securityAccountNumber, side: OrderSides.Sell };
    this.draft.order = new OrderTicketEntity({ ...place, orderTicketType });
    this.given.set(data);
  }

  private get place() {
    const [exchangeCode = '', symbolCode = ''] = symbolInAddress(this.queryParams) ?? [];
    return { exchangeCode, symbolCode, ...orderInAddress(this.queryParams) };
  }

  onSelectPortfolioChange(account: string): void {
    const source = this.source();
    if (source) this.sale.onSelectPortfolioChange(account, source);
  }

  /** Without limits there are no prices to sell at. */
  protected onBracketConfigChange(isSaved: boolean): void {
    this.areLimitsShown.set(false);
    if (isSaved) this.sale.updatePrices();
    else if (this.conditions.bracketNeed) this.closeComponent();
  }
}
