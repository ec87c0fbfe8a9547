import { Component, ElementRef, Input, inject, output, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButtonModule } from '@angular/material/button';
import { MatDialogTitle } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { TifTypes, isPurchase } from '@protocol/codes/orders';
import { OrderTicketCommunicationType, OrderTicketMode, OrderTicketType } from '@app/constants/order-tickets';
import { NotificationTypes } from '@app/core/events/notification-types';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { ExgStock } from '@app/widget-framework/widget/widget-fields';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderEntityRegistry } from '../registry/order-entity-registry';
import { OrderSummaryComponent } from '../summary/order-summary.component';
import { endSteps } from '../ticket/order-steps';
import { OrderTicketBaseDirective } from '../ticket/order-ticket-base';
import { SingleClickDirective } from '../ticket/single-click.directive';
import { editableText } from '../ticket/typed-number';
import { TradingPasswordCheck } from '@app/stores/trading/submission/trading-password-check.service';

const CATEGORY = 'OrderConfirmationComponent';

export interface OrderStepData {
  /** The order that is confirmed: a step never looks for one itself. */
  readonly orderEntity: OrderTicketEntity;
  readonly isOneStopTrading?: boolean;
  readonly isOneStopTradingConfirmation?: boolean;
  /** The outlet of the ticket that has started the order. */
  readonly invokedOutletId?: string | undefined;
}

/** What a step tells the ticket when it has sent the order. */
export interface SubmittedStep {
  readonly isAccepted: boolean;
}

/** The last step of an order: the customer reads it once more, sends it and learns what became of it. */
@Component({
  selector: 'app-order-confirmation',
  imports: [
    IconComponent,
    MatButtonModule,
    MatDialogTitle,
    MatInputModule,
    OrderSummaryComponent,
    ReactiveFormsModule,
    SingleClickDirective,
  ],
  templateUrl: './order-confirmation.component.html',
  styleUrl: './order-confirmation.component.scss',
})
export class OrderConfirmationComponent extends OrderTicketBaseDirective {
  readonly submitted = output<SubmittedStep>();

  declare readonly popupData: OrderStepData | undefined;

  readonly passwordConfirmForm = new FormGroup({
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });

  /** The order as it was sent: the ticket may begin the next one before this step has closed. */
  protected readonly sentOrder = signal<OrderTicketEntity | undefined>(undefined);
  private readonly start = viewChild<string, ElementRef<HTMLElement>>('start', { read: ElementRef });
  private readonly inFlight = signal(false);
  private readonly biometricService = inject(DeviceBiometricService);
  private readonly passwordCheck = inject(TradingPasswordCheck);
  private isGone = false;

  /** The order that the ticket hands over. */
  @Input()
  override get orderEntity(): OrderTicketEntity {
    return super.orderEntity;
  }

  override set orderEntity(order: OrderTicketEntity) {
    super.orderEntity = order;
  }

  /** Two steps may be open side by side. */
  override get uniqueId(): string {
    return String(this.orderEntity.orderTicketType);
  }

  get isOrderSubmitted(): boolean {
    return this.inFlight();
  }

  get showTradingPassword(): boolean {
    return this.tradeUserDataStore.userEntity.shouldValidateTradingPassword(this.isMobileDevice);
  }

  get showTradingPasswordHint(): boolean {
    return this.tradeUserDataStore.userEntity.shouldPasswordHintShown(this.isMobileDevice);
  }

  protected get shownOrder(): OrderTicketEntity {
    return this.sentOrder() ?? this.orderEntity;
  }

  protected get isDelayedSymbol(): boolean {
    return this.userState.isDelayedExchange(this.shownOrder.exchangeCode);
  }

  protected get submitText(): string {
    const { side, orderPrice, isAmendOrder, orderType } = this.shownOrder;
    const price = editableText(orderPrice, this.stock.decimalPlaces);
    return this.tradeHelperService.getOrderSubmitButtonText(side, price, isAmendOrder, orderType);
  }

  protected get sideClass(): string {
    return isPurchase(this.shownOrder.side) ? 'btn-primary-green' : 'btn-primary-red';
  }

  /** What the brokerage does with orders that it watches itself. */
  protected get goodTillNote(): string | undefined {
    const { isInternalhandledGtcGtd, tifType } = this.shownOrder;
    if (!isInternalhandledGtcGtd) return undefined;
    if (tifType === TifTypes.GOOD_TILL_DATE) return this.texts.INTERNAL_HANDLED_GTD_INFO_MSG;
    return tifType === TifTypes.GOOD_TILL_CANCEL ? this.texts.INTERNAL_HANDLED_GTC_INFO_MSG : undefined;
  }

  protected get stopLossText(): string {
    return this.texts.STOP_LOSS_PRICE;
  }

  override initOrder(): void {
    if (this.popupData) this.orderEntity = this.popupData.orderEntity;
    const order = this.orderEntity;
    this.orderTicketType = order.orderTicketType;
    order.fixedBlockLimit = this.tradeHelperService.getFixedBlockLimitForExchange(order.exchangeCode);
  }

  /** In a ticket the button that had the focus has gone; a dialog moves the focus itself. */
  protected override onViewAppear(): void {
    if (!this.popupData) this.start()?.nativeElement.focus();
  }

  /** An order that has left must not stay in its ticket, as if it could still be sent. */
  protected override onDestroy(): void {
    super.onDestroy();
    this.isGone = true;
    if (this.inFlight() && this.sentOrder() && this.orderEntity.symbolCode) this.giveBackTicket();
  }

  async onSubmitClick(_isByKey = false): Promise<void> {
    if (this.inFlight()) return;
    if (this.orderSubmissions.awaitsOrderList()) {
      this.showSnackBar(this.texts.ORDER_LIST_AWAITED, 'snack-warning');
      return;
    }
    const { password } = this.passwordConfirmForm.getRawValue();
    const needsPassword = this.showTradingPassword;
    if (needsPassword && !password) {
      this.passwordConfirmForm.markAllAsTouched();
      this.showSnackBar(this.texts.PASSWORD_FIELD_EMPTY, 'snack-fail');
      return;
    }
    this.holdStep(true);
    const hash = needsPassword ? await this.checkedHash(password) : undefined;
    if (this.isGone || (needsPassword && !hash)) this.holdStep(false);
    else await this.send(hash, needsPassword ? password : '');
  }

  /** Back to the ticket, with everything as it was typed. */
  onResetClick(): void {
    if (this.inFlight()) return;
    if (this.popupData) this.closeDialog();
    else endSteps(this.orderEntity);
  }

  onSubscribeLInkClicked(): void {
    this.onResetClick();
    this.navigationService.navigateToRootView('preferences', { navUrl: '/secure/preferences/subscriptions' });
  }

  /** To be called once the customer knows what became of the order. */
  handleOrderAfterOrderSubmission(hasFailed: boolean): void {
    const mode = this.orderEntity.orderOperationModes;
    this.giveBackTicket();
    this.submitted.emit({ isAccepted: !hasFailed });
    if (this.popupData) this.closeDialog({ isAccepted: !hasFailed } satisfies SubmittedStep);
    else if (this.isMobileDevice && !(hasFailed && mode === OrderTicketMode.invokeWithoutSymbol)) {
      void this.navigationService.backToParent();
    }
  }

  /** Offers to confirm by face or finger from now on, in the phone app. */
  async saveTradingPasswordInDevice(passwordHash: string, password: string): Promise<void> {
    this.loggerService.logInfo('Saving trading password to device', CATEGORY);
    const { isNativeApp } = this.deviceInformationService;
    if (!isNativeApp || !this.biometricService.isBiometricSupported || !password) return;
    const isChosen = await this.biometricService.checkBiometricTradingPwPrefSelected();
    if (isChosen && this.biometricService.isEnabledTradingPwBiometric) {
      await this.biometricService.saveTradinPwToMobileStorage(passwordHash, password);
    } else await this.biometricService.showTradingPwBiometricPreferencePopup(passwordHash, password);
  }

  protected clearAdvancedOrder(): void {
    OrderEntityRegistry.getInstance(OrderTicketType.oneStopTradeOrderTicket).clearEntity();
  }

  private async send(hash: string | undefined, password: string): Promise<void> {
    this.sentOrder.set(new OrderTicketEntity(this.orderEntity));
    const outcome = await this.submitOrder(hash);
    if (outcome?.kind === 'accepted' && hash) void this.saveTradingPasswordInDevice(hash, password);
    if (this.isGone || !outcome) return;
    this.holdStep(false);
    this.handleOrderAfterOrderSubmission(outcome.kind !== 'accepted');
  }

  /** Empties the ticket, which begins its next order upon the message. */
  private giveBackTicket(): void {
    const order = this.orderEntity;
    const exgSym: ExgStock = [order.exchangeCode, order.symbolCode];
    if (order.orderOperationModes === OrderTicketMode.advancedOrderMode) this.clearAdvancedOrder();
    order.clearEntity();
    endSteps(order);
    this.notificationService.notify(NotificationTypes.OrderTicketCommunication, {
      type: OrderTicketCommunicationType.OrderSubmit,
      invokedOutletId: this.popupData?.invokedOutletId ?? this.outletId,
      exgSym,
    });
  }

  /** Undefined when the order must not leave; the user knows why then. */
  private async checkedHash(password: string): Promise<string | undefined> {
    const check = await this.passwordCheck.check(password);
    if (check.kind === 'valid') return check.hash;
    const { TRADING_PASSWORD_NOT_CHECKED, TRADING_PASSWORD_WRONG } = this.texts;
    if (!this.isGone) {
      this.passwordConfirmForm.reset();
      this.showSnackBar(check.kind === 'wrong' ? TRADING_PASSWORD_WRONG : TRADING_PASSWORD_NOT_CHECKED, 'snack-fail');
    }
    return undefined;
  }

  /** Nobody leaves the step, or the ticket's dialog around it, while the order is on its way: he would send it again. */
  private holdStep(isHeld: boolean): void {
    this.inFlight.set(isHeld);
    if (this.dialogPlace.dialogRef && !this.popupData) this.dialogPlace.dialogRef.disableClose = isHeld;
  }
}
