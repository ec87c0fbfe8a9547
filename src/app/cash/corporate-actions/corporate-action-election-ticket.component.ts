/*
 * Lets a holder pick one option of a corporate action and sends the choice to the brokerage.
 * Opening the ticket asks for the options and selects one beforehand; the options and their typed
 * amounts live in one signal, from which the selected option, the shown state and the note on
 * payment are derived. Saving first looks for a fault, which keeps the ticket open with a message,
 * and otherwise sends the choice through `Change`. Once there is an outcome the dialog closes, and
 * if nobody answered in time it hands over the promise of a late answer.
 */
import { Component, ElementRef, Injector, computed, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatRadioButton, MatRadioGroup } from '@angular/material/radio';
import { isElectionOptionRecord, recordsOf } from '@protocol/trade/record-guards';
import { TradeRequests } from '@protocol/trade/requests';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { describeMoney } from '@app/stores/trading/submission/describe-money';
import { Change } from '@app/stores/trading/submission/change';
import { LatestInquiry } from '@app/stores/trading/response-handler/latest-inquiry';
import { isolate } from '@app/core/formatting/isolate';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { DataState, shownState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { readFacts } from '@app/widget-framework/grid/columns';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { CashAccounts } from '../form/cash-accounts';
import { CompanyEvent, eventFacts, eventTitle } from './corporate-action-columns';
import { ElectionOption, choiceText, electionOptions, findFault, firstOption } from './election';

/** How the ticket is left after a choice was sent. */
export interface ElectionEnd {
  /**
   * True after a refusal as well: it tells that a choice was sent, not that it was accepted.
   */
  readonly saveElection: true;
  /** Nobody has answered in time: what the brokerage says after all. */
  readonly lateAnswer?: Promise<unknown>;
}

/** The amount has been held against the entitlement. */
const VALIDATED = 1;

/** A holder chooses what he gets from an event. Until the deadline he can choose again. */
@Component({
  selector: 'app-corporate-action-election-ticket',
  imports: [
    DataStateComponent,
    DemoMarkComponent,
    FactComponent,
    FIELD,
    MatButton,
    MatRadioButton,
    MatRadioGroup,
    SingleClickDirective,
    TypedNumberDirective,
  ],
  templateUrl: './corporate-action-election-ticket.component.html',
  styleUrl: './corporate-action-election-ticket.component.scss',
})
export class CorporateActionElectionTicketComponent extends BaseWidgetComponent {
  /**
   * `declare` narrows the type and creates no field; a field of its own could overwrite the value
   * that the base class holds.
   */
  declare readonly popupData: CompanyEvent;

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  /**
   * Reading a required view child before the view exists throws, so this is read when a key is
   * pressed and not during construction.
   */
  private readonly button = viewChild.required(SingleClickDirective);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly inquiry = new LatestInquiry();

  protected readonly facts = computed(() => readFacts(eventFacts, this.popupData, this.injector));
  readonly corporateActionOptionsList = signal<readonly ElectionOption[]>([]);
  /**
   * The id is kept rather than the option, because `type` replaces the option object with each
   * entry; a kept object would still have the old amount.
   */
  private readonly selectedId = signal<string | undefined>(undefined);
  readonly selectedOption = computed(() =>
    this.corporateActionOptionsList().find(option => option.corporateActionOptionEventID === this.selectedId()),
  );
  protected readonly state = computed((): DataState => {
    const state = this.inquiry.state();
    // An answer that has come with an empty list would count as there; it is turned into 'none',
    // so that the ticket says there is nothing to choose.
    return shownState(state) === 'there' && !this.corporateActionOptionsList().length ? 'none' : state;
  });
  /** The back end names no price apart from the option: all that is certain is where the money comes from. */
  protected readonly payment = computed(() => {
    const account = this.accountSummaryDataStore.getAccount(this.popupData.securityAccountNumber ?? '')?.live();
    // As long as nothing is selected, the choice counts as the usual one, so no note on payment
    // flashes up before the options have come. An account without a cash account gives no note
    // either.
    if (!account?.cashAccountNumber || (this.selectedOption()?.isUsual ?? true)) return undefined;
    return describeMoney(this.texts.CHOICE_PAID_FROM, {
      FROM_ACCOUNT: account.cashAccountNumber,
      AMOUNT: this.cashAccounts.write(account.buyingPower, account.currency),
    });
  });
  protected readonly isWrong = signal(false);
  private readonly change = new Change({
    // Name and choice are functions because nothing is selected yet when this object is made; they
    // read the event and the option when a message needs them.
    name: () => this.title(),
    accepted: 'CHOICE_SAVED',
    choice: () => {
      const { amount, corporateActionOptionEventName } = this.selectedOption() ?? {};
      return isolate(choiceText(this.texts, corporateActionOptionEventName, amount));
    },
    refused: 'CHOICE_NOT_SAVED',
    unknown: 'CHOICE_NOT_CONFIRMED',
    status: 'status',
  });
  readonly isSending = this.change.isSending;

  constructor() {
    super();
    keepFocus(() => this.corporateActionOptionsList().length > 0, ':checked');
  }

  protected override onInit(): void {
    void this.getCaOptionsList();
  }

  /**
   * Each answer replaces the whole list and the selection, so amounts typed before a repeated
   * request are gone.
   */
  async getCaOptionsList(): Promise<void> {
    const { corporateActionEventMessage, corporateActionEventReference, securityAccountNumber } = this.popupData;
    const answer = await this.inquiry.ask(
      TradeRequests.CorporateActionsElectionTicketOptions,
      corporateActionEventReference,
      corporateActionEventMessage,
      securityAccountNumber,
    );
    // Without an answer the list stays as it was, and the state of the inquiry tells the reason.
    if (!answer) return;
    const records = recordsOf(answer['corporateActionOptionsList'], isElectionOptionRecord);
    const options = electionOptions(records, this.popupData);
    this.corporateActionOptionsList.set(options);
    // The first selection depends on the event too, not on the options alone; an undefined result
    // leaves nothing selected, and saving then does nothing.
    this.selectedId.set(firstOption(options, this.popupData)?.corporateActionOptionEventID);
  }

  async saveElection(): Promise<void> {
    const option = this.selectedOption();
    // Nothing is awaited between this check and `change.send`, so a second call in the same turn
    // cannot slip in between.
    if (!option || this.isSending()) return;
    // With 1000 eligible holdings and a rate of 0.5 the entitlement is 500: amounts of 0 and 501
    // are faults, 500 goes through.
    const fault = findFault(option);
    if (fault) {
      this.isWrong.set(true);
      this.showSnackBar(this.texts[fault], 'snack-fail');
      leadToWrongField(() => this.element, this.injector);
      return;
    }
    await this.send(option);
  }

  /** Which says what Enter does there. */
  protected leadToButton(event: Event): void {
    // Otherwise the same key press could go on to act on the button that receives the focus in the
    // next line.
    event.preventDefault();
    this.button().focus();
  }

  protected choose(optionId: string): void {
    // The mark belongs to the option that was refused, so another choice or a new entry takes it
    // away.
    this.isWrong.set(false);
    this.selectedId.set(optionId);
  }

  /** Who enters an amount chooses what it is for. */
  protected type(optionId: string, text: string): void {
    this.choose(optionId);
    // The changed option becomes a new object in a new list, which is what makes the derived
    // values follow; the other options keep their objects.
    this.corporateActionOptionsList.update(options =>
      options.map(option =>
        option.corporateActionOptionEventID === optionId ? { ...option, amount: readEntry(text) } : option,
      ),
    );
  }

  protected labelOf(option: ElectionOption): string {
    const { corporateActionOptionEventID: id, corporateActionOptionEventName: name = '', isUsual } = option;
    // A usual option 1 named Cash reads "1: Cash" followed by the word for default in brackets;
    // without a name, nothing stands after the colon but that.
    return `${id}: ${name}${isUsual ? ` (${this.texts.DEFAULT})` : ''}`;
  }

  protected entitlementText({ maxEntitlement }: ElectionOption): string {
    // With a plain text as its pattern, `replace` fills the first placeholder and no further one.
    return this.texts.ENTITLED_TO.replace('|AMOUNT|', formatQtyValue(maxEntitlement));
  }

  private title(): string {
    const facts = readFacts(eventTitle, this.popupData, this.injector);
    return facts.map(({ text }) => isolate(text)).join(' ');
  }

  /**
   * Expects an option in which `findFault` found nothing, since the request states that the amount
   * was validated. An option without an amount is sent with 0.
   */
  private async send(option: ElectionOption): Promise<void> {
    const { corporateActionEventMessage, corporateActionEventReference, securityAccountNumber } = this.popupData;
    const outcome = await this.change.send(TradeRequests.CorporateActionElectionTicketSave, {
      corporateActionEventReference,
      corporateActionEventMessage,
      securityAccountNumber,
      corporateActionOptionEventID: option.corporateActionOptionEventID,
      corporateActionOptionEventCode: option.corporateActionOptionEventCode,
      underlyingSymbol: option.underlyingSymbol,
      underlyingExchange: option.underlyingExchange,
      electedAmount: option.amount ?? 0,
      validatedStatus: VALIDATED,
    });
    // Without an outcome the ticket stays open and keeps the choice.
    if (!outcome) return;
    // Silence is the one outcome that can still change, so it alone hands a promise to whoever
    // opened the dialog.
    const lateAnswer = outcome.kind === 'unknown' ? outcome.settled : undefined;
    this.closeDialog({ saveElection: true, lateAnswer } satisfies ElectionEnd);
  }
}
