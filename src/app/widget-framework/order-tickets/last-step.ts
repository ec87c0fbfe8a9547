import { DestroyRef, computed, inject, signal } from '@angular/core';
import { OrderTicketCommunicationType, OrderTicketMode } from '@app/constants/order-tickets';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { TradingPassword } from '../trading-password/trading-password';

export interface LastStepOptions {
  /** The outlet of the ticket that has started the order; none has started a cancellation. */
  readonly outletId?: () => string | undefined;
  readonly submitted: (step: SubmittedStep) => void;
}

/** What a step tells the ticket when it has sent the order. */
export interface SubmittedStep {
  readonly isAccepted: boolean;
}

/** The last step of whatever is ordered, amended or cancelled: it leaves once, and the customer learns what became of it. */
export class LastStep<Order extends OrderEntity> {
  readonly password = new TradingPassword('OrderConfirmationComponent');
  readonly isSending = signal(false);
  /** As it was sent: the ticket may begin the next one before this step has closed. */
  readonly shownOrder = computed(() => this.sent() ?? this.order());

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly localizationService = inject(LocalizationService);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly orderSubmissions = inject(OrderSubmissions);
  private readonly sent = signal<Order | undefined>(undefined);
  private isGone = false;

  constructor(
    private readonly order: () => Order,
    private readonly options: LastStepOptions,
  ) {
    // An order that has left must not stay in its ticket, as if it could still be sent.
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      if (this.isSending() && this.sent() && order().symbolCode) this.giveBackTicket();
    });
  }

  async submit(): Promise<void> {
    if (this.isSending()) return;
    if (this.orderSubmissions.awaitsOrderList() && !this.order().isCancelOrder) {
      const data = this.localizationService.language.ORDER_LIST_AWAITED;
      this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-warning' });
      return;
    }
    if (!this.password.isGiven()) return;
    const order = this.order();
    this.isSending.set(true);
    order.step = 'sending';
    const isAccepted = await this.send(order);
    this.isSending.set(false);
    if (this.isGone) return;
    if (isAccepted === undefined) order.step = 'confirmation';
    else this.handleOrderAfterOrderSubmission(isAccepted);
  }

  /** Undefined when it was not sent. */
  private async send(order: Order): Promise<boolean | undefined> {
    const given = await this.password.confirm();
    if (!given || this.isGone) return undefined;
    this.sent.set(order.copy());
    const outcome = await this.orderSubmissions.send(order, given.hash);
    this.password.settle(outcome);
    if (!outcome) return undefined;
    return outcome.kind === 'accepted';
  }

  private handleOrderAfterOrderSubmission(isAccepted: boolean): void {
    const mode = this.order().orderOperationModes;
    this.giveBackTicket();
    this.options.submitted({ isAccepted });
    const staysOpen = !isAccepted && mode === OrderTicketMode.invokeWithoutSymbol;
    if (this.deviceInformationService.isMobileDevice && !staysOpen) void this.navigationService.backToParent();
  }

  /** Empties the ticket, which begins its next order upon the message. */
  private giveBackTicket(): void {
    const order = this.order();
    const { exchangeCode, symbolCode } = order;
    order.clearEntity();
    if (!this.options.outletId) return;
    this.notificationService.notify(NotificationTypes.OrderTicketCommunication, {
      type: OrderTicketCommunicationType.OrderSubmit,
      invokedOutletId: this.options.outletId(),
      exgSym: [exchangeCode, symbolCode],
    });
  }
}
