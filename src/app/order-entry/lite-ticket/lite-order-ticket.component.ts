import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { Component, ElementRef, afterRenderEffect, computed, inject, viewChild } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { OrderSides, OrderTypes, TifTypes, isSale } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { codeText } from '@app/stores/trading/submission/describe-order';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { OfferLimits } from '@app/stores/trading/tickets/order-offer';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { OrderStepsComponent } from '../steps/order-steps.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';

const limits: OfferLimits = {
  orderSides: [OrderSides.Buy, OrderSides.Sell],
  orderTypes: [OrderTypes.Limit, OrderTypes.Market],
  tifTypes: [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL],
};

/** The short ticket for shares: in an area of a workspace, beside quote and depth, or as a dialog. */
@Component({
  selector: 'app-lite-order-ticket',
  imports: [
    CdkDrag,
    CdkDragHandle,
    DemoMarkComponent,
    FIELD,
    IconButtonComponent,
    MatButtonModule,
    MatDialogTitle,
    NoDataAvailableComponent,
    OrderStepsComponent,
    SelectFieldComponent,
    TypedNumberDirective,
    WIDGET_FRAME,
    WidgetSymbolDetailsHeaderComponent,
  ],
  templateUrl: './lite-order-ticket.component.html',
  styleUrl: './lite-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup', '[class.is-phone]': 'isMobileDevice' },
})
export class LiteOrderTicketComponent extends LiteOrderTicketBase {
  protected readonly view = WidgetTypes.LiteOrderTicket;
  protected readonly isSale = isSale;
  protected readonly orderSubmissions = inject(OrderSubmissions);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly firstField = viewChild<string, ElementRef<HTMLInputElement>>('firstField', { read: ElementRef });

  protected readonly priceUnit = computed(() => {
    const stock = this.stockObj()?.live();
    return stock && this.priceHelperService.getPriceUnit(stock);
  });
  protected readonly orderTypes = computed(() =>
    this.offer.orderTypesList().map((value, index) => ({
      value,
      viewValue: codeText(LocalizationKeyPrefix.OrderType, value, this.texts),
      id: `liteOrderType_${this.uniqueId}_${index}`,
    })),
  );
  protected readonly tifTypes = computed(() =>
    this.offer.tifTypesList().map((choice, index) => ({
      ...choice,
      viewValue: codeText(LocalizationKeyPrefix.TifType, choice.value, this.texts),
      id: `liteOrderTifType_${this.uniqueId}_${index}`,
    })),
  );
  protected readonly portfolios = computed(() =>
    this.offer.portfolioList().map(({ securityAccountNumber: value, securityAccountName }) => ({
      value,
      viewValue: securityAccountName ?? value,
    })),
  );

  constructor() {
    super();
    const start = afterRenderEffect(() => {
      const field = this.isSymbolAvailable() ? this.firstField()?.nativeElement : undefined;
      if (!field) return;
      start.destroy();
      if (!this.invokeAsPopup) return;
      field.focus();
      field.select();
    });
  }

  protected get companyName(): string {
    const { shortDesc, longDesc } = this.stockObj()?.live() ?? {};
    return [shortDesc, longDesc].find(isKnownText) ?? '';
  }

  protected get orderTicketTitle(): string {
    return this.orderEntity.isAmendOrder ? this.texts.AMEND_ORDER : this.texts.ORDER_TICKET;
  }

  protected get symbolName(): string {
    const { dispCode, symbolCode = '' } = this.stockObj()?.live() ?? {};
    return isKnownText(dispCode) ? dispCode : symbolCode;
  }

  protected get submitLabel(): string {
    if (this.orderEntity.isAmendOrder) return this.texts.AMEND_ORDER;
    return `${this.sideText(this.orderEntity.side)} ${this.symbolName}`;
  }

  /** On a page of its own: there the head of a phone has the list of sides. */
  protected get isSideInHeader(): boolean {
    return this.isMobileDevice && !!this.isSingleWidget;
  }

  protected get isSelling(): boolean {
    return isSale(this.orderEntity.side);
  }

  /** Only among orders to amend; its stop price stays. */
  protected get isStopOrder(): boolean {
    return this.orderEntity.orderType === OrderTypes.Stop;
  }

  protected sideText(side: OrderSides | undefined): string {
    return codeText(LocalizationKeyPrefix.OrderSide, side, this.texts);
  }

  protected override get limits(): OfferLimits {
    return limits;
  }

  protected override isAllowedSymbol({ exchangeCode, symbolCode }: StockEntity): boolean {
    const symbol = { exchangeCode, symbolCode };
    return this.widgetLibraryService.isAssetClassCompatibleforWidget(WidgetTypes.LiteOrderTicket, symbol);
  }
}
