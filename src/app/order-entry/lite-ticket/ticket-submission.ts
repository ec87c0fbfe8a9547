import { Directive, Type, inject, signal } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { ConsentStatus } from '@protocol/codes/accounts';
import { OrderSides } from '@protocol/codes/orders';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { ConfigService } from '@app/core/configuration/config.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { isValidNumberInput } from '@app/core/formatting/values';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { AdvOrderConfirmationComponent } from '../confirmation/adv-order-confirmation.component';
import { OrderStepData } from '../confirmation/order-confirmation.component';
import { OrderConsentDisplayComponent } from '../consent/order-consent-display.component';
import { DelayedFeedDisclaimerContentComponent } from '../disclaimer/delayed-feed-disclaimer-content.component';
import { OrderEntityRegistry } from '../registry/order-entity-registry';
import { endSteps, isInStep } from '../ticket/order-steps';
import { OrderField } from '../ticket/ticket-rules';
import { submissionOf } from './submission-kinds';
import { TicketChoices } from './ticket-choices';

interface OrderStep {
  /** Back to the ticket, with everything as it was typed. */
  onResetClick(): void;
}

/**
 * Leads an order from the button to its confirmation. Beside other blocks the steps are dialogs, else they stand in the
 * ticket; either way they are given this ticket's own order.
 */
@Directive()
export abstract class TicketSubmission extends TicketChoices {
  /** Fields whose content keeps the order from being sent, until they are changed. */
  protected readonly wrongFields = signal<ReadonlySet<OrderField>>(new Set());
  protected openStep: MatDialogRef<OrderStep, unknown> | undefined;

  private readonly configService = inject(ConfigService);

  onClickSubmit(): void {
    const order = this.orderEntity;
    if (isInStep(order)) return;
    if (this.orderSubmissions.awaitsOrderList()) {
      this.showSnackBar(this.texts.ORDER_LIST_AWAITED, 'snack-warning');
      return;
    }
    Object.assign(this.userState, { isFixedIncomeOder: false, isOptionOrder: false });
    OrderEntityRegistry.activeOrderTicketType = this.uniqueId;
    this.notificationService.notify(NotificationTypes.OrderExecution, { isCryptoOrder: order.isCryptoOrder });
    if (this.isMarketOrder) this.workOut(); // the market has moved since the customer has filled it in
    order.warningMessages = this.getWarningMessages();
    this.wrongFields.set(new Set(this.findProblems().map(({ field }) => field)));
    if (this.validateOrder().length) {
      this.showSnackBar(this.errorMessages, 'snack-fail');
      return;
    }
    order.isOrderSubmitted = true;
    Object.assign(order, submissionOf(order));
    this.calculateCommission();
    if (this.needsDisclaimer) this.showDelayedFeedDisclaimerMessagePopup();
    else void this.submitOrderPath();
  }

  /** A price between two steps of the exchange is sent all the same: the confirmation warns of it. */
  getWarningMessages(): readonly string[] {
    const { orderPrice, exchangeCode } = this.orderEntity;
    if (!orderPrice || !isValidNumberInput(orderPrice, true)) return [];
    const { marketID } = this.stock;
    const check = this.tradeHelperService.validatePriceTickRequired(exchangeCode, marketID, orderPrice);
    return check.validateRequired ? [`${this.texts.ADJUST_TICK_VALUE_WARNING}${check.tickValue ?? ''}`] : [];
  }

  async submitOrderPath(stock: StockEntity = this.stock): Promise<void> {
    const needsConsent = await this.needsConsent(stock);
    if (!this.orderEntity.isOrderSubmitted) return; // the ticket has closed meanwhile
    if (needsConsent) this.showConsentMessagePopup();
    else this.invokeOrderConfirmation();
  }

  showDelayedFeedDisclaimerMessagePopup(): void {
    this.orderEntity.isDisclaimerMode = true;
    if (!this.isOneStopTrading) this.orderEntity.isConfirmationMode = true;
    else this.openAsDialog(DelayedFeedDisclaimerContentComponent, { isDisclaimer: true }, this.onDisclaimerAnswered);
  }

  showConsentMessagePopup(): void {
    this.orderEntity.isConsentMode = true;
    this.orderEntity.isDisclaimerMode = false;
    if (!this.isOneStopTrading) this.orderEntity.isConfirmationMode = true;
    else this.openAsDialog(OrderConsentDisplayComponent, {}, this.onConsentAnswered);
  }

  invokeOrderConfirmation(): void {
    const order = this.orderEntity;
    order.isConsentMode = false;
    order.isDisclaimerMode = false;
    if (this.isOneStopTrading) {
      // Once the order has been sent, the step has emptied the ticket, and its flags with it.
      this.openAsDialog(AdvOrderConfirmationComponent, {}, answer => {
        if (!answer && order.isOrderSubmitted) endSteps(order);
      });
      return;
    }
    order.isConfirmationMode = true;
    this.notificationService.notify(NotificationTypes.OTConfirmationData, {
      isOneStopTrading: this.isOneStopTrading,
      isOneStopTradingConfirmation: true,
      orderEntity: order,
    });
  }

  protected readonly onDisclaimerAnswered = (goesOn: unknown): void => {
    if (goesOn === true) void this.submitOrderPath();
    else endSteps(this.orderEntity);
  };

  protected readonly onConsentAnswered = (isAgreed: unknown): void => {
    if (isAgreed === true) this.invokeOrderConfirmation();
    else endSteps(this.orderEntity);
  };

  private get needsDisclaimer(): boolean {
    const { disclaimerVisibilityStatus, userEntity } = this.tradeUserDataStore;
    const isDelayed = this.userState.isDelayedExchange(this.orderEntity.exchangeCode);
    return (
      this.isMarketOrder && isDelayed && !!userEntity.institutionalData.disclaimerEnable && !!disclaimerVisibilityStatus
    );
  }

  /** Marked shares on some exchanges, and parts of a share until the customer has agreed for good. */
  private async needsConsent(stock: StockEntity): Promise<boolean> {
    const { exchangeCode, side, isFractionalTrading } = this.orderEntity;
    if (stock.symbolFlag && side === OrderSides.Buy) {
      const exchanges = await this.configService.getStringConfigVal('consentEnabledExchange');
      return !!exchanges?.includes(exchangeCode);
    }
    const { fractionalAgreementStatus } = this.tradeUserDataStore;
    return isFractionalTrading && fractionalAgreementStatus !== ConsentStatus.AgreedWithDontShowAgain;
  }

  /** A click beside the step doesn't close it: it may be the second half of the double click that has opened it. */
  private openAsDialog(step: Type<OrderStep>, data: object, use: (answer: unknown) => void): void {
    const order = this.orderEntity;
    order.orderOperationModes = OrderTicketMode.oneStopOrderConfirmationMode;
    const stepData: OrderStepData = {
      isOneStopTrading: this.isOneStopTrading,
      isOneStopTradingConfirmation: true,
      orderEntity: order,
      invokedOutletId: this.outletId,
      ...data,
    };
    const options = {
      width: '653px',
      height: '',
      panelClass: 'order-ticket-popup',
      data: stepData,
      disableClose: true,
    };
    const dialogRef = this.dialog.open<OrderStep, OrderStepData, unknown>(step, options);
    this.openStep = dialogRef;
    dialogRef.keydownEvents().subscribe(({ key }) => {
      if (key === 'Escape') dialogRef.componentInstance.onResetClick();
    });
    dialogRef.afterClosed().subscribe(answer => {
      if (this.openStep === dialogRef) this.openStep = undefined;
      use(answer);
    });
  }
}
