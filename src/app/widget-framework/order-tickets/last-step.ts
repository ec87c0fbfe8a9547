import { DestroyRef, computed, inject, signal } from '@angular/core';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { injectTradeLine } from '@app/core/connections/inject-trade-line';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { orderKey } from '@app/stores/trading/rules/duplicate-orders';
import { MissingRequest } from '@app/stores/trading/submission/missing-requests';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { TradingPassword } from '../trading-password/trading-password';
import { EnterAfterOrder } from './enter-after-order.service';

export interface LastStepOptions<Order> {
  /** A copy with what leaves of the order; without it, all of it does. */
  readonly asSent?: (order: Order) => Order;
  /** Of the ticket that has started the order: by `leaveOnceSent` it learns that this has left. None has started a cancellation. */
  readonly outletId?: () => string | undefined;
  /** The owner opens another page after an accepted order; else a phone goes back to the one before. */
  readonly leadsOn?: boolean;
  /** What became of it, unless the step has closed before. */
  readonly submitted?: (step: SubmittedStep) => void;
}

/** What a step tells the ticket when its order was answered, or nobody has answered in time. */
export interface SubmittedStep {
  readonly isAccepted: boolean;
  /** Unknown when the customer has only left the step. */
  readonly outcome?: OrderOutcome;
}

/**
 * The last step of whatever is ordered, amended or cancelled: it leaves once, and the customer learns what became of it.
 * An accepted order gives its ticket back for the next one; any other goes back to its form as it was typed.
 */
export class LastStep<Order extends OrderEntity> {
  readonly password = new TradingPassword('OrderConfirmationComponent');
  readonly isSending = computed(() => this.order().step === 'sending');
  /** It waits for the customer: neither on its way nor back in its form, as it is while a window closes. */
  readonly isAwaited = computed(() => this.order().step === 'confirmation' && !this.sent());
  /** What the customer reads in place of sending it. */
  readonly hindrance = computed(() => (this.isAwaited() ? this.orderSubmissions.hindranceOf(this.order()) : undefined));
  /** Without one nothing leaves. */
  readonly hasLine = injectTradeLine();
  /** It was accepted: the step is about to close. */
  readonly hasLeft = computed(() => !!this.sent() && !this.isSending());
  /** It is on its way, or was accepted: what the customer has read beside the order stands still as well. */
  readonly isSent = computed(() => !!this.sent());
  /** As it was sent: the ticket may begin the next one before this step has closed. */
  readonly shownOrder = computed(() => this.sent() ?? this.toSend());

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly enterAfterOrder = inject(EnterAfterOrder);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);
  private readonly orderSubmissions = inject(OrderSubmissions);
  private readonly sent = signal<Order | undefined>(undefined);
  private readonly toSend = computed(() => this.options.asSent?.(this.order()) ?? this.order());
  private isGone = false;

  constructor(
    private readonly order: () => Order,
    private readonly options: LastStepOptions<Order>,
  ) {
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
    });
  }

  async submit(): Promise<void> {
    const order = this.order();
    if (this.isSending() || this.sent()) return;
    const data = this.orderSubmissions.hindranceOf(order);
    if (data) {
      this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-warning' });
      return;
    }
    if (!this.password.isGiven()) return;
    order.step = 'sending';
    const former = this.orderSubmissions.formerOf(this.toSend());
    const given = await this.password.confirm();
    // The market may have reached a level of the order while the password was checked.
    const isHeldBack = !!this.orderSubmissions.hindranceOf(order);
    if (given && !this.isGone && !isHeldBack) await this.send(order, given.hash, former);
    else order.step = this.isGone ? 'form' : 'confirmation';
  }

  private async send(order: Order, passwordHash?: string, former?: MissingRequest): Promise<void> {
    this.enterAfterOrder.rest();
    const typed = orderKey(order);
    const sent = this.toSend().copy();
    this.sent.set(sent);
    const outcome = await this.orderSubmissions.send(sent, passwordHash, former);
    this.password.settle(outcome);
    // A ticket that was closed meanwhile has emptied its order, and another one may stand in its place.
    if (outcome && order.step === 'sending') this.handleOrderAfterOrderSubmission(order, outcome);
    if (outcome?.kind !== 'unknown') return;
    const settled = await outcome.settled;
    // The customer may have typed another one since.
    const isSame = order.step !== 'sending' && orderKey(order) === typed;
    if (!settled || !isSame) return;
    if (settled.kind === 'accepted') this.giveBackTicket(order, true);
    else this.enterAfterOrder.giveBack();
  }

  private handleOrderAfterOrderSubmission(order: Order, outcome: OrderOutcome): void {
    const isAccepted = outcome.kind === 'accepted';
    if (isAccepted) this.giveBackTicket(order);
    else {
      if (outcome.kind !== 'unknown') this.enterAfterOrder.giveBack();
      order.step = 'form';
      this.sent.set(undefined);
    }
    if (this.isGone) return;
    const { leadsOn, submitted } = this.options;
    submitted?.({ isAccepted, outcome });
    if (isAccepted && !leadsOn && this.deviceInformationService.isMobileDevice)
      void this.navigationService.backToParent();
  }

  /** Empties the ticket, which closes or begins its next order upon the message. */
  private giveBackTicket(order: Order, isLate = false): void {
    const { exchangeCode, symbolCode } = order;
    this.enterAfterOrder.restUnlessBusy();
    order.clearEntity();
    if (!this.options.outletId) return;
    this.notificationService.notify(NotificationTypes.OrderTicketCommunication, {
      type: OrderTicketCommunicationType.OrderSubmit,
      invokedOutletId: this.options.outletId(),
      exgSym: [exchangeCode, symbolCode],
      isLate,
    });
  }
}
