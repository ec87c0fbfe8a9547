/*
 * Asks one last time before a built portfolio is sold, then sends the sale. A real portfolio needs
 * an account for the money and the trading password; a virtual one needs neither. The button and
 * the password field both lead to liquidate, which locks the dialog, has the password confirmed
 * where needed and calls sell. Success is noted in the shared OrderedPortfolios and closes the
 * dialog; a failure leaves it open with a message, so that the sale can be tried again.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { ManagedPortfolioRecord } from '@protocol/services/advisory-records';
import { isolate } from '@app/core/formatting/isolate';
import { signedPercentText } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { convertAmount } from '@app/stores/trading/money/amounts';
import { ExchangeRateDataStore } from '@app/stores/trading/rates/exchange-rate-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { TradingPassword } from '@app/widget-framework/trading-password/trading-password';
import { TradingPasswordComponent } from '@app/widget-framework/trading-password/trading-password.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { AdvisoryRequests } from '../advisory-requests.service';
import { OrderedPortfolios } from './ordered-portfolios.service';

/** The last look at a built portfolio before it is sold, with the account that gets the money. */
@Component({
  selector: 'app-portfolio-liquidate-confirmation',
  imports: [FactComponent, MatButton, SelectFieldComponent, TradingPasswordComponent],
  template: `
    @if (isSending()) {
      <div class="progress-line"></div>
    }
    <div class="spoken" role="status">{{ isSending() ? texts.SENDING_REQUEST : '' }}</div>
    <div class="dialog__body">
      <div id="soldPortfolio">
        <p>
          {{ texts.LIQUIDATE_BEFORE_NAME }}
          <b
            ><bdi>{{ portfolio.name }}</bdi></b
          >
          {{ texts.LIQUIDATE_AFTER_NAME }}
          @if (isReal) {
            <app-select-field
              [aria-label]="texts.CASH_ACCOUNT"
              [options]="cashAccounts()"
              [value]="selectedCashAccount()"
              [disabled]="isSending()"
              (valueChange)="chosenAccount.set($event)"
            />
            {{ texts.LIQUIDATE_ACCOUNT }}
          } @else {
            {{ texts.LIQUIDATE_VIRTUAL_ACCOUNT }}
          }
        </p>
        <dl class="sums">
          <div [appFact]="texts.CURRENT_WEALTH">{{ worth() }}</div>
          <div [appFact]="texts.GAIN_LOSS">{{ gain }}</div>
        </dl>
        <p>{{ texts.ARE_YOU_SURE }}</p>
      </div>
      @if (isReal) {
        <app-trading-password
          fieldId="soldPortfolioPassword"
          describedBy="soldPortfolio"
          [password]="password"
          [isLocked]="isSending()"
          (entered)="liquidate()"
        />
      }
      <p role="status" [class]="isError() ? 'alert-danger' : 'alert-success'">{{ errorMessage() }}</p>
    </div>
    <div class="dialog__actions">
      <button
        matButton="outlined"
        type="button"
        aria-describedby="soldPortfolio"
        [disabled]="isSending()"
        (click)="closeDialog()"
      >
        {{ texts.KEEP_PORTFOLIO }}
      </button>
      <button
        matButton="filled"
        type="button"
        aria-describedby="soldPortfolio"
        [disabled]="isSending()"
        (click)="liquidate()"
      >
        {{ texts.LIQUIDATE }}
      </button>
    </div>
  `,
  styles: `
    p {
      margin: 0 0 var(--sp-3);
      font-size: var(--fs-control);
      line-height: 1.9;
    }
    app-select-field {
      display: inline-block;
      width: 150px;
      vertical-align: middle;
    }
    .alert-danger {
      color: var(--down);
    }
    .alert-success {
      color: var(--up);
    }
  `,
})
export class PortfolioLiquidateConfirmationComponent extends BaseWidgetComponent {
  protected readonly portfolio = inject<ManagedPortfolioRecord>(MAT_DIALOG_DATA);
  private readonly advisoryRequests = inject(AdvisoryRequests);
  private readonly orderedPortfolios = inject(OrderedPortfolios);
  private readonly exchangeRateDataStore = inject(ExchangeRateDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  protected readonly gain = signedPercentText(this.portfolio.returnPercentage);
  /**
   * Only the value 1 means virtual. Anything else, a missing value included, counts as real and so
   * asks for the password.
   */
  protected readonly isReal = this.portfolio.isVirtual !== 1;
  /** One for each cash account, by a securities account that settles through it. */
  protected readonly cashAccounts = computed(() =>
    this.userEntity
      .live()
      .cashAccountDropDownList()
      .map(({ securityAccountNumber: value, viewValue, currency: note }) => ({
        value,
        viewValue,
        note,
        currency: note,
      })),
  );
  protected readonly chosenAccount = signal<string | undefined>(undefined);
  /**
   * The user's choice comes first, then the first account in the currency of the portfolio, then
   * the first account of all. For a portfolio in USD with accounts in SAR and USD, in that order,
   * the USD one is preselected. Without accounts it is undefined.
   */
  protected readonly selectedCashAccount = computed(() => {
    const accounts = this.cashAccounts();
    const inItsMoney = accounts.find(({ currency }) => currency === this.portfolio.currency);
    return this.chosenAccount() ?? (inItsMoney ?? accounts[0])?.value;
  });
  /** Its shares are sold at the prices of then. Also in the money that the chosen account gets. */
  protected readonly worth = computed(() => {
    // The value is in the currency of the portfolio, from which both conversions below start.
    const { currency, value } = this.portfolio;
    const account = this.cashAccounts().find(account => account.value === this.selectedCashAccount());
    // A virtual portfolio pays out to no account, so its worth is shown in its own currency only.
    const received = this.isReal ? account?.currency : undefined;
    const rates = this.exchangeRateDataStore;
    // The set drops a repeated currency: USD sold into a USD account gives one amount, USD into
    // SAR gives two, its own currency first. A currency without a rate is left out, so the text
    // may be empty.
    return [...new Set([currency, received ?? currency])]
      .filter(to => rates.hasRate(to, currency))
      .map(to => [convertAmount(value, rates.getCurrencyRate(to, currency)), to] as const)
      .map(amount => isolate(`≈ ${this.priceHelperService.moneyText(...amount)}`))
      .join(' · ');
  });
  /** Who gives it to buy gives it to sell all of it too. */
  protected readonly password = new TradingPassword('PortfolioLiquidateConfirmation');
  protected readonly isSending = signal(false);
  protected readonly isError = signal(false);
  protected readonly errorMessage = signal('');

  /** Asking again after silence is safe: what is on its way is not sold twice. */
  async liquidate(): Promise<void> {
    // The lock is set before the password is awaited. A second click, or Enter in the password
    // field, therefore cannot start another sale while the first is being confirmed or sent.
    if (this.isSending()) return;
    this.isSending.set(true);
    // Removes the message of the last attempt, so that it is not taken for the outcome of this
    // one.
    this.errorMessage.set('');
    // A virtual portfolio skips the password. If a real one is not confirmed, nothing is sent and
    // the dialog stays open.
    if (!this.isReal || (await this.password.confirm())) await this.sell();
    // Released only after sell has finished, which covers the whole time of the request.
    this.isSending.set(false);
  }

  private async sell(): Promise<void> {
    const { portfolioId, isVirtual } = this.portfolio;
    // For a virtual portfolio the field is absent from the request altogether.
    const account = this.isReal ? { securityAccountNumber: this.selectedCashAccount() } : {};
    const request = { portfolioId, isVirtual, ...account };
    const result = await this.advisoryRequests.change(RovoRequestTypes.PortfolioLiquidate, request);
    // Stands before the branches because one of them returns early; this way it happens after
    // every answer.
    this.password.settle(undefined);
    if (result.kind === 'done') {
      // The list is replaced, not extended, as its type is read-only. This happens before the
      // dialog closes, so that code running on the closing already finds the portfolio in it.
      this.orderedPortfolios.beingSold = [...this.orderedPortfolios.beingSold, this.portfolio];
      this.showSnackBar(`${isolate(this.portfolio.name)}: ${this.texts.PORTFOLIO_BEING_SOLD}`, 'snack-success');
      this.closeDialog();
      return;
    }
    const { ERROR_SENDING_RESPONSE_RETRY_LATER, LIQUIDATION_UNKNOWN } = this.texts;
    // Reached when the sale was refused or its outcome is unknown. The dialog stays open, and
    // liquidate unlocks it afterwards.
    this.isError.set(true);
    // Silence gets a text of its own, because the sale may be under way. A refusal shows its
    // reason, or the general message if the reason is empty.
    this.errorMessage.set(
      result.kind === 'unknown' ? LIQUIDATION_UNKNOWN : result.reason || ERROR_SENDING_RESPONSE_RETRY_LATER,
    );
  }
}
