import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { SymbolPair } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { Layers } from '@app/core/navigation/layers.service';
import { HoldingEntity } from '@app/stores/trading/holdings/holding-entity';
import { longSymbolName, symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderConditions } from '@app/stores/trading/tickets/order-conditions';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ProtectedSource, ProtectiveSale } from '@app/stores/trading/tickets/protective-sale';
import { portfolioItem } from '@app/stores/trading/user/portfolio-lists';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { BracketOrderPreferenceComponent } from '@app/widget-framework/order-tickets/bracket-order-preference.component';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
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

type HeldPlace = Readonly<
  Record<'exchangeCode' | 'securityAccountNumber' | 'symbolCode', string | undefined> & { holdingType: string }
>;

/** Puts a take profit and a stop loss on what is held, or on what an order has bought. */
@Component({
  selector: 'app-bracket-order',
  imports: [
    BracketOrderPreferenceComponent,
    DemoMarkComponent,
    FactComponent,
    FIELD,
    IconButtonComponent,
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

  private readonly portfolioDataStore = inject(PortfolioDataStore);

  private readonly given = signal<ProtectedSource | undefined>(undefined);
  private readonly source = computed(() => this.given() ?? this.addressedHolding());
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
    const { exchangeCode, symbolCode } = data ?? this.place;
    const account = (data ?? this.place).securityAccountNumber ?? '';
    const orderTicketType = `${WidgetTypes.BracketOrder}-${account}-${symbolCode ?? ''}`;
    this.draft.order = new OrderTicketEntity({ exchangeCode, symbolCode, orderTicketType });
    this.given.set(data);
  }

  /** A phone that has loaded its page anew knows only its address. */
  private get place(): HeldPlace {
    const [exchangeCode, symbolCode] = symbolInAddress(this.queryParams) ?? [];
    const holdingType = String(this.queryParams['holdingType'] ?? '');
    const { securityAccountNumber } = orderInAddress(this.queryParams);
    return { exchangeCode, symbolCode, holdingType, securityAccountNumber };
  }

  /** The holdings come after the page. */
  private addressedHolding(): HoldingEntity | undefined {
    const { exchangeCode: exchange, symbolCode: symbol, holdingType, securityAccountNumber } = this.place;
    if (!exchange || !symbol || !securityAccountNumber) return undefined;
    const key = this.portfolioDataStore.generateandGetPortfolioKey({ exchange, symbol, holdingType });
    return this.portfolioDataStore.getHoldingEntity(securityAccountNumber, key);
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

  protected onStepSubmitted({ isAccepted }: SubmittedStep): void {
    if (isAccepted) this.closeDialog();
  }
}
