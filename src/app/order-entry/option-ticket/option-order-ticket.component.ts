import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  TemplateRef,
  computed,
  effect,
  inject,
  input,
  inputBinding,
  untracked,
  viewChild,
} from '@angular/core';
import { OptionStrategyType } from '@protocol/codes/options';
import { isSale } from '@protocol/codes/orders';
import { SymbolPair, symbolPair } from '@protocol/price/symbol-key';
import { OptionOrderTicketMode } from '@app/constants/order-tickets';
import { FoundContract } from '@app/stores/market-data/options/find-contract';
import { longSymbolName, symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { OptionOrderEntity } from '@app/stores/trading/orders/option-order-entity';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { strategyChoices } from '@app/widget-framework/line-chart/strategy-choices';
import { SubmittedStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepPlace } from '@app/widget-framework/order-tickets/last-step-place';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { leaveBySteps } from '@app/widget-framework/order-tickets/leave-by-steps';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { followMarket } from '../ticket/follow-market';
import { TicketFrameComponent } from '../ticket/ticket-frame.component';
import { OptionConditionComponent } from './option-condition.component';
import { KeptOptionEntries } from './kept-option-entries.service';
import { OptionEntry } from './option-entry';
import { OptionOrderConfirmationComponent } from './option-order-confirmation.component';
import { OptionOrderInputComponent } from './option-order-input.component';
import { LegChange, OptionOrderLegsContainerComponent } from './option-order-legs-container.component';

/** The ticket for options: for one contract, or for several that are ordered together. */
@Component({
  selector: 'app-option-order-ticket',
  imports: [
    DemoMarkComponent,
    NgTemplateOutlet,
    OptionConditionComponent,
    OptionOrderConfirmationComponent,
    OptionOrderInputComponent,
    OptionOrderLegsContainerComponent,
    OrderHindranceComponent,
    SelectFieldComponent,
    TicketFrameComponent,
  ],
  templateUrl: './option-order-ticket.component.html',
  styles: ':host { display: flex; flex: 1 1 auto; flex-direction: column; min-height: 0; }',
})
export class OptionOrderTicketComponent extends BaseWidgetComponent {
  readonly contract = input<FoundContract>();
  readonly optionOrder = input<OptionTicketOrder>();
  readonly orderTicketMode = input<OptionOrderTicketMode>();

  /** Called when an order has been accepted, for the screen around the ticket. */
  readonly ordered = input<() => void>();

  /** Of the ticket that has opened this one with a copy of its order. */
  readonly original = input<OptionEntry>();

  readonly entry = new OptionEntry();

  private readonly keptEntries = inject(KeptOptionEntries);
  protected readonly orderSubmissions = inject(OrderSubmissions);
  private readonly lastStepView = viewChild.required('lastStepView', { read: TemplateRef });
  protected readonly lastStep = new LastStepPlace(
    this,
    this.lastStepView,
    () => {
      this.entry.beginAgain();
    },
    () => this.isBeside,
  );
  protected readonly onClickSubmit = leadToLastStep({
    order: () => this.orderEntity,
    entry: this.entry,
    goOn: () => {
      this.entry.settle();
      this.orderEntity.step = 'confirmation';
    },
  });

  protected readonly isEmbedded = computed(() => this.orderTicketMode() === OptionOrderTicketMode.EmbeddedMode);
  protected readonly strategyTypes = computed(() => strategyChoices(this.texts));
  /** Elsewhere the window or the chain beside the ticket says it. */
  protected readonly companyName = computed(() => {
    const stock = this.entry.draft.underlying()?.live();
    return [...new Set([symbolName(stock), longSymbolName(stock)])].join(' · ');
  });
  protected readonly isSelling = computed(() => isSale(this.entry.position.side()));
  protected readonly submitText = computed(() => {
    const side = this.entry.position.side();
    return this.orderEntity.isAmendOrder ? this.texts.AMEND : (this.texts[`OPT_ORD_SIDE_${side}`] ?? this.texts.TRADE);
  });
  readonly orderedName = computed(() =>
    this.entry.draft
      .contracts()
      .map(contract => symbolName(contract.live()))
      .join(' · '),
  );
  /** Heard on arrival, as "Buy ACME" is in other tickets. */
  protected readonly formName = computed(() => `${this.submitText()} ${this.orderedName()}`);

  constructor() {
    super();
    effect(() => {
      const original = this.original();
      if (original) {
        untracked(() => {
          this.entry.takeOver(original);
        });
      }
    });
    effect(() => {
      const contract = this.contract();
      const given = this.optionOrder() ?? {};
      if (contract) untracked(() => this.initiateOrderEntity(contract, given));
    });
    followMarket(this.entry, this.entry.isLocked, () => [this.entry.terms.marketPrice()]);
    // A condition that came back from the window has its fields here until it is taken off.
    keepFocus(this.entry.terms.waits, '.ticket__end [type=button]', { ifLost: true });
    leaveBySteps(this.dialogPlace.dialogRef, { order: () => this.orderEntity, isPage: () => !this.isBeside });
    followSymbols((): readonly SymbolPair[] => {
      const { contracts, underlying } = this.entry.draft;
      return [underlying(), ...contracts()].filter(stock => stock !== undefined).map(symbolPair);
    });
  }

  get orderEntity(): OptionOrderEntity {
    return this.entry.draft.order;
  }

  get invokeAsPopup(): boolean {
    return !!this.popupData;
  }

  protected override onInit(): void {
    // Two dialogs must not share an order.
    if (this.isInDialog) this.outletId ??= `popup-${this.dialog.nextDialogId()}`;
  }

  protected override onDestroy(): void {
    const chosen = this.optionOrder();
    if (this.isEmbedded() && chosen) this.keptEntries.keep(chosen, this.entry);
  }

  /** What is being confirmed keeps its contract, whatever is clicked in the chain meanwhile. */
  initiateOrderEntity(contract: FoundContract, given: OptionTicketOrder): void {
    if (this.orderEntity.isOrderSubmitted) return;
    const kept = this.keptEntries.take(given);
    if (kept) this.entry.goOnWith(kept);
    else this.entry.begin(contract, given);
  }

  protected onStrategyChange(strategy: OptionStrategyType): void {
    this.entry.changeContracts(() => {
      this.entry.draft.changeStrategy(strategy);
    });
  }

  protected onChildEvent(change: LegChange): void {
    const { draft } = this.entry;
    if (change.kind === 'side') {
      this.entry.change(() => (draft.order.side = change.side));
      return;
    }
    this.entry.changeContracts(() => {
      if (change.kind === 'strike') draft.changeStrike(change.optionType, change.strike);
      else draft.changeExpiry(change.expTerm);
    });
  }

  /** What the small place on the page has no room for stands in a window, with the order as it was typed. */
  protected async invokeAdvancedOrderTicket(): Promise<void> {
    if (this.entry.isElsewhere()) return;
    this.entry.isElsewhere.set(true);
    const bindings = [inputBinding('original', () => this.entry)];
    const data = { isAdvanced: true };
    const result = await this.dialog.open<SubmittedStep>(OptionOrderTicketComponent, data, 'optionTicket', { bindings })
      .result;
    this.entry.isElsewhere.set(false);
    if (result?.isAccepted) this.entry.beginAgain();
  }

  /** Leads on with fewer contracts. */
  protected reduce(contracts: number): void {
    this.lastStep.edit();
    this.entry.change(() => {
      this.entry.terms.typeQuantity(String(contracts));
    });
    void this.onClickSubmit();
  }

  protected onSubmitted(step: SubmittedStep): void {
    if (step.isUnanswered) {
      this.entry.terms.keepShown(step.isUnanswered);
      void this.original()?.takeUnanswered(this.entry, step);
    }
    if (!step.isAccepted) return;
    this.ordered()?.();
    this.original()?.draft.goOnFrom(this.entry.draft);
  }

  /** Beyond the form beside the chain it offers a condition alone. */
  protected hideAdvancedButton(): boolean {
    const { selectedStrategy: strategy, isAmendOrder } = this.orderEntity;
    const isSingle = strategy === OptionStrategyType.LongCall || strategy === OptionStrategyType.LongPut;
    const mayWait = isSingle && !isAmendOrder && this.entry.terms.mayWait();
    return !this.isOneStopTrading || this.isTouchDevice || !mayWait || this.entry.terms.waits();
  }

  /** The form stays in sight, and what follows it has a window. */
  protected get isBeside(): boolean {
    return this.isOneStopTrading || this.isEmbedded();
  }
}
