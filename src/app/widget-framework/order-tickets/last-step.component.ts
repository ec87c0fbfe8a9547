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

  protected readonly charges = new AwaitedCharges(() => this.step().shownOrder(), this.hasCharges);
  /** What is read on arrival: the order and its warnings. */
  protected readonly summaryId = computed(() => `order-summary-${this.uniqueId()}`);
  protected readonly texts = injectTexts();

  protected readonly canLeave = computed(
    () => this.step().isAwaited() && this.step().hasLine() && !this.step().hindrance() && !this.charges.keepOrder(),
  );
  /** Who doesn't see the button learns that he can press it. */
  protected readonly isLineBack = linkedSignal<boolean, boolean>({
    source: () => this.step().hasLine(),
    computation: (hasLine, previous) => hasLine && !!previous && (previous.value || !previous.source),
  });
  protected readonly sideClass = computed(() => {
    if (isPurchase(this.side())) return 'btn-primary-green';
    return isSale(this.side()) ? 'btn-primary-red' : '';
  });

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
    });
  }

  protected send(): void {
    if (this.canLeave()) void this.step().submit();
  }
}
