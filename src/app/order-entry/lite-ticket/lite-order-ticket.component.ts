import { CdkDrag, CdkDragHandle } from '@angular/cdk/drag-drop';
import { Component, computed, viewChild } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { OrderSides, OrderTypes, TifTypes } from '@protocol/codes/orders';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { NO_NUMBER, formatNumber, formatQtyValue } from '@app/core/formatting/number-text';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { sumOf, toNumber } from '@app/stores/trading/money/amounts';
import { orderKind } from '@app/stores/trading/rules/order-kind';
import { codeText } from '@app/stores/trading/submission/describe-order';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { NoDataAvailableComponent } from '@app/widget-framework/small-screens/no-data-available.component';
import { WidgetSymbolDetailsHeaderComponent } from '@app/widget-framework/symbol-header/widget-symbol-details-header.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdvOrderConfirmationComponent } from '../confirmation/adv-order-confirmation.component';
import { SubmittedStep } from '../confirmation/order-confirmation.component';
import { OrderConsentDisplayComponent } from '../consent/order-consent-display.component';
import { DelayedFeedDisclaimerContentComponent } from '../disclaimer/delayed-feed-disclaimer-content.component';
import { isInStep } from '../ticket/order-steps';
import { readTypedNumber } from '../ticket/typed-number';
import { TypedNumberDirective } from '../ticket/typed-number.directive';
import { LiteOrderTicketBase } from './lite-order-ticket-base';

const offer = {
  orderSideList: [OrderSides.Buy, OrderSides.Sell],
  orderTypeList: [OrderTypes.Limit, OrderTypes.Market],
  tifTypeList: [TifTypes.DAY_ORDER, TifTypes.GOOD_TILL_CANCEL],
} as const;

/** The short ticket for shares: in an area of a workspace, beside quote and depth, or as a dialog. */
@Component({
  selector: 'app-lite-order-ticket',
  imports: [
    AdvOrderConfirmationComponent,
    CdkDrag,
    CdkDragHandle,
    DelayedFeedDisclaimerContentComponent,
    IconComponent,
    MatButtonModule,
    MatDialogTitle,
    MatInputModule,
    MatSelectModule,
    NoDataAvailableComponent,
    OrderConsentDisplayComponent,
    TypedNumberDirective,
    WIDGET_FRAME,
    WidgetSymbolDetailsHeaderComponent,
  ],
  templateUrl: './lite-order-ticket.component.html',
  styleUrl: './lite-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class LiteOrderTicketComponent extends LiteOrderTicketBase {
  protected readonly Sides = OrderSides;
  protected readonly confirmation = viewChild(AdvOrderConfirmationComponent);

  /** The step that stands in place of the form. */
  protected readonly step = computed(() => {
    const { isConfirmationMode, isConsentMode, isDisclaimerMode } = this.orderEntity;
    if (!isConfirmationMode) return undefined;
    if (isDisclaimerMode) return 'disclaimer';
    return isConsentMode ? 'consent' : 'confirmation';
  });
  protected readonly isBusyWithOrder = computed(() => isInStep(this.orderEntity));
  /** The money in which the order is counted. */
  protected readonly currency = computed(() =>
    this.priceHelperService.getMajorCurrencyFromSymbolCurrency(this.stockObj()?.live().currency ?? ''),
  );
  protected readonly buyingPower = computed(() => {
    const account = this.selectedPortfolioAccount();
    if (!account) return NO_NUMBER;
    const { overNightMarginBuyingPower, currency = '' } = this.orderEntity.marginableBuyingPower ?? {};
    if (overNightMarginBuyingPower !== undefined) {
      const rate = this.exchangeRateDataStore.getCurrencyRate(this.currency(), currency);
      return this.write(overNightMarginBuyingPower * rate);
    }
    return this.write(this.accountSummaryDataStore.getBuyingPowerRawValue(account, this.currency()));
  });
  protected readonly charges = computed(() => {
    const { commission, vat, stampDuty } = this.orderEntity;
    return commission === undefined ? NO_NUMBER : this.write(sumOf([commission, vat, stampDuty].map(toNumber)));
  });
  protected readonly total = computed(() => {
    const { commission, netOrdVal } = this.orderEntity;
    return commission === undefined ? NO_NUMBER : this.write(netOrdVal);
  });
  protected readonly quantityText = computed(() => formatQtyValue(this.orderEntity.orderQuantity));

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
    return this.orderEntity.side === OrderSides.Sell;
  }

  /** Only among orders to amend; its stop price stays. */
  protected get isStopOrder(): boolean {
    return this.orderEntity.orderType === OrderTypes.Stop;
  }

  protected sideText(side: OrderSides | undefined): string {
    return codeText(LocalizationKeyPrefix.OrderSide, side, this.texts);
  }

  protected typeText(orderType: OrderTypes): string {
    return codeText(LocalizationKeyPrefix.OrderType, orderType, this.texts);
  }

  protected tifText(tifType: TifTypes): string {
    return codeText(LocalizationKeyPrefix.TifType, tifType, this.texts);
  }

  protected typeAmount(text: string): void {
    this.onOrderAmountChange(readTypedNumber(text));
  }

  /** A dialog has done its work with an accepted order; after a refusal the next attempt begins here. */
  protected onStepSubmitted({ isAccepted }: SubmittedStep): void {
    if (isAccepted && this.invokeAsPopup) this.closeDialog();
  }

  protected override setTradingRuleProperties(): void {
    const order = this.orderEntity;
    const { exchangeCode } = order;
    this.setOrderTypes(exchangeCode);
    this.setActionsTypes(exchangeCode);
    this.setTifTypes(exchangeCode);
    this.keepToOffer(offer.orderTypeList, offer.tifTypeList);
    this.orderSidesList.set(offer.orderSideList);
    this.orderTypesList.set(withOwn(offer.orderTypeList, order.orderType));
    const tifTypes = withOwn(offer.tifTypeList, order.tifType);
    this.tifTypesList.set(this.tradeHelperService.getTIFTypeList(tifTypes, order));
  }

  protected override initializeOrderchanges(): void {
    this.setInitialLiteOrderEntity(this.stock);
    this.choosePortfolio();
    this.setTradingRuleProperties();
    if (this.orderEntity.isAmendOrder) {
      this.onOrderPriceQntyChange();
      return;
    }
    this.autoPopulateOrderPriceQnty();
    this.isFractionalTradingEnableForSymbol();
    this.onOrderPriceQntyChange();
    this.applyPriceOption();
    this.subscribeSymbolSnap();
  }

  protected override isAllowedSymbol({ exchangeCode, symbolCode }: StockEntity): boolean {
    const symbol = { exchangeCode, symbolCode };
    return this.widgetLibraryService.isAssetClassCompatibleforWidget(WidgetTypes.LiteOrderTicket, symbol);
  }

  private setInitialLiteOrderEntity(stock: StockEntity): void {
    const kind = orderKind(stock);
    const currency = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(stock.currency);
    this.lotSize.set(Math.max(stock.lotSize, 1));
    Object.assign(this.orderEntity, {
      stockEntity: stock,
      dispCode: stock.dispCode,
      instrumentType: stock.instrumentType,
      lotSize: this.lotSize(),
      decimalPlaces: this.priceHelperService.getDecimalPlacesFromCurrency(currency),
      isCFDOrder: stock.isCFD,
      isFutureOrder: kind === 'futures',
      isCryptoOrder: kind === 'crypto',
      isSpotOrder: kind === 'spot',
      isForexOrder: kind === 'forex',
      isEquityOrder: kind === 'equity',
      isFixedIncomeOrder: kind === 'fixedIncome',
      fixedBlockLimit: this.tradeHelperService.getFixedBlockLimitForExchange(stock.exchangeCode),
    });
  }

  private write(amount: number): string {
    return formatNumber(amount, this.orderEntity.decimalPlaces);
  }
}

/** An order to amend may have more than this ticket offers to new ones, and the customer must see it. */
function withOwn<T>(offered: readonly T[], own: T | null | undefined): readonly T[] {
  return own === null || own === undefined || offered.includes(own) ? offered : [...offered, own];
}
