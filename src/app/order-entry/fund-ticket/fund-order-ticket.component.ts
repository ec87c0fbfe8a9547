/*
 * Takes an order for a fund or a strategy from its opening to the last step. initOrder settles
 * what the ticket is for, then initiateOrderEntity writes it into orderEntity and lets FundEntry
 * begin from there. The computed facts read FundEntry and the entity, so they follow what is
 * typed. Submitting goes through leadToLastStep, which completes the entry and moves the step on.
 * Initiation runs again when another symbol is followed and when LastStepPlace calls back for a
 * next order, so whatever a new order must not inherit has to be reset there.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, TemplateRef, computed, inject, viewChild } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, isRealSymbol } from '@protocol/price/symbol-key';
import { WidgetTypes } from '@app/config/views/widget-types';
import { OrderTicketMode } from '@app/constants/order-tickets';
import { formatNumber } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { BUILD_ENVIRONMENT } from '@app/core/platform/build-environment';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { longSymbolName, symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { isOrderedByAmount } from '@app/stores/market-data/quotes/instrument-kind';
import { readableText } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { DemoMarkComponent } from '@app/widget-framework/demo-mark/demo-mark.component';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { injectAmountSums } from '@app/widget-framework/order-tickets/amount-sums';
import { LastStepPlace } from '@app/widget-framework/order-tickets/last-step-place';
import { OrderHindranceComponent } from '@app/widget-framework/order-tickets/order-hindrance.component';
import { leadToLastStep } from '@app/widget-framework/order-tickets/lead-to-last-step';
import { orderInAddress } from '@app/widget-framework/order-tickets/order-in-address';
import { OrderTicketBase } from '@app/widget-framework/order-tickets/order-ticket-base';
import { PreparedOrder } from '@app/widget-framework/order-tickets/order-tickets.service';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { followSymbol } from '@app/widget-framework/widget/follow-symbol';
import { symbolInAddress } from '@app/widget-framework/widget/symbol-of';
import { FundOrderConfirmationComponent } from './fund-order-confirmation.component';
import { FundEntry } from './fund-entry';
import { NoTicketComponent } from '../ticket/no-ticket.component';
import { TicketFrameComponent } from '../ticket/ticket-frame.component';

/** The ticket for funds and managed strategies: money goes in, units or money come back. */
@Component({
  selector: 'app-fund-order-ticket',
  imports: [
    DemoMarkComponent,
    FactComponent,
    FIELD,
    FundOrderConfirmationComponent,
    MatCheckbox,
    NgTemplateOutlet,
    NoTicketComponent,
    OrderHindranceComponent,
    SelectFieldComponent,
    TicketFrameComponent,
    TypedNumberDirective,
  ],
  templateUrl: './fund-order-ticket.component.html',
  styleUrl: './fund-order-ticket.component.scss',
  host: { '[class.is-dialog]': 'invokeAsPopup' },
})
export class FundOrderTicketComponent extends OrderTicketBase {
  /**
   * Narrows the type of the inherited field without creating a new one; a plain redeclaration
   * could overwrite the inherited value with undefined.
   */
  declare readonly popupData: { readonly order?: PreparedOrder } | undefined;

  /** What the ticket was opened with: from the data of the dialog, or handed to the page on phones. */
  order: PreparedOrder | undefined;

  /** In the page around a ticket that was opened for no order of its own. */
  private chosen: SymbolPair | undefined;

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly fundDecimals = inject(BUILD_ENVIRONMENT).devConfig.decimals.order.fund;

  /**
   * Gets the draft itself and no copied fields, which is why begin and complete are called without
   * arguments.
   */
  protected readonly entry = new FundEntry(this.draft);
  /**
   * Symbol and feeds are passed as functions, because the product of the entity can change while
   * the ticket stays open.
   */
  protected readonly storeObj = followSymbol({
    symbol: (): SymbolPair => [this.orderEntity.exchangeCode, this.orderEntity.symbolCode],
    // It tells that there is no such fund; strategies have none.
    feeds: () => (this.orderEntity.isFundOrder ? [PriceMessageTypes.SnapshotSymbol] : []),
  });
  /** An address may name no symbol, or one that nobody knows. What he holds he can give back all the same. */
  protected readonly missing = computed((): { readonly symbol: SymbolPair | undefined } | undefined => {
    // There are three outcomes. Without a real symbol the result is an object with no symbol in
    // it, for an unknown fund it carries the pair, and undefined means that nothing is missing. A
    // fund marked unknown still passes if the entry finds a holding of it, and a strategy is not
    // tested for being unknown. Before the stock is there, nothing counts as unknown.
    const { exchangeCode, symbolCode, isFundOrder } = this.orderEntity;
    const symbol: SymbolPair = [exchangeCode, symbolCode];
    if (!isRealSymbol(symbol)) return { symbol: undefined };
    const isUnknown = isFundOrder && !!this.storeObj()?.live().isUnknown && !this.entry.holding();
    return isUnknown ? { symbol } : undefined;
  });
  /**
   * Handed on as a signal, since reading a required view child throws before the view exists.
   */
  private readonly lastStepView = viewChild.required('lastStepView', { read: TemplateRef });
  protected readonly lastStep = new LastStepPlace(this, this.lastStepView, () => {
    // The callback starts the next order but keeps the portfolio of the last one.
    // initiateOrderEntity writes the portfolio of the given order, or an empty one, and begins the
    // entry anew, so the kept number has to be put back after that call. If F2 is what a new
    // ticket picks and the last order used F1, the next one begins with F1.
    const { securityAccountNumber } = this.draft.last ?? {};
    this.initiateOrderEntity();
    if (securityAccountNumber) this.orderEntity.securityAccountNumber = securityAccountNumber;
  });

  protected readonly onSubmitClick = leadToLastStep({
    order: () => this.orderEntity,
    entry: this.entry,
    isAsked: () => this.isAsked(),
    goOn: () => {
      // Completes the order before the step changes, so that whatever reacts to 'confirmation'
      // finds the finished order.
      this.entry.complete();
      this.orderEntity.step = 'confirmation';
    },
  });

  protected readonly portfolios = computed(() => this.userEntity.portfolioOptions(this.entry.portfolios()));
  /** Known before anything is typed. */
  protected readonly terms = computed(() => {
    const { entry, texts } = this;
    // The profile may not have arrived yet. Its price is then undefined and the NAV row is left
    // out, as it is for a price of 0 and for strategies.
    const { lastTradePrice } = entry.profile()?.headerData ?? {};
    const { decimalPlaces } = this.storeObj()?.live() ?? {};
    const price = this.priceHelperService.priceText(lastTradePrice, { currency: entry.currency(), decimalPlaces });
    return [
      ...(this.orderEntity.isFundOrder && lastTradePrice ? [{ name: texts.NAV, value: price }] : []),
      ...(entry.smallest() ? [{ name: texts.MIN_INVEST, value: entry.moneyText(entry.smallest()) }] : []),
    ];
  });
  /** They may have finer parts than a customer can type, and leave with the rest. */
  protected readonly availableUnits = computed(() => readableText(this.entry.available().quantity, this.fundDecimals));
  private readonly sumsOf = injectAmountSums();
  /**
   * Reckons with the same helper as the last step does, here from what is typed so far.
   */
  protected readonly sums = computed(() => this.sumsOf(this.orderEntity, this.entry.amount(), this.entry.currency()));
  protected readonly buyingPowerVal = computed(() => {
    const account = this.entry.account();
    return account ? this.accountSummaryDataStore.getBuyingPowerDispValue(account, this.entry.currency(), true) : '';
  });

  protected get fundOrderTicketTitle(): string {
    return this.enableStoreFacelift ? this.texts.ORDER_TICKET : this.command;
  }

  protected get command(): string {
    if (!this.entry.isBuying) return this.texts.REDEEM;
    return this.entry.isTopUp() ? this.texts.TOP_UP : this.texts.BUY;
  }

  protected get symbolName(): string {
    return symbolName(this.storeObj()?.live());
  }

  protected get symbolLongDesc(): string {
    return longSymbolName(this.storeObj()?.live());
  }

  /** Who opens it for a purchase has asked, but nobody has where a phone loads its page anew or an order is topped up. */
  private isAsked(): boolean {
    // Redemptions need no question about the risk. For a purchase, undefined alone means that
    // nobody has asked, and leadToLastStep gets this answer through isAsked.
    return !this.entry.isBuying || this.orderEntity.storeNarration !== undefined;
  }

  protected write(amount: number, decimals: number): string {
    return formatNumber(amount, decimals);
  }

  /** What can't be ordered here has other tickets, and what is being confirmed keeps its product. */
  protected override onSymbolChange(previous: SymbolPair | undefined, symbol: SymbolPair): void {
    // A change counts only if there was a symbol before, the ticket was opened without an order of
    // its own, and the new symbol is ordered by amount. Going from fund F1 to fund F2 is followed;
    // going on to an equity is not, and F2 stays.
    const isMeant = !!previous && !this.order && isOrderedByAmount(this.exchangeDataStore.getOrAddStock(symbol));
    if (!isMeant || this.orderEntity.isOrderSubmitted) return;
    // Has to be set before the call below, which reads it through chosenOrder.
    this.chosen = symbol;
    this.initiateOrderEntity();
  }

  protected override initOrder(): void {
    // An order that was handed to the field directly wins over the one in the dialog data. If both
    // are missing the field stays undefined, which is what lets the ticket follow symbols later.
    this.order ??= this.popupData?.order;
    this.widgetId ??= WidgetTypes.FundOrderTicket;
    super.initOrder();
    this.initiateOrderEntity();
  }

  private initiateOrderEntity(): void {
    // The order of precedence is the order given at opening, then the symbol chosen since, then
    // the address. The address is read only when the first two are missing.
    const given = this.order ?? this.chosenOrder ?? this.addressedOrder;
    const { side = OrderSides.Buy, currency, investmentId, securityAccountNumber, holdingEntity } = given;
    // Names the fields even where their value is undefined, so that an amount or a partial mark
    // from the order before does not survive. The portfolio and investment of a holding win over
    // those given beside it. Without a mode the order counts as invoked from the store.
    setFields(this.orderEntity, {
      exchangeCode: given.exchangeCode,
      symbolCode: given.symbolCode,
      side,
      currency,
      securityAccountNumber: holdingEntity?.securityAccountNumber ?? securityAccountNumber ?? '',
      investmentId: holdingEntity?.investmentID ?? investmentId,
      isFundOrder: !!given.isFundOrder,
      isInvestmentStrategyOrder: !!given.isInvestmentStrategyOrder,
      orderOperationModes: given.orderOperationModes ?? OrderTicketMode.invokeFromStore,
      warningMode: !!given.warningMode,
      storeNarration: given.storeNarration,
      isPartialRedeem: false,
      investmentAmount: undefined,
    });
    // Comes last, because the entry starts from the fields that have just been set.
    this.entry.begin();
  }

  private get chosenOrder(): PreparedOrder | undefined {
    if (!this.chosen) return undefined;
    const [exchangeCode, symbolCode] = this.chosen;
    const { assetClass } = this.exchangeDataStore.getOrAddStock(this.chosen);
    // The code is made a number for the strict comparison with assetClass. Whatever is not a
    // strategy is taken for a fund, which holds because onSymbolChange lets through only what is
    // ordered by amount.
    const isInvestmentStrategyOrder = assetClass === Number(AssetClassTypes.InvestmentStrategy);
    return { exchangeCode, symbolCode, isFundOrder: !isInvestmentStrategyOrder, isInvestmentStrategyOrder };
  }

  /** A phone that has loaded its page anew knows only its address; who stands inside the ticket for any symbol, only that. */
  private get addressedOrder(): PreparedOrder {
    const { investmentId, isInvestmentStrategyOrder, orderOperationModes } = this.queryParams;
    // The symbol in the address wins over the one the ticket stands in. With neither, both parts
    // are empty and it is left to missing to judge the pair.
    const [exchangeCode = '', symbolCode = ''] = symbolInAddress(this.queryParams) ?? this.exgStock ?? [];
    // Query parameters are text, so the flag is compared with the word and not tested for truth:
    // 'false' would count as true otherwise.
    const isStrategy = isInvestmentStrategyOrder === 'true';
    // Order matters in this object: what orderInAddress returns may replace the four fields above
    // it, but not the two below. The mode is looked up among the known ones, so an unknown text
    // becomes undefined and gets the default in initiateOrderEntity.
    return {
      exchangeCode,
      symbolCode,
      isFundOrder: !isStrategy,
      isInvestmentStrategyOrder: isStrategy,
      ...orderInAddress(this.queryParams),
      investmentId: typeof investmentId === 'string' ? investmentId : undefined,
      orderOperationModes: Object.values(OrderTicketMode).find(mode => mode === orderOperationModes),
    };
  }
}
