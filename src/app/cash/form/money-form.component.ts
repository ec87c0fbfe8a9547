import {
  Component,
  ElementRef,
  Injector,
  OnInit,
  computed,
  inject,
  input,
  output,
  runInInjectionContext,
  viewChild,
} from '@angular/core';
import { getNumberOfDecimalPlaces } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { isolate } from '@app/core/formatting/isolate';
import { MONEY_AIM, OutcomeMessages } from '@app/stores/trading/submission/outcome-messages';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { SingleClickDirective } from '@app/widget-framework/order-tickets/single-click.directive';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { leadToWrongField, returnFocus } from '@app/widget-framework/shared-controls/first-wrong-field';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { CashAccountFieldComponent } from './cash-account-field.component';
import { CashAccounts } from './cash-accounts';
import { MoneyForm } from './money-form';

const AMOUNT = '|AMOUNT|';

let count = 0;

/**
 * One column for everything that moves money: what is marked as `moneyAccount`, the amount, the further fields, and last
 * the button, which says what it does, beside what is marked as `moneyButton`.
 */
@Component({
  selector: 'app-money-form',
  imports: [
    CashAccountFieldComponent,
    DemoMarkComponent,
    FIELD,
    SingleClickDirective,
    TradingPasswordComponent,
    TypedNumberDirective,
  ],
  templateUrl: './money-form.component.html',
  styleUrl: './money-form.component.scss',
})
export class MoneyFormComponent implements OnInit {
  readonly form = input.required<MoneyForm>();
  /** The button puts the amount in place of `|AMOUNT|`, or adds it. */
  readonly action = input.required<string>();
  /** Above the choice of the cash account, where one is all that the form needs. */
  readonly accountLabel = input<string>();
  readonly isOff = input(false);
  /** Under the amount, of one that can be sent all the same. */
  readonly warning = input<string>();
  /** What is marked as `moneyResult` tells the reference of the last request. */
  readonly hasOwnResult = input(false);
  /** Id of what it costs, which screen readers tell with the button. */
  readonly describedBy = input<string>();
  readonly submitted = output();

  protected readonly id = `money-${++count}`;
  /** Of the button: who sends by Enter in the password hears what leaves. */
  protected readonly commandId = `${this.id}-command`;
  protected readonly texts = injectTexts();
  private readonly button = viewChild.required(SingleClickDirective);
  private readonly cashAccounts = inject(CashAccounts);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly messages = inject(OutcomeMessages);

  protected readonly command = computed(() => {
    const { amount, currency, decimals } = this.form();
    const sum = amount();
    const isWhole = sum && sum > 0 && getNumberOfDecimalPlaces(sum) <= decimals();
    const text = isWhole ? isolate(this.cashAccounts.write(sum, currency())) : '';
    const action = this.action().includes(AMOUNT) ? this.action() : `${this.action()} ${AMOUNT}`;
    return action
      .replace(AMOUNT, () => text)
      .replace(/ {2,}/, ' ')
      .trim();
  });

  protected readonly isLocked = computed(() => this.isOff() || this.form().isSending() || this.form().awaitsFormer());

  constructor() {
    returnFocus(this.isLocked);
  }

  ngOnInit(): void {
    // The field of a password that holds for the session goes while the request is on its way.
    runInInjectionContext(this.injector, () => {
      keepFocus(() => !!this.form().password?.isTyped, 'button[type=submit]', { ifLost: true });
    });
  }

  /** What was wrong is so no longer once the customer types there. */
  protected mend({ target }: Event): void {
    if (target instanceof Element && target.matches('[aria-invalid=true]')) this.form().fault.set(undefined);
  }

  /** Enter in a field moves no money: it leads to the button, which says how much leaves, and where it goes. */
  protected leadToButton(event: Event): void {
    if (!(event.target instanceof HTMLInputElement)) return;
    event.preventDefault();
    this.button().focus();
  }

  /** The Enter key of the password comes here too. */
  protected submit(): void {
    if (this.isLocked() || this.form().isRepeated()) return;
    this.form().fault.set(undefined);
    this.messages.beginAttempt(MONEY_AIM);
    this.submitted.emit();
    leadToWrongField(() => this.element, this.injector);
  }
}
