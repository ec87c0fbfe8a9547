import { Component, ElementRef, afterRenderEffect, computed, inject, input, output } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderSteps } from '@app/stores/trading/tickets/order-steps';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { StepTitleComponent } from '@app/widget-framework/order-tickets/step-title.component';
import { AdvOrderConfirmationComponent } from './adv-order-confirmation.component';
import { DelayedFeedDisclaimerContentComponent } from './delayed-feed-disclaimer-content.component';
import { OrderConfirmationComponent } from './order-confirmation.component';
import { OrderConsentDisplayComponent } from './order-consent-display.component';

/** Shows the step in which an order is: in place of its form, or in a dialog beside it. */
@Component({
  selector: 'app-order-steps',
  imports: [
    AdvOrderConfirmationComponent,
    DelayedFeedDisclaimerContentComponent,
    OrderConfirmationComponent,
    OrderConsentDisplayComponent,
    StepTitleComponent,
  ],
  template: `
    @let step = order().step;
    @let title = step === 'disclaimer' ? texts.DISCLAIMER : texts.CONFIRM_ORDER;
    @if (isBeside()) {
      <app-step-title [heading]="title" [isSending]="step === 'sending'" (closed)="steps().back()" />
    } @else {
      <h3 class="title">{{ title }}</h3>
    }
    @switch (step) {
      @case ('disclaimer') {
        <app-delayed-feed-disclaimer-content (answered)="go($event)" />
      }
      @case ('consent') {
        <app-order-consent-display [orderEntity]="order()" (answered)="go($event)" />
      }
      @default {
        @if (isClassic()) {
          <app-order-confirmation
            [orderEntity]="order()"
            [invokedOutletId]="outletId()"
            (edited)="steps().back()"
            (submitted)="submitted.emit($event)"
          />
        } @else {
          <app-adv-order-confirmation
            [orderEntity]="order()"
            [invokedOutletId]="outletId()"
            (edited)="steps().back()"
            (submitted)="submitted.emit($event)"
          />
        }
      }
    }
  `,
  styleUrl: './order-confirmation.component.scss',
})
export class OrderStepsComponent {
  readonly order = input.required<OrderTicketEntity>();
  readonly steps = input.required<OrderSteps>();
  readonly outletId = input<string>();
  readonly isBeside = input(false);
  readonly isClassic = input(false);
  readonly submitted = output<SubmittedStep>();

  protected readonly texts = injectTexts();
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Sending is no step of its own for the customer. */
  private readonly shownStep = computed(() => (this.order().step === 'sending' ? 'confirmation' : this.order().step));

  constructor() {
    // The button that had the focus has gone.
    afterRenderEffect(() => {
      if (this.shownStep()) this.element.querySelector<HTMLElement>('[cdkFocusInitial]')?.focus();
    });
  }

  protected go(isAgreed: boolean): void {
    if (isAgreed) void this.steps().advance();
    else this.steps().back();
  }
}
