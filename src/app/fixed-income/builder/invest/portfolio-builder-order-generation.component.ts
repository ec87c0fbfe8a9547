/*
 * Shows what a draft consists of for a given amount and turns it into a real or virtual portfolio.
 * The typed amount and the kind of money give a wanted amount; once that has rested for a while it
 * becomes the asked amount, for which details are fetched, and grid and rings are computed from
 * the last answer. Real money goes on to a confirmation dialog, and the page moves on when the
 * order for this draft is reported as accepted. Virtual money needs only a yes and is saved from
 * here. The typed amount is kept in the shared store and the draft is read from it once.
 */
import { Component, DestroyRef, computed, effect, inject, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatCheckbox } from '@angular/material/checkbox';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { TimeIntervals } from '@app/config/time-intervals';
import { DialogBoxResult } from '@app/core/dialogs/dialog-message';
import { isolate } from '@app/core/formatting/isolate';
import { formatPriceValue } from '@app/core/formatting/number-text';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { advisoryAnswer } from '../advisory-answer';
import { AdvisoryNames, followNames } from '../advisory-names';
import { AdvisoryRequests } from '../advisory-requests.service';
import { BuilderSteps } from '../builder-steps.service';
import { InvestmentDataService } from '../investment-data.service';
import { PortfolioBuilderTermsGuard } from '../landing/portfolio-builder-terms.guard';
import { PortfolioRingsComponent } from '../portfolio-rings.component';
import { CASH_EQUIVALENT, LIQUID_CASH, breakdownShares, sharesOf } from './breakdown-shares';
import { holdingColumns, holdingRows } from './holding-rows';
import { InvestmentAccounts } from './investment-accounts';
import { InvestmentConfirmationComponent, PortfolioInvestment } from './investment-confirmation.component';
import { investmentState } from './investment-state';
import { OrderedPortfolios } from './ordered-portfolios.service';

/**
 * Used in two ways: as the text for an amount that is not there, and to recognise an asset class
 * that the master data cannot name. Changing it for the first breaks the second.
 */
const NO_DESCRIPTION = '--';

/** What a draft consists of, and the step that turns it into a portfolio of real or of virtual money. */
@Component({
  selector: 'app-portfolio-builder-order-generation',
  imports: [
    ChoiceFieldComponent,
    DataStateComponent,
    FactComponent,
    FIELD,
    GridComponent,
    MatCheckbox,
    PortfolioRingsComponent,
    SelectFieldComponent,
    TypedNumberDirective,
  ],
  templateUrl: './portfolio-builder-order-generation.component.html',
  styleUrl: './portfolio-builder-order-generation.component.scss',
  host: { '[class.is-phone]': 'isSmall()', '[class.is-low]': 'deviceInformationService.isLowScreen' },
})
export class PortfolioBuilderOrderGenerationComponent extends BaseWidgetComponent {
  private readonly advisoryNames = inject(AdvisoryNames);
  private readonly advisoryRequests = inject(AdvisoryRequests);
  private readonly builderSteps = inject(BuilderSteps);
  private readonly destroyRef = inject(DestroyRef);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly investmentDataStore = inject(InvestmentDataService);
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly accounts = new InvestmentAccounts();
  protected readonly terms = inject(PortfolioBuilderTermsGuard);

  /** It stays on the page while that closes. */
  private readonly draft = this.investmentDataStore.hpCreateResponseData;
  /**
   * Without a draft, number and minimum are both 0; unless an amount was kept in the store, the
   * wanted amount is then 0 too and no details are asked for.
   */
  private readonly draftHPId = this.draft?.draftPortfolioId ?? 0;
  protected readonly name = this.investmentDataStore.origin?.name ?? '';
  protected readonly minPortfolioSize = this.draft?.minPortfolioSize ?? 0;
  protected readonly currency = this.draft?.currency ?? 'USD';
  protected readonly decimals = this.priceHelperService.getDecimalPlacesFromCurrency(this.currency);

  protected readonly isVirtual = signal(false);
  protected readonly investmentTypes = computed(() => [
    { value: false, viewValue: this.texts.REAL_PORTFOLIO },
    { value: true, viewValue: this.texts.VIRTUAL_PORTFOLIO },
  ]);
  private readonly chosenAccount = signal<string | undefined>(undefined);
  /**
   * Until the user chooses, this is the first account on the list, and it follows the list when
   * that is refreshed. With an empty list it is undefined, which the state reports as a missing
   * account.
   */
  protected readonly selectedCashAccount = computed(() => this.chosenAccount() ?? this.accounts.options()[0]?.value);
  /**
   * An amount typed earlier comes back from the store; otherwise the field starts at the minimum.
   */
  protected readonly typedAmount = signal<number | undefined>(
    this.investmentDataStore.investmentAmount ?? this.minPortfolioSize,
  );
  /**
   * An empty entry counts as 0, which keeps the order blocked as long as the minimum is above 0.
   */
  protected readonly investmentAmount = computed(() => this.typedAmount() ?? 0);
  protected readonly isAgreeToTerms = signal(false);
  protected readonly isSending = signal(false);

  /** A virtual portfolio always gets the smallest amount. */
  private readonly wantedAmount = computed(() => (this.isVirtual() ? this.minPortfolioSize : this.investmentAmount()));
  /** The amount that details are asked for, once typing has paused. */
  private readonly askedAmount = signal(this.wantedAmount());
  /**
   * An amount of 0 or less, or NaN, gives no request.
   */
  protected readonly details = advisoryAnswer(RovoRequestTypes.PortfolioDetails, () => {
    const amount = this.askedAmount();
    return amount > 0 ? { draftId: this.draftHPId, amount } : undefined;
  });
  /** The last ones stay until there are others. */
  protected readonly shown = linkedSignal<Shown | undefined, Shown | undefined>({
    // The answer is kept together with the amount it was asked for, so that isUpToDate can compare
    // that amount with the wanted one.
    source: () => {
      const data = this.details.data();
      return data && { data, amount: this.askedAmount() };
    },
    // Without a current answer the previous value is carried over, so grid and rings do not go
    // blank between two amounts. Before the first answer it is undefined, and the readers below
    // fall back on empty lists.
    computation: (current, previous) => current ?? previous?.value,
  });
  /**
   * If details for 1000 are on show and 2000 is typed, the wanted amount is 2000 at once while the
   * shown one is still 1000. This stays false until the pause is over and the answer for 2000 is
   * in, so nobody orders on the strength of old details.
   */
  protected readonly isUpToDate = computed(() => !!this.details.data() && this.shown()?.amount === this.wantedAmount());

  /**
   * Undefined means not known, either for want of an account or because its summary has not come
   * yet. It must not become 0, which would be reported as too little money.
   */
  protected readonly buyingPower = computed(() => {
    const account = this.selectedCashAccount();
    return account === undefined ? undefined : this.accounts.buyingPower(account, this.currency);
  });
  protected readonly state = computed(() =>
    investmentState({
      isVirtual: this.isVirtual(),
      account: this.selectedCashAccount(),
      buyingPower: this.buyingPower(),
      minimum: this.minPortfolioSize,
      amount: this.investmentAmount(),
      areTermsAccepted: this.isAgreeToTerms(),
    }),
  );
  /**
   * Any one of the three blocks the button. Virtual money is ready without account, funds or
   * terms, yet it still waits for the details at the minimum amount.
   */
  protected readonly generateOrdersDisabled = computed(
    () => this.state() !== 'ready' || !this.isUpToDate() || this.isSending(),
  );

  /** A window at twice its size has no more room than a phone. */
  protected readonly isSmall = computed(() => this.isMobileDevice || this.deviceInformationService.isLowScreen);
  protected readonly columns = computed(() => holdingColumns(`${this.texts.VALUE} (${this.currency})`, this.isSmall()));
  protected readonly rowId = ({ key }: { readonly key: string }) => key;
  protected readonly rowData = computed(() =>
    holdingRows(this.shown()?.data.tickerBreakdowns ?? [], { cash: this.texts.CASH, of: key => this.describe(key) }),
  );
  /**
   * Made from the rows of the grid, so that ring and grid agree on labels and weights.
   */
  protected readonly tickerShares = computed(() =>
    sharesOf(this.rowData().map(({ key: code, symbol: label, weight }) => ({ code, label, weight }))),
  );
  protected readonly industryShares = computed(() =>
    breakdownShares(this.shown()?.data.industryBreakdown ?? {}, {
      nameOf: code => this.advisoryNames.sector(code),
      others: this.texts.OTHERS,
    }),
  );
  protected readonly assetClassShares = computed(() =>
    breakdownShares(this.shown()?.data.assetClassBreakdown ?? {}, {
      nameOf: code => this.assetClassName(code),
      others: this.texts.OTHERS,
    }),
  );

  constructor() {
    super();
    followNames(() => (this.shown()?.data.tickerBreakdowns ?? []).map(({ key }) => key));
    // Puts off the request until the amount has stopped changing. Typing 1, 10 and 100 in quick
    // succession starts three timers, of which the first two are cleared, and only 100 is asked
    // for.
    effect(onCleanup => {
      // Has to be read here and not inside the timer: a signal read in a later callback is not
      // tracked, and the effect would not run again.
      const amount = this.wantedAmount();
      const timer = setTimeout(() => {
        this.askedAmount.set(amount);
      }, TimeIntervals.FiveHundredMSeconds);
      // Runs before the next run of the effect and when the component is destroyed, so no timer
      // outlives the page.
      onCleanup(() => {
        clearTimeout(timer);
      });
    });
    // The subject belongs to a service that lives as long as the application, so the subscription
    // must end with the page. Called without an argument, takeUntilDestroyed works only in an
    // injection context such as this constructor.
    inject(OrderedPortfolios)
      .accepted.pipe(takeUntilDestroyed())
      .subscribe(draftId => {
        // Orders for other drafts are announced here too. Numbers travel as text there, hence the
        // conversion.
        if (draftId === String(this.draftHPId)) this.builderSteps.showPortfolios();
      });
  }

  protected onAmountChange(text: string): void {
    const amount = readEntry(text);
    this.typedAmount.set(amount);
    // Lets a page that is built later start with the same amount.
    this.investmentDataStore.investmentAmount = amount;
  }

  protected chooseAccount(account: string): void {
    this.chosenAccount.set(account);
  }

  protected async onGenerateOrders(): Promise<void> {
    // Checked again here, so that the conditions hold however the method is called.
    if (this.generateOrdersDisabled()) return;
    if (!this.isVirtual()) {
      // With real money the check above means that there is an account and that the amount lies
      // between the minimum and the buying power; the empty text only satisfies the type. The
      // values are copied, so later changes on the page do not reach the dialog.
      const investment: PortfolioInvestment = {
        draftId: this.draftHPId,
        name: this.name,
        account: this.selectedCashAccount() ?? '',
        amount: this.investmentAmount(),
        currency: this.currency,
      };
      const data = { ...investment, mainTitle: 'CONFIRM_ORDER' };
      // Nothing waits for the dialog. If the order is accepted, the subscription in the
      // constructor leads on to the portfolios.
      this.dialog.open(InvestmentConfirmationComponent, data, 'steps', { isForm: true });
      return;
    }
    const { CONFIRM: title, GENERATE_ORDER__CONFIRM_CONTENT: content, YES, NO } = this.texts;
    const isConfirmed = await this.dialog.ask({ title, content, btnLabel1: YES, btnLabel2: NO });
    if (isConfirmed && (await this.saveAsVirtual())) this.builderSteps.showPortfolios();
  }

  protected async onClickCashAccountCreate(): Promise<void> {
    // Comes back after the account list has been asked for again, which is why the cash account
    // can be looked up straight afterwards.
    const account = await this.accounts.create();
    if (!account) return;
    const { BUILDER_ACCOUNT_CREATED, BUILDER_ACCOUNT_READY, BUILDER_TRANSFER_HINT } = this.texts;
    // Transfers name the cash account behind it.
    const cashAccount = this.accounts.cashAccountOf(account);
    // The replacements are functions because a plain replacement text has its dollar sequences
    // interpreted: an amount such as $100 could lose characters or pull in part of the match.
    const hint = BUILDER_TRANSFER_HINT.replace('|AMOUNT|', () =>
      isolate(this.moneyText(this.minPortfolioSize)),
    ).replace('|ACCOUNT|', () => isolate(cashAccount ?? ''));
    const created = BUILDER_ACCOUNT_CREATED.replace('|ACCOUNT|', () => isolate(account));
    // As long as no cash account is known for the new number, the hint is left out, for it would
    // name an empty account.
    await this.navigateToFundTransfer(cashAccount ? `${created}\n\n${hint}` : created, BUILDER_ACCOUNT_READY);
  }

  /** The draft is still there when he comes back, unless he makes it a virtual portfolio. */
  protected async navigateToFundTransfer(
    content = this.texts.SAVE_AS_VIRTUAL_QUESTION,
    title = this.texts.WARNING,
  ): Promise<void> {
    const { CLOSE, TRANSFER_AND_SAVE_VIRTUAL, TRANSFER_WITHOUT_SAVING } = this.texts;
    const answer = await this.dialog.open('dialogBox', {
      title,
      content,
      btnLabel1: TRANSFER_WITHOUT_SAVING,
      btnLabel2: CLOSE,
      btnLabel3: TRANSFER_AND_SAVE_VIRTUAL,
    }).result;
    // The first button leaves at once. The third leaves only if saving worked and the page still
    // exists; any other answer stays here.
    const isLeaving =
      answer === DialogBoxResult.First || (answer === DialogBoxResult.Third && (await this.saveAsVirtual()));
    if (isLeaving) this.accounts.goToTransfer(this.selectedCashAccount());
  }

  /** True when it leads on. Asking again after silence gives the same portfolio. */
  private async saveAsVirtual(): Promise<boolean> {
    // Both the order button and the transfer dialog lead here, so a second call during a save is
    // turned away.
    if (this.isSending()) return false;
    this.isSending.set(true);
    this.showSnackBar([], 'snack-info'); // what became of the last attempt
    const request = { draftId: this.draftHPId, amount: this.minPortfolioSize };
    const result = await this.advisoryRequests.change(RovoRequestTypes.FinalizeVirtualHPCreation, request);
    this.isSending.set(false);
    if (result.kind === 'done') {
      // Another draft may have been put into the store during the wait. Only the very object this
      // page started with is cleared.
      if (this.investmentDataStore.hpCreateResponseData === this.draft) this.investmentDataStore.clearStore();
      return !this.destroyRef.destroyed; // he may have gone elsewhere meanwhile
    }
    const { ERROR_SENDING_RESPONSE_RETRY_LATER, VIRTUAL_UNKNOWN } = this.texts;
    // An unknown outcome gets its own text, since the portfolio may exist by now. An empty reason
    // falls through to the general message.
    const reason = result.kind === 'unknown' ? VIRTUAL_UNKNOWN : result.reason;
    this.showSnackBar(reason || ERROR_SENDING_RESPONSE_RETRY_LATER, 'snack-fail');
    return false;
  }

  private describe(key: string) {
    // A key that cannot be read leaves the company undefined; the name is still looked up by the
    // key itself.
    const pair = readSymbolKey(key);
    const stock = pair && this.exchangeDataStore.getOrAddStock(pair).live();
    return { name: this.advisoryNames.symbol(key), company: stock?.symbolCompanyId };
  }

  /**
   * The two kinds of cash take their names from the texts before the code is treated as a number.
   * A class without a description is shown by its code.
   */
  private assetClassName(code: string): string {
    if (code === LIQUID_CASH) return this.texts.LIQUID_CASH;
    if (code === CASH_EQUIVALENT) return this.texts.CASH_EQUIVALENT;
    const name = this.masterDataStore.getAssetClassDesc(Number(code));
    return name === NO_DESCRIPTION ? code : name;
  }

  protected moneyText(amount: number | undefined): string {
    return amount === undefined ? NO_DESCRIPTION : this.priceHelperService.moneyText(amount, this.currency);
  }

  protected readonly minimumText = `${this.currency} ${formatPriceValue(this.minPortfolioSize, 2)}`;
}

interface Shown {
  /**
   * Derived from the answer of details, so a change in that answer's type reaches the readers of
   * shown.
   */
  readonly data: NonNullable<ReturnType<PortfolioBuilderOrderGenerationComponent['details']['data']>>;
  readonly amount: number;
}
