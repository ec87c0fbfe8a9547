import { WritableSignal, computed, inject, signal } from '@angular/core';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { CLOCK } from '@app/core/platform/browser';
import { getNumberOfDecimalPlaces, roundNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { MoneyRequests } from '@app/stores/trading/submission/money-requests.service';
import { OrderOutcome } from '@app/stores/trading/submission/order-outcome';
import { faultOf, readEntry } from '@app/stores/trading/tickets/typed-number';
import { EnterAfterOrder } from '@app/widget-framework/order-tickets/enter-after-order.service';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { CashAccount, CashAccounts } from './cash-accounts';

/** Nobody has read an answer before. */
const TIME_TO_READ_MS = 1000;

export type MoneyField = 'account' | 'amount' | 'bank' | 'consent' | 'mobile' | 'otherAccount' | 'ownBank' | 'purpose';

/**
 * An amount on its way from a form to the brokerage: it is checked, leaves once, and gives the form back when it has been
 * answered or nobody has answered in time.
 */
export class MoneyForm {
  /** Its id. */
  private readonly chosenAccount: WritableSignal<string | undefined>;
  /** The first one until the customer chooses. */
  readonly account = computed(() => {
    const accounts = this.accounts();
    return accounts.find(({ id }) => id === this.chosenAccount()) ?? accounts[0];
  });
  /** Of the amount. */
  readonly currency = computed(() => this.options.currency?.() ?? this.account()?.cashAccountCurrency ?? '');
  readonly amount = signal<number | undefined>(undefined);
  /** The currency for which the amount was typed, if it is another one by now. */
  readonly formerCurrency = computed(() => {
    const typedIn = this.typedIn();
    return this.amount() && typedIn !== this.currency() ? typedIn : undefined;
  });
  private readonly typedIn = signal<string | undefined>(undefined);
  /** What keeps the form from being sent, in words under its field. */
  readonly fault = signal<{ readonly field: MoneyField; readonly text: string } | undefined>(undefined);
  readonly isSending = signal(false);
  /** Of the request that was accepted last. */
  readonly reference = signal<string | undefined>(undefined);
  readonly decimals = computed(() => this.cashAccounts.decimalsOf(this.currency()));

  private answeredAt = -Infinity;
  private readonly cashAccounts = inject(CashAccounts);
  private readonly clock = inject(CLOCK);
  private readonly enterAfterOrder = inject(EnterAfterOrder);
  private readonly notificationService = inject(NotificationService);
  private readonly texts = injectTexts();
  private readonly moneyRequests = inject(MoneyRequests);
  /** It is still to be found out what became of one that was sent from here or elsewhere: no other leaves before. */
  readonly awaitsFormer = computed(
    () => !this.isSending() && (this.moneyRequests.isUnderWay() || this.moneyRequests.awaitsRequestList()),
  );

  constructor(
    readonly accounts: () => readonly CashAccount[],
    /** Shown in the form; without it, the step that asks for it hands it to `send`. */
    readonly password?: TradingPassword,
    private readonly options: {
      /** Of all amounts, whatever the account. */
      readonly currency?: () => string;
      /** For a form that is left and found again with the same account. */
      readonly chosenAccount?: WritableSignal<string | undefined>;
      /** The amount stays until the money has left, also when it comes to be one of another currency. */
      readonly keepsAmount?: boolean;
    } = {},
  ) {
    this.chosenAccount = options.chosenAccount ?? signal<string | undefined>(undefined);
  }

  errorOf(field: MoneyField): string | undefined {
    const fault = this.fault();
    return fault?.field === field ? fault.text : undefined;
  }

  /** Nobody means the same figure in another currency, which may have fewer decimals; what is no amount leaves the field. */
  chooseAccount(id: string): void {
    const former = this.currency();
    this.chosenAccount.set(id);
    this.fault.set(undefined);
    const isKept = this.currency() === former || !!this.options.keepsAmount;
    this.amount.update(amount =>
      isKept && amount && amount > 0 ? Number(roundNumber(amount, this.decimals())) : undefined,
    );
  }

  securityAccount(): string {
    return this.cashAccounts.securityAccountOf(this.account());
  }

  type(text: string): void {
    this.answeredAt = -Infinity;
    this.fault.set(undefined);
    this.typedIn.set(this.currency());
    this.amount.set(readEntry(text));
  }

  reset(): void {
    for (const field of [this.chosenAccount, this.amount, this.fault, this.reference]) field.set(undefined);
  }

  /** False when it can't be sent; the customer is told. */
  isAmountGood(emptyText: string): boolean {
    const amount = this.amount();
    if (!amount && !Number.isNaN(amount)) return this.refuse('amount', emptyText);
    if (!(Number(amount) > 0)) return this.refuse('amount', this.texts[faultOf(amount, 'ENTER_THE_AMOUNT')]);
    if (getNumberOfDecimalPlaces(amount) <= this.decimals()) return true;
    return this.refuse('amount', this.texts.AMOUNT_TOO_FINE.replace('|DECIMALS|', String(this.decimals())));
  }

  refuse(field: MoneyField, text: string): false {
    this.fault.set({ field, text });
    this.notificationService.notify(NotificationTypes.SnackBar, { data: text, panelClass: 'snack-fail' });
    return false;
  }

  /** What is sent must have been read from the form before: it may change while the password is being checked. */
  async send(
    request: (passwordHash: string | undefined) => Promise<OrderOutcome | undefined>,
    password = this.password,
  ): Promise<OrderOutcome | undefined> {
    if (this.isSending()) return undefined;
    const amount = this.amount();
    this.isSending.set(true);
    this.reference.set(undefined);
    this.moneyRequests.begin();
    const given = password ? await password.confirm() : { hash: undefined };
    // One Enter more would find the form empty, and the complaint would hide what became of this request.
    if (given) this.enterAfterOrder.rest();
    const outcome = given && (await request(given.hash));
    if (given) {
      password?.settle(outcome);
      this.settle(outcome, amount);
    }
    this.isSending.set(false);
    return outcome;
  }

  /** The second of two presses: it would send what was held back upon the first, or hide the answer behind a complaint. */
  isRepeated(): boolean {
    return Math.abs(this.clock.now() - this.answeredAt) < TIME_TO_READ_MS; // the device's clock may be set back
  }

  private settle(outcome: OrderOutcome | undefined, amount: number | undefined): void {
    this.show(outcome, amount);
    if (!this.options.keepsAmount && outcome?.kind !== 'notSent') this.amount.set(undefined);
    if (outcome?.kind === 'unknown')
      void outcome.settled.then(settled => {
        this.show(settled, amount);
      });
  }

  private show(outcome: OrderOutcome | undefined, amount: number | undefined): void {
    this.answeredAt = this.clock.now();
    if (outcome?.kind === 'refused' || outcome?.kind === 'notSent') this.enterAfterOrder.giveBack();
    if (outcome?.kind !== 'accepted') return;
    this.enterAfterOrder.restUnlessBusy();
    this.reference.set(outcome.referenceId);
    if (this.options.keepsAmount && this.amount() === amount) this.amount.set(undefined); // not what was typed since
  }
}
