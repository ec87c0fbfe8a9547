import { DestroyRef, computed, inject, signal } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { OrderTicketCommunicationType } from '@app/constants/order-tickets';
import { injectTradeLine } from '@app/core/connections/inject-trade-line';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { CLOCK } from '@app/core/platform/browser';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { MissingRequest } from '@app/stores/trading/submission/missing-requests';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { TradingPassword } from '../trading-password/trading-password';
import { EnterAfterOrder } from './enter-after-order.service';

export interface LastStepOptions<Order> {
  /** Gives a copy with only those fields that leave; without this option the whole order does. */
  readonly asSent?: (order: Order) => Order;
  /** Of the ticket that learns by `leaveOnceSent` that its order has left. A cancellation has no ticket. */
  readonly outletId?: () => string | undefined;
  /** After an accepted order the owner opens another page; without this option a phone goes back to the page before. */
  readonly leadsOn?: boolean;
  /** Is told what became of the order, unless the step has closed before. */
  readonly submitted?: (step: SubmittedStep) => void;
}

/** What a step tells the ticket when its order was answered, or nobody has answered in time. */
export interface SubmittedStep {
  readonly isAccepted: boolean;
  /** Unknown when the customer has only left the step. */
  readonly outcome?: OrderOutcome;
  /** Where nobody has answered: whether an order is still the one that has left. After some minutes a new one is meant. */
  readonly isUnanswered?: (order: OrderEntity) => boolean;
}

/** Whether an order that nobody had answered in time has arrived, and still stands in a ticket as it was sent. */
export async function hasArrivedLate(
  { isUnanswered, outcome }: SubmittedStep,
  order: () => OrderEntity,
): Promise<boolean> {
  const settled = outcome?.kind === 'unknown' ? await outcome.settled : undefined;
  return settled?.kind === 'accepted' && !!isUnanswered?.(order());
}

/**
 * The last step of whatever is ordered, amended or cancelled: the order leaves once, and the customer learns what became
 * of it. After an accepted order the ticket is empty again; an order that was not accepted goes back to its form as it
 * was typed.
 */
export class LastStep<Order extends OrderEntity> {
  readonly password = new TradingPassword('OrderConfirmationComponent');
  readonly isSending = computed(() => this.order().step === 'sending');
  /** The order waits for the customer. While the window closes, an order that has gone back to its form no longer does. */
  readonly isAwaited = computed(() => this.order().step === 'confirmation' && !this.sent());
  /** Why the order can't be sent now, for the customer. */
  readonly hindrance = computed(() => (this.isAwaited() ? this.hindranceOf(this.order()) : undefined));
  /** Without a line nothing leaves. */
  readonly hasLine = injectTradeLine();
  /** The order was accepted, and the step is about to close. */
  readonly hasLeft = computed(() => !!this.sent() && !this.isSending());
  /** The order is on its way, or was accepted: what the customer has read beside it must not change any more. */
  readonly isSent = computed(() => !!this.sent());
  /** The order as it was sent: its ticket may begin the next order before this step has closed. */
  readonly shownOrder = computed(() => this.sent() ?? this.toSend());

  private readonly amendedOrders = inject(AmendedOrders);
  private readonly clock = inject(CLOCK);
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
    if (this.isSending() || this.sent() || this.isHeldBack(order) || !this.password.isGiven()) return;
    order.step = 'sending';
    const former = this.orderSubmissions.formerOf(this.toSend());
    const given = await this.password.confirm();
    // While the password was checked, the market may have reached a level of the order, or another one come into doubt.
    if (given && !this.isGone && !this.isHeldBack(order)) await this.send(order, given.hash, former);
    else order.step = this.isGone ? 'form' : 'confirmation';
  }

  /** Some forms have no other place to say why. */
  private isHeldBack(order: Order): boolean {
    const data = this.hindranceOf(order);
    if (data) this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-warning' });
    return !!data;
  }

  /** What is amended goes on trading meanwhile. Bonds are counted by their face amount. */
  private hindranceOf(order: Order): string | undefined {
    const quantity = toNumber(order.orderQuantity) || toNumber(order.investmentAmount);
    return this.orderSubmissions.hindranceOf(order) ?? (this.amendedOrders.belowFilled(order, quantity) || undefined);
  }

  private async send(order: Order, passwordHash?: string, former?: MissingRequest): Promise<void> {
    this.enterAfterOrder.rest();
    const typed = order.generateKey();
    const isSame = (other: OrderEntity) => other.generateKey() === typed;
    let end = Infinity;
    const isUnanswered = (other: OrderEntity) => this.clock.now() < end && isSame(other);
    const sent = this.toSend().copy();
    this.sent.set(sent);
    const outcome = await this.orderSubmissions.send(sent, passwordHash, former);
    this.password.settle(outcome);
    // A ticket that was closed meanwhile has emptied its order, and the customer may have typed another order there.
    if (outcome && order.step === 'sending') this.handleOrderAfterOrderSubmission(order, outcome, isUnanswered);
    if (outcome?.kind !== 'unknown') return;
    const settled = await outcome.settled;
    end = settled?.kind === 'refused' ? 0 : this.clock.now() + TimeIntervals.FiveMinutes;
    // The customer may have typed another order since, or begun one for something else.
    if (!settled || this.order() !== order || order.step === 'sending' || !isSame(order)) return;
    if (settled.kind === 'accepted') this.giveBackTicket(order, true);
    else this.enterAfterOrder.giveBack();
  }

  private handleOrderAfterOrderSubmission(
    order: Order,
    outcome: OrderOutcome,
    isUnanswered: (order: OrderEntity) => boolean,
  ): void {
    const isAccepted = outcome.kind === 'accepted';
    if (isAccepted) this.giveBackTicket(order);
    else {
      if (outcome.kind !== 'unknown') this.enterAfterOrder.giveBack();
      order.step = 'form';
      this.sent.set(undefined);
    }
    if (this.isGone) return;
    const { leadsOn, submitted } = this.options;
    submitted?.({ isAccepted, outcome, ...(outcome.kind === 'unknown' && { isUnanswered }) });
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
