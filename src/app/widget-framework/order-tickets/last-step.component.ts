import {
  Component,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  runInInjectionContext,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { OrderSides, isPurchase, isSale } from '@protocol/codes/orders';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OrderEntity } from '@app/stores/trading/orders/order-entity';
import { DemoMarkComponent } from '../demo-mark/demo-mark.component';
import { IconComponent } from '../icon/icon.component';
import { keepFocus } from '../shared-controls/keep-focus';
import { TradingPasswordComponent } from '../trading-password/trading-password.component';
import { AwaitedCharges } from './awaited-charges';
import { LastStep } from './last-step';
import { SingleClickDirective } from './single-click.directive';
import { StepTitleComponent } from './step-title.component';

interface Reason {
  readonly text: string | undefined;
  /** Without an icon the reason is only spoken. */
  readonly icon?: string;
}

let count = 0;

/**
 * Where an order is sent from, whatever it buys: its owner puts the summary inside. One click or one Enter sends it once.
 * It waits for its charges and for the line, and the customer reads why.
 */
@Component({
  selector: 'app-last-step',
  imports: [
    DemoMarkComponent,
    IconComponent,
    MatButton,
    MatCheckbox,
    SingleClickDirective,
    StepTitleComponent,
    TradingPasswordComponent,
  ],
  templateUrl: './last-step.component.html',
  styleUrl: './last-step.component.scss',
})
export class LastStepComponent implements OnInit {
  readonly step = input.required<Pick<LastStep<OrderEntity>, keyof LastStep<OrderEntity>>>();
  /** What the button says that sends it. */
  readonly command = input.required<string>();
  /** Gives that button its colour. */
  readonly side = input<OrderSides>();
  /** Somebody has asked what the order costs, and writes it into the order. */
  readonly hasCharges = input(true);
  /** In a window beside the form: closing it leads back there. */
  readonly isBeside = input(false);
  /** Two of them may be open side by side. */
  readonly uniqueId = input(String(++count));
  /** Back to the form. */
  readonly edited = output();

  protected readonly charges = new AwaitedCharges({
    order: () => this.step().shownOrder(),
    areAsked: this.hasCharges,
    hasLine: () => this.step().hasLine(),
  });
  protected readonly noteId = computed(() => `order-note-${this.uniqueId()}`);
  /** What is read on arrival: the order and its warnings, and what holds it back. */
  protected readonly describedBy = computed(() => `${this.summaryId()} ${this.noteId()}`);
  protected readonly summaryId = computed(() => `order-summary-${this.uniqueId()}`);
  protected readonly texts = injectTexts();

  protected readonly canLeave = computed(
    () => this.step().isAwaited() && this.step().hasLine() && !this.step().hindrance() && !this.charges.keepOrder(),
  );
  /** Whether the order leaves without its charges. */
  protected readonly isQuestionOpen = computed(() => this.step().hasLine() && this.charges.areUnknown());
  /** Who doesn't see the button learns that he can press it. */
  protected readonly isLineBack = linkedSignal<boolean, boolean>({
    source: () => this.step().hasLine(),
    computation: (hasLine, previous) => hasLine && !!previous && (previous.value || !previous.source),
  });
  /** How often he has pressed while nothing could be sent. */
  private readonly vainPresses = signal(0);
  /** Why the order has not left yet: one reason at most. */
  private readonly reason = computed((): Reason | undefined => {
    const { charges, texts } = this;
    // Read in any case: it remembers how the line was.
    const [step, isLineBack] = [this.step(), this.isLineBack()];
    const hindrance = step.hindrance();
    if (step.isSending()) return { text: texts.SENDING_ORDER };
    if (!step.hasLine()) return { text: texts.ORDER_WAITS_FOR_LINE, icon: 'uni-wifi-off' };
    if (hindrance) return { text: hindrance, icon: 'triangle-alert' };
    if (charges.areUnknown()) return { text: texts.CHARGES_UNKNOWN, icon: 'triangle-alert' };
    if (!charges.keepOrder()) return isLineBack ? { text: texts.LINE_IS_BACK } : undefined;
    return this.vainPresses() ? { text: texts.ORDER_WAITS_FOR_CHARGES, icon: 'uni-info' } : undefined;
  });
  /** The reason is another note at each press, since only what is new on the page is spoken. */
  protected readonly notes = computed(() => {
    const [reason, press] = [this.reason(), this.vainPresses()];
    return reason ? [{ ...reason, id: `${reason.text ?? ''} ${press}` }] : [];
  });
  protected readonly sideClass = computed(() => {
    if (isPurchase(this.side())) return 'btn-primary-green';
    return isSale(this.side()) ? 'btn-primary-red' : '';
  });

  private readonly agreement = viewChild(MatCheckbox);
  private readonly injector = inject(Injector);

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The button that had the focus has gone.
    afterNextRender(() => {
      element.querySelector<HTMLElement>('[cdkFocusInitial]')?.focus();
    });
  }

  ngOnInit(): void {
    // The field of a password that holds for the session goes while the order is on its way.
    runInInjectionContext(this.injector, () => {
      keepFocus(() => this.step().password.isTyped, '[cdkFocusInitial]', { ifLost: true });
      // The charges may come while the customer is about to do without them: that key must not send the order.
      keepFocus(this.isQuestionOpen, '.summary', { ifLost: true });
    });
  }

  protected send(): void {
    const [step, agreement] = [this.step(), this.agreement()];
    if (this.canLeave()) void step.submit();
    else if (agreement && !step.hindrance()) agreement.focus();
    else if (step.isAwaited()) this.vainPresses.update(presses => presses + 1);
  }
}
