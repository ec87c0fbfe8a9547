import { computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { isPurchase } from '@protocol/codes/orders';
import { isolate } from '@app/core/formatting/isolate';
import { setFields } from '@app/core/live/set-fields';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StoreProfileDataStore } from '@app/stores/market-data/profiles/store-profile-data-store';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderField } from '@app/stores/trading/tickets/order-problems';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeHelperService } from '@app/stores/trading/trade-helper/trade-helper.service';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { findFundProblem, fundSubmissionOf, investedOf, isTopUp, redeemableOf } from './fund-order';

/** What an order for a fund or a strategy says: what goes in, or what is given back of which investment. */
export class FundEntry {
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly products = inject(StoreProfileDataStore).products;
  private readonly texts = injectTexts();
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);
  private readonly fundDecimals = inject(BUILD_ENVIRONMENT).devConfig.decimals.order.fund;
  private readonly holdingsChanged = toSignal(this.wealthPortfolioDataStore.$wealthDataStoreUpdateNotify, {
    equal: () => false,
  });

  /** What keeps the order from being sent, in words under its field, until something changes. */
  readonly wrongFields = signal<ReadonlyMap<OrderField, string>>(new Map());
  /** As it was typed, also while all of it is to be given back. */
  private readonly part = signal<number | undefined>(undefined);

  readonly currency = computed(() => {
    const currency = this.draft.order.currency ?? '';
    const known = currency === '' ? this.draft.stock.live().currency : currency;
    return this.priceHelperService.getMajorCurrencyFromSymbolCurrency(known);
  });
  readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));
  /** What the investment store tells of the product. */
  readonly profile = computed(() => {
    const { exchangeCode, symbolCode } = this.draft.order;
    return symbolCode
      ? this.products.get([exchangeCode, symbolCode], ['REAL_TIME', 'RISK_OVERVIEW']).live()
      : undefined;
  });

  readonly portfolios = computed(() => this.tradeHelperService.getTradeEnabledInvestmentPortfolioList());
  /** Until the customer has entered something, the one that holds the product, or else pays in its currency. */
  readonly account = computed(() => {
    const numbers = this.portfolios().map(({ securityAccountNumber }) => securityAccountNumber);
    const chosen = this.draft.order.securityAccountNumber;
    if (numbers.includes(chosen)) return chosen;
    const byCurrency = this.tradeHelperService.getPortfolioFromSymbolCurrency(this.portfolios(), this.currency());
    return numbers.find(number => this.holdingIn(number)?.live().qty) ?? byCurrency?.securityAccountNumber;
  });
  readonly holding = computed(() => {
    const account = this.account();
    return account ? this.holdingIn(account) : undefined;
  });
  /** Which message leaves as the order stands. */
  private readonly orderSubmissionType = computed(() => fundSubmissionOf(this.draft.order, !!this.holding()));
  readonly isTopUp = computed(() => isTopUp({ orderSubmissionType: this.orderSubmissionType() }));
  /** The investment that the order adds to or gives back; a new one has none yet, whatever he holds of the product. */
  readonly investment = computed(() => (this.isBuying && !this.isTopUp() ? undefined : this.holding()));
  /** Of a new investment; more of what he has may be less. */
  readonly smallest = computed(() => (this.isTopUp() ? 0 : (this.profile()?.overview?.minInvest ?? 0)));
  /** What can be given back of it. */
  readonly available = computed(() =>
    redeemableOf(this.holding()?.live(), this.draft.order.isFundOrder, this.decimals()),
  );
  /** What is confirmed stands still. */
  readonly redeemed = computed(() => {
    const { isPartialRedeem, orderQuantity, step } = this.draft.order;
    if (step !== 'form') return orderQuantity;
    return isPartialRedeem ? this.part() : this.available().quantity;
  });
  /** What the order moves, without its charges. */
  readonly amount = computed(() =>
    this.isBuying
      ? toNumber(this.draft.order.investmentAmount)
      : investedOf(this.redeemed(), this.available(), this.decimals()),
  );

  constructor(private readonly draft: OrderDraft) {
    new AskedCharges(
      () => draft.order,
      () => this.charged(),
    );
  }

  get isBuying(): boolean {
    return isPurchase(this.draft.order.side);
  }

  /** For another product, or the next order. */
  begin(): void {
    this.part.set(undefined);
    this.wrongFields.set(new Map());
  }

  choosePortfolio(securityAccountNumber: string): void {
    this.part.set(undefined);
    this.change({ securityAccountNumber, investmentId: undefined, isPartialRedeem: false });
  }

  typeAmount(text: string): void {
    this.change({ investmentAmount: readEntry(text) });
  }

  typeQuantity(text: string): void {
    this.part.set(readEntry(text));
    this.change({});
  }

  /** Without the mark all of it counts. */
  redeemPart(isPartialRedeem: boolean): void {
    this.change({ isPartialRedeem });
  }

  /** What keeps the order from being sent, in words; its fields are marked. */
  validateOrder(): readonly string[] {
    const { investmentAmount, isFundOrder, side } = this.draft.order;
    const smallest = this.smallest();
    const decimals = { money: this.decimals(), units: this.fundDecimals };
    const ordered = { investmentAmount, isFundOrder, side, ...this.ordered() };
    const { quantity: available } = this.available();
    const problem = findFundProblem(ordered, { decimals, smallest, available });
    this.wrongFields.set(new Map());
    if (!problem) return [];
    const text = (this.texts[problem.text] ?? problem.text)
      .replace('|DECIMALS|', String(decimals.money))
      .replace('|AMOUNT|', () => isolate(this.moneyText(smallest)))
      .replace('|QUANTITY|', () => isolate(isFundOrder ? formatQtyValue(available) : this.moneyText(available)));
    this.wrongFields.set(new Map([[problem.field, text]]));
    return [text];
  }

  /** What stands on the screen is written into the order before it is confirmed, with the investment that it belongs to. */
  complete(): void {
    const { order, stock } = this.draft;
    const investmentId = this.investment()?.investmentID;
    setFields(order, {
      ...this.ordered(),
      stockEntity: stock,
      currency: this.currency(),
      investmentId,
      orgClientOrderId: order.isFundOrder && this.isBuying ? investmentId : undefined,
      orderSubmissionType: this.orderSubmissionType(),
    });
    this.draft.noteLast();
  }

  moneyText(amount: number): string {
    return this.priceHelperService.moneyText(amount, this.currency());
  }

  /** The request of a strategy prefers the quantity to the amount: a purchase has none. */
  private ordered() {
    const orderQuantity = this.isBuying ? 0 : this.redeemed();
    return { securityAccountNumber: this.account() ?? '', orderQuantity };
  }

  /**
   * What is entered is meant for the portfolio on the screen: holdings that arrive later choose no other one. The order says
   * at once what the form does: by that it is told from one that has left, and may have arrived.
   */
  private change(values: Partial<OrderTicketEntity>): void {
    this.wrongFields.set(new Map());
    setFields(this.draft.order, values);
    setFields(this.draft.order, this.ordered());
  }

  /** What is put in or taken out, in the money of the product. */
  private charged() {
    const { exchangeCode, symbolCode, side: orderSide } = this.draft.order;
    const [securityAccountNumber, orderValue] = [this.account(), this.amount()];
    if (!securityAccountNumber || !symbolCode || !(orderValue > 0)) return undefined;
    const priced = { orderValue, orderPrice: 0, orderQuantity: 0 };
    return { exchangeCode, symbolCode, orderSide, securityAccountNumber, ...priced };
  }

  private holdingIn(account: string) {
    this.holdingsChanged();
    const { investmentId, exchangeCode, symbolCode } = this.draft.order;
    return this.wealthPortfolioDataStore.getWealthPortfolioHoldingEntity(
      account,
      investmentId,
      exchangeCode,
      symbolCode,
    );
  }
}
