import { computed, inject, signal } from '@angular/core';
import { OptionStrategyType, OptionType, strategyTerms } from '@protocol/codes/options';
import { ConditionalOrderFields, OrderConditionType } from '@protocol/codes/order-conditions';
import { OrderCategory, isSale } from '@protocol/codes/orders';
import { OptionOrderSubmissionType } from '@app/constants/order-submission-types';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { FoundContract } from '@app/stores/market-data/options/find-contract';
import { toNumber } from '@app/stores/trading/money/amounts';
import { OptionTicketOrder } from '@app/stores/trading/options/option-ticket-data';
import { OptionOrderEntity, OptionOrderLegEntity } from '@app/stores/trading/orders/option-order-entity';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { OrderField, OrderProblem } from '@app/stores/trading/tickets/order-problems';
import { faultOf } from '@app/stores/trading/tickets/typed-number';
import { SubmittedStep, hasArrivedLate } from '@app/widget-framework/order-tickets/last-step';
import { AwaitedPrice } from './awaited-price';
import { OptionDraft } from './option-draft';
import { OptionPosition } from './option-position';
import { OptionTerms } from './option-terms';

/** What a ticket for options is filled in with. Its form, its legs and its confirmation work on the same one. */
export class OptionEntry {
  readonly draft = new OptionDraft();
  readonly position = new OptionPosition(this.draft);
  readonly terms = new OptionTerms(this.draft, this.position);
  readonly awaited = new AwaitedPrice(this.draft);
  /** A window has taken the order over as it was typed. An order can be changed and sent from one place alone. */
  readonly isElsewhere = signal(false);
  readonly isLocked = computed(() => this.draft.order.isOrderSubmitted || this.isElsewhere());
  /** What keeps the order from being sent, in words under its field, until something changes. */
  readonly wrongFields = signal<ReadonlyMap<OrderField, string>>(new Map());
  /** The cursor stands in the price: it must not change under his hands. */
  readonly isPriceHeld = signal(false);
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly texts = injectTexts();
  /** Why the order closes more than can be closed: told at once, since the brokerage refuses it only after the password. */
  private readonly excess = computed(() => {
    const { position } = this;
    const free = position.free();
    // Of an amended order nobody may know yet what it closes.
    if (this.isLocked() || !position.isClosing() || !position.held()) return '';
    if (toNumber(this.terms.quantity()) <= free) return '';
    const quantity = formatQtyValue(free);
    const { BUY_BACK_AT_MOST, SELL_AT_MOST } = this.texts;
    return (isSale(position.side()) ? SELL_AT_MOST : BUY_BACK_AT_MOST).replace('|QUANTITY|', quantity);
  });
  /** What is wrong with the number of contracts. */
  readonly quantityFault = computed(() => this.wrongFields().get('quantity') ?? (this.excess() || undefined));

  begin(contract: FoundContract, given: OptionTicketOrder): void {
    this.draft.begin(contract, given);
    this.terms.begin();
    this.awaited.begin();
    this.wrongFields.set(new Map());
  }

  beginAgain(): void {
    this.draft.beginAgain();
    this.terms.begin();
    this.awaited.begin();
  }

  /** What is chosen is meant for portfolio and side on the screen: holdings that arrive later choose no other ones. */
  change(change: () => void): void {
    const { draft, position } = this;
    draft.order.side ??= position.side();
    draft.order.securityAccountNumber = position.account();
    this.wrongFields.set(new Map());
    change();
  }

  /** The same for other contracts: a price that was typed, or is waited for, is that of the former ones. */
  changeContracts(change: () => void): void {
    this.draft.beginOther();
    this.change(change);
    this.terms.forgetPrices();
    this.awaited.begin();
  }

  /** A price that the customer has not typed is that of now, until he wants to send the order. */
  followMarket(): void {
    if (!this.isLocked() && !this.isPriceHeld()) this.terms.followMarket();
  }

  /** Begins with all that stands in another ticket. */
  takeOver(other: OptionEntry): void {
    this.draft.takeOver(other.draft);
    this.terms.takeOver(other.terms);
    this.awaited.takeOver(other.awaited);
  }

  /** Begins with what was typed in a ticket that has gone. */
  goOnWith(former: OptionEntry): void {
    this.takeOver(former);
    this.draft.goOnFrom(former.draft);
    this.draft.order.step = 'form';
  }

  /** What a window has sent may have arrived: it stands here as if it had left from here. */
  async takeUnanswered(other: OptionEntry, step: SubmittedStep): Promise<void> {
    this.takeOver(other);
    this.draft.goOnFrom(other.draft);
    if (await hasArrivedLate(step, () => this.draft.order)) this.beginAgain();
  }

  /** What keeps the order from being sent. All else the brokerage refuses with its reason. */
  validateOrder(): readonly string[] {
    const belowFilled = this.amendedOrders.belowFilled(this.draft.order, toNumber(this.terms.quantity()));
    const problems = findProblems(this, this.excess() || belowFilled).map(
      ({ field, text }) => [field, this.texts[text] ?? text] as const,
    );
    this.wrongFields.set(new Map(problems));
    return problems.map(([, text]) => text);
  }

  /** Writes what stands on the screen into the order: this is confirmed, and leaves. */
  settle(): void {
    const { draft, position, terms } = this;
    const [first] = draft.contracts();
    const { isAmendOrder } = draft.order;
    const isWaiting = terms.waits();
    setFields(draft.order, {
      ...(first && { exchangeCode: first.exchangeCode, symbolCode: first.symbolCode, stockEntity: first }),
      optionEntity: draft.row(),
      legsList: this.legs(),
      side: position.side(),
      positions: position.held(),
      ask: draft.ask(),
      bid: draft.bid(),
      orderVal: terms.value(),
      securityAccountNumber: position.account(),
      orderQuantity: toNumber(terms.quantity()),
      ...(terms.hasPrice() && { orderPrice: terms.price() }), // at the market none leaves, and he may come back to his own
      orderType: terms.orderType(),
      tifType: terms.tifType(),
      ...(terms.hasExpiry() && { goodTillDateExpDate: terms.expiryDate() }),
      commission: undefined,
      vat: undefined,
      stampDuty: undefined,
      validationMode: position.validationModeFor(terms.shares()),
      orderSubmissionType: submissionOf(isAmendOrder, isWaiting),
      condOrderOpperator: this.awaited.operator(),
      ...(!isAmendOrder && (isWaiting ? { orderCategory: OrderCategory.CONDITIONAL } : withoutCondition)),
    } satisfies Partial<OptionOrderEntity>);
    this.isPriceHeld.set(false); // its field may be gone
    draft.noteOrdered({ closesAll: position.isClosing() && toNumber(terms.quantity()) >= position.free() });
  }

  /** A covered call names its shares too, which aren't ordered. */
  private legs(): readonly OptionOrderLegEntity[] {
    const { selectedStrategy: strategy = OptionStrategyType.LongCall } = this.draft.order;
    const [orderSide, underlying] = [this.position.side(), this.draft.underlying()];
    const legs = this.draft.contracts().map((stockEntity, index) => {
      const optionType = strategyTerms[strategy].contracts[index] ?? OptionType.Call;
      return { stockEntity, orderSide, optionType };
    });
    const isCovered = strategy === OptionStrategyType.CoveredCall;
    return isCovered && underlying ? [...legs, { stockEntity: underlying, orderSide, isUnderlineStock: true }] : legs;
  }
}

/** What the form doesn't offer any more leaves with no order. */
const withoutCondition = {
  conditionType: OrderConditionType.NONE,
  condOrderField: ConditionalOrderFields.None,
  condOrderValue: null,
  condOrderExpDate: null,
  orderCategory: OrderCategory.NORMAL,
};

function submissionOf(isAmendment: boolean, isWaiting: boolean): OptionOrderSubmissionType {
  if (isAmendment) return OptionOrderSubmissionType.amendOrder;
  return isWaiting ? OptionOrderSubmissionType.conditionalOptionOrder : OptionOrderSubmissionType.orderSubmit;
}

/** In the order of the fields. */
function findProblems({ draft, position, terms }: OptionEntry, sizeFault: string): readonly OrderProblem[] {
  const quantity = terms.quantity();
  const isWhole = quantity === undefined || quantity === null || Number.isInteger(quantity);
  const problems: readonly (OrderProblem | false)[] = [
    !position.account() && { field: 'portfolio', text: 'NO_ACCOUNT_FOR_PRODUCT' },
    !draft.contracts().length && { field: 'symbol', text: 'CONTRACT_NOT_FOUND' },
    !position.side() && { field: 'symbol', text: 'NOTHING_TO_SELL' },
    !isWhole && { field: 'quantity', text: 'INVALID_QUANTITY' },
    isWhole && !(toNumber(quantity) > 0) && { field: 'quantity', text: 'QTY_ZERO_MSG' },
    isWhole && toNumber(quantity) > 0 && !!sizeFault && { field: 'quantity', text: sizeFault },
    terms.hasPrice() &&
      !(toNumber(terms.price()) > 0) && { field: 'price', text: faultOf(terms.price(), 'PRICE_ZERO_MSG') },
    terms.hasStopPrice() &&
      !(toNumber(draft.order.stopPrice) > 0) && {
        field: 'stopPrice',
        text: faultOf(draft.order.stopPrice, 'STOP_PRICE_ZERO_MSG'),
      },
    terms.waits() &&
      !(toNumber(draft.order.condOrderValue) > 0) && {
        field: 'condition',
        text: faultOf(draft.order.condOrderValue, 'CONDITION_INCOMPLETE'),
      },
  ];
  return problems.filter(problem => problem !== false);
}
