/*
 * Lets the customer choose a cash account and shows its sums and portfolios below. The selection
 * belongs to the parent: the account comes in as an input and a choice goes out as an id, so the
 * parent has to find the account for that id and pass it back before the display changes. The
 * figures are asked of `CashAccounts`, with the decimals of the account's currency.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { ConditionalClassesPipe } from '@app/core/formatting/number-pipes';
import { formatNumber } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { CashAccount, CashAccounts } from './cash-accounts';

/** The choice of a cash account, with what can be done with its money at the moment. */
@Component({
  selector: 'app-cash-account-field',
  imports: [ConditionalClassesPipe, FactComponent, SelectFieldComponent],
  template: `
    <app-select-field
      [label]="label()"
      [options]="options()"
      [value]="account()?.id"
      [placeholder]="texts.CHOOSE_ACCOUNT"
      [error]="error()"
      (valueChange)="accountChange.emit($event)"
    />
    @if (account(); as account) {
      @let summary = cashAccounts.summaryOf(account);
      @let decimals = cashAccounts.decimalsOf(account.cashAccountCurrency);
      <dl class="sums">
        <div [appFact]="texts.CASH_FOR_TRANSFER">{{ write(movable(), decimals) }}</div>
        <div [appFact]="texts.CASH_FOR_WITHDRAWAL">{{ write(summary?.cashForWithdraw, decimals) }}</div>
        <div
          [appFact]="texts.UNREAL_SALES"
          [class]="summary?.unrealizedSales | conditionalClasses: 'green-text' : 'red-text' : '' : decimals"
        >
          {{ write(summary?.unrealizedSales, decimals) }}
        </div>
      </dl>
      <p class="hint">{{ texts.PORTFOLIO_NAME }}: {{ cashAccounts.portfolioNames(account) }}</p>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--sp-2);
      min-width: 0;
    }
  `,
})
export class CashAccountFieldComponent {
  readonly label = input.required<string>();
  readonly accounts = input.required<readonly CashAccount[]>();
  /**
   * Has to be bound but may be undefined; then the placeholder is shown and the sums are left out.
   */
  readonly account = input.required<CashAccount | undefined>();
  readonly error = input<string>();
  /** The id of the one that was chosen. */
  readonly accountChange = output<string>();

  protected readonly cashAccounts = inject(CashAccounts);
  protected readonly texts = injectTexts();
  /**
   * A template reaches just the members of its class, so the imported function needs a field.
   */
  protected readonly write = formatNumber;

  /**
   * The id is the value, not the number: if C1 exists in KWD and in USD, the first in line has the
   * id C1 and the other one a key made of number and currency.
   */
  protected readonly options = computed(() =>
    this.accounts().map(account => ({ value: account.id, viewValue: accountText(account) })),
  );
  /**
   * Undefined without an account, and also as long as there is no summary for it.
   */
  protected readonly movable = computed(() => this.cashAccounts.movableIn(this.account()));
}

/** Such as "KWD - C501 - Shares". */
export function accountText(account: CashAccount): string {
  const { cashAccountCurrency, cashAccountNumber, accountCategoryDescription } = account;
  // Parts that are empty or missing take their separator with them: without a description the
  // example becomes "KWD - C501".
  return [cashAccountCurrency, cashAccountNumber, accountCategoryDescription].filter(Boolean).join(' - ');
}
