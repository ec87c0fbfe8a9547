import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { injectTexts } from '@app/core/localization/inject-texts';
import { ReportedOrderEntity } from '@app/stores/trading/orders/order-records';
import { codeText } from '@app/core/formatting/code-text';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { LastStep, SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { OrderFactsComponent } from '../facts/order-facts.component';
import { cancellationFacts } from '../facts/order-facts';
import { cancellationOf } from './cancellation';

/** The last look at an order before it is cancelled. It follows the order, which may be filled meanwhile. */
@Component({
  selector: 'app-order-cancellation',
  imports: [IconComponent, MatButton, OrderFactsComponent, SingleClickDirective, TradingPasswordComponent],
  templateUrl: './order-cancellation.component.html',
  styleUrl: './order-cancellation.component.scss',
})
export class OrderCancellationComponent {
  readonly order = input.required<ReportedOrderEntity>();
  /** The order was kept, or its cancellation has been answered. */
  readonly done = output<SubmittedStep>();

  private readonly cancellation = computed(() => {
    const order = this.order();
    return untracked(() => cancellationOf(order));
  });
  protected readonly lastStep = new LastStep(this.cancellation, {
    submitted: step => {
      if (step.outcome?.kind === 'notSent') this.tellWhy(step.outcome.reason);
      else this.done.emit(step);
    },
  });
  /** Why the last attempt has not left: he can try again. With the line back, it no longer holds. */
  private readonly hindrance = linkedSignal<boolean, string>({
    source: this.lastStep.hasLine,
    computation: (hasLine, previous) => (hasLine ? '' : (previous?.value ?? '')),
  });

  private readonly tradeHelperService = inject(TradeHelperService);
  protected readonly texts = injectTexts();
  protected readonly facts = cancellationFacts;

  protected readonly note = computed(() => this.lateNote() ?? (this.lastStep.isSending() ? '' : this.hindrance()));

  /** What became of an order that can't be cancelled any more, unless he has just cancelled it here. */
  protected readonly lateNote = computed(() => {
    const order = this.order().live();
    if (this.lastStep.isSending() || this.lastStep.hasLeft() || this.tradeHelperService.isCancelOrderEnable(order))
      return undefined;
    const status = codeText(LocalizationKeyPrefix.OrderStatus, order.orderStatus, this.texts);
    return this.texts.CANNOT_CANCEL_ORDER.replace('|STATUS|', status);
  });

  private readonly wayOut = viewChild.required<string, ElementRef<HTMLElement>>('wayOut', { read: ElementRef });

  constructor() {
    keepFocus(() => this.lastStep.password.isTyped, '[cdkFocusInitial]', { ifLost: true });
    // What had the focus is locked or gone by then.
    afterRenderEffect(() => {
      if (this.lateNote()) this.wayOut().nativeElement.focus();
    });
  }

  private tellWhy(reason = ''): void {
    this.hindrance.set(`${this.texts.CANCELLATION_NOT_SENT} ${reason}`.trimEnd());
  }
}
