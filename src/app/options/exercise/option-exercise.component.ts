/*
 * Takes the number of contracts of a held option that are to be exercised, and checks it before
 * the confirmation. The popup data or the address names the contract and the portfolio, which lead
 * to the holding; the holding, and for a put the shares held beside it, set the highest number. A
 * new order is filled by begin() and altered by the two change handlers. Only onSubmit() moves it
 * on to the confirmation, once no hindrance and no problem is left.
 */
import { Component, ElementRef, Injector, computed, inject, signal } from '@angular/core';
import { HoldingType } from '@protocol/codes/accounts';
import { OptionType } from '@protocol/codes/options';
import { SymbolPair } from '@protocol/price/symbol-key';
import { OrderSubmissionType } from '@app/constants/order-submission-types';
import { setFields } from '@app/core/live/set-fields';
import { underlyingOf } from '@app/stores/market-data/options/underlying';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { coveredContracts, freeContracts } from '@app/stores/trading/options/exercise';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { ExerciseRequests } from '@app/stores/trading/submission/exercise-requests.service';
import { OrderSubmissions } from '@app/stores/trading/submission/order-submissions.service';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { leaveOnceSent } from '@app/widget-framework/order-tickets/leave-once-sent';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { HeldOption } from '@app/widget-framework/order-tickets/order-tickets.service';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { leadToWrongField } from '@app/widget-framework/shared-controls/first-wrong-field';
import { keepFocus } from '@app/widget-framework/shared-controls/keep-focus';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { ExerciseConfirmationComponent } from './exercise-confirmation.component';
import { ExerciseTermsComponent } from './exercise-terms.component';
import { readHeldOption } from './held-option';

/** Takes the right of contracts that are held: shares and money change hands at the strike, and nobody can undo it. */
@Component({
  selector: 'app-option-exercise',
  imports: [
    DemoMarkComponent,
    ExerciseConfirmationComponent,
    ExerciseTermsComponent,
    FactComponent,
    FIELD,
    SelectFieldComponent,
    TypedNumberDirective,
    WIDGET_FRAME,
  ],
  templateUrl: './option-exercise.component.html',
  styleUrl: './option-exercise.component.scss',
  host: { class: 'window-view' },
})
export class OptionExerciseComponent extends OrderTicketBase {
  /**
   * A narrower type for the inherited property, without a field of its own that would be set up
   * after the base class.
   */
  declare readonly popupData: HeldOption | undefined;

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly exerciseRequests = inject(ExerciseRequests);
  private readonly injector = inject(Injector);
  private readonly orderSubmissions = inject(OrderSubmissions);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * Each value is a text, and an empty one where nothing was given.
   */
  private readonly place = computed(() => readHeldOption(this.popupData ?? this.queryParams));
  private readonly pair = computed((): SymbolPair => {
    const { exchangeCode, symbolCode } = this.place();
    return [exchangeCode, symbolCode];
  });
  /**
   * The signal itself is passed, so pair has to be declared above: a field further down would
   * still be undefined here.
   */
  protected readonly contract = followSymbol({ symbol: this.pair });
  protected readonly underlying = followSymbol({ symbol: () => underlyingOf(this.contract()?.live()) });

  /**
   * Holding type and strategy belong to the key, so that a contract held within a strategy is not
   * taken for the same one held alone.
   */
  private readonly key = computed(() => {
    const [[exchange, symbol], { holdingType, strategyId: uniqueStrategyID }] = [this.pair(), this.place()];
    return this.portfolioDataStore.generateandGetPortfolioKey({ exchange, symbol, holdingType, uniqueStrategyID });
  });
  /**
   * Follows the portfolio of the order: another choice there finds another holding under the same
   * key.
   */
  private readonly holding = computed(() =>
    this.portfolioDataStore.getHoldingEntity(this.orderEntity.securityAccountNumber, this.key()),
  );
  readonly totalContracts = computed(() => this.holding()?.live().qty ?? 0);
  readonly pendingContracts = computed(() => this.holding()?.live().pendingOptionExerciseContracts ?? 0);
  readonly disableSubmit = computed(() => !this.holding());
  /** Where he holds the contract, and the chosen one also when the last contract there has gone. */
  readonly securityAccountList = computed(() => {
    const holders = this.portfolioDataStore.getHoldingListWithSymbolKey(this.key());
    // The chosen portfolio comes first, and the set drops its second mention: with A chosen and B
    // and A as holders, the list is A, B. Numbers that portfolioMap does not know fall out.
    const numbers = [this.orderEntity.securityAccountNumber, ...holders.map(holder => holder.securityAccountNumber)];
    // An address may name any.
    const own = [...new Set(numbers)].flatMap(number => this.userEntity.portfolioMap.get(number) ?? []);
    return this.userEntity.portfolioOptions(own);
  });

  /**
   * Also false while the contract is unknown, so whoever needs to tell that from a call has to
   * check the contract too.
   */
  private readonly isPut = computed(() => this.contract()?.live().optionType === Number(OptionType.Put));
  private readonly freeContracts = computed(() => freeContracts(this.holding()?.live()));
  /** Whoever exercises a put delivers the shares. */
  private readonly coveredContracts = computed(() => {
    const contract = this.contract()?.live();
    // Infinity leaves the minimum in mostContracts() to the free contracts, as a call needs no
    // shares.
    if (!this.isPut() || !contract) return Infinity;
    const { exchangeCode: exchange = '', symbolCode: symbol = '' } = this.underlying() ?? {};
    // Only shares held long in the same portfolio as the option count.
    const position = { exchange, symbol, holdingType: HoldingType.Long };
    const key = this.portfolioDataStore.generateandGetPortfolioKey(position);
    const held = this.portfolioDataStore.getHoldingEntity(this.orderEntity.securityAccountNumber, key);
    return coveredContracts(held?.live(), contract.lotSize);
  });
  /**
   * With 7 free and shares for 4, a put allows 4; a call with 7 free allows 7.
   */
  protected readonly mostContracts = computed(() => Math.min(this.freeContracts(), this.coveredContracts()));
  /** Whoever exercises a call pays for the shares. */
  protected readonly buyingPower = computed(() => {
    const stock = this.contract()?.live();
    if (!stock || this.isPut()) return undefined;
    const currency = this.priceHelperService.getMajorCurrencyFromSymbolCurrency(stock.currency);
    const account = this.orderEntity.securityAccountNumber;
    return { currency, amount: this.accountSummaryDataStore.getBuyingPowerDispValue(account, currency, true) };
  });

  /** Why he can't exercise all that he holds. */
  protected readonly limit = computed(() => {
    // Of 10 contracts with 7 free and 4 covered, most is 4 and the missing shares are named. With
    // 7 free and 7 covered it is the busy ones, as is the case for a call. Where all can be
    // exercised there is nothing to explain.
    const [free, covered, most] = [this.freeContracts(), this.coveredContracts(), this.mostContracts()];
    if (most === this.totalContracts()) return undefined;
    const text = covered < free ? this.texts.EXERCISE_NOT_COVERED : this.texts.EXERCISE_OTHERS_BUSY;
    return text.replace('|COUNT|', String(most));
  });

  /**
   * Set by onSubmit() and taken back with every change of portfolio or quantity, so that nobody is
   * corrected while still typing.
   */
  protected readonly isChecked = signal(false);
  /** Why there is nothing to exercise is said at once. */
  protected readonly problem = computed(() => {
    // A missing holding is not counted as vain: disableSubmit() already keeps the order back then.
    const isVain = !!this.holding() && this.mostContracts() === 0;
    return this.isChecked() || isVain ? this.findProblem() : undefined;
  });
  /** A former one may have arrived or not: whoever goes on now might exercise twice. */
  protected readonly hindrance = computed(() => this.orderSubmissions.hindranceOf(this.orderEntity));

  /** It stays until the window has closed, although the order is empty again. */
  protected readonly isClosing = leaveOnceSent(this, {
    isBeside: () => false,
    // Fills the order just as at the start, with the quantity back at 0.
    begin: () => {
      this.begin();
    },
  });

  constructor() {
    super();
    // Comes after super(), as the order is reached through the base class.
    keepFocus(() => this.orderEntity.isConfirmationMode, '[cdkFocusInitial], input');
  }

  get exerciseQuantity(): number {
    return this.orderEntity.orderQuantity ?? 0;
  }

  /**
   * The quantity goes back to 0, because another portfolio has other limits. The order gets its
   * new portfolio before lookAround() is called, which is given the whole order.
   */
  onPortfolioChange(securityAccountNumber: string): void {
    this.isChecked.set(false);
    setFields(this.orderEntity, { securityAccountNumber, orderQuantity: 0 });
    void this.exerciseRequests.lookAround(this.orderEntity);
  }

  /**
   * The entry is stored unchecked; fractions and the like are caught by findProblem().
   */
  protected onQuantityChange(text: string): void {
    this.isChecked.set(false);
    this.orderEntity.orderQuantity = readEntry(text);
  }

  protected onSubmit(): void {
    if (this.hindrance() || this.disableSubmit()) return;
    // Has to come before problem() is read, which keeps silent about an unchecked order. With 5
    // contracts free and a quantity of 0, the confirmation would open otherwise.
    this.isChecked.set(true);
    if (this.problem()) {
      leadToWrongField(() => this.element, this.injector);
      return;
    }
    // Taken from the holding that was found, which exists at this point because disableSubmit()
    // was false. The step comes last, so that the order is complete when the confirmation shows
    // it.
    this.orderEntity.strategyId = this.holding()?.uniqueStrategyID;
    this.orderEntity.step = 'confirmation';
  }

  /** No other ticket sees this order. */
  protected override initOrder(): void {
    // The new order has to be in place before begin() fills it. As begin() reads fields of this
    // class, the base class may call this only after its own constructor has finished.
    this.draft.order = new OrderTicketEntity();
    this.begin();
  }

  /**
   * The codes are set beside the stock, which may still be undefined: the terms find the contract
   * by the codes alone. The portfolio and the quantity follow through onPortfolioChange().
   */
  private begin(): void {
    const [exchangeCode, symbolCode] = this.pair();
    const stockEntity = this.contract();
    const orderSubmissionType = OrderSubmissionType.OptionExercise;
    setFields(this.orderEntity, { exchangeCode, symbolCode, stockEntity, orderSubmissionType });
    this.onPortfolioChange(this.place().securityAccountNumber);
  }

  private findProblem(): string | undefined {
    const { EXERCISE_NONE_FREE, EXERCISE_NO_SHARES, EXERCISE_TOO_MANY, INVALID_QUANTITY, QTY_ZERO_MSG } = this.texts;
    const { exerciseQuantity, mostContracts } = this;
    // Comes first, since no quantity could pass when there is nothing to exercise. If contracts
    // are free all the same, it is the shares for a put that are missing.
    if (mostContracts() === 0) return this.freeContracts() === 0 ? EXERCISE_NONE_FREE : EXERCISE_NO_SHARES;
    // Catches 1.5 as well as NaN, so that only whole numbers reach the next check, where 0 and -2
    // are turned away.
    if (!Number.isInteger(exerciseQuantity)) return INVALID_QUANTITY;
    if (!(exerciseQuantity > 0)) return QTY_ZERO_MSG;
    if (exerciseQuantity <= mostContracts()) return undefined;
    // If 4 of 10 can be exercised, 5 is answered with the reason from limit(). If all 4 that are
    // held can be, there is no such reason, and the general text names the 4.
    return this.limit() ?? EXERCISE_TOO_MANY.replace('|COUNT|', String(mostContracts()));
  }
}
