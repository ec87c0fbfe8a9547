import { computed, inject, signal } from '@angular/core';
import { OrderCategory, TifTypes, isPurchase, isSale } from '@protocol/codes/orders';
import { injectTradeLine } from '@app/core/connections/inject-trade-line';
import { formatQtyValue } from '@app/core/formatting/number-text';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { PRICE_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { StoreFixedIncomeProfileDataStore } from '@app/stores/market-data/profiles/store-fixed-income-profile-data-store';
import { amountFault, toNumber } from '@app/stores/trading/money/amounts';
import { BondDeal, bondAmounts } from '@app/stores/trading/money/bond-amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { OrderDraft } from '@app/stores/trading/tickets/order-draft';
import { OrderField } from '@app/stores/trading/tickets/order-problems';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { AskedCharges } from '@app/widget-framework/order-tickets/asked-charges';
import { bandProblem, possibleNotional } from './bond-order';
import { BondPlace } from './bond-place';
import { BondPrice } from './bond-price';

/** What an order for a bond says: what is typed, and what is proposed for as long as nothing is. */
export class BondEntry {
  private readonly amendedOrders = inject(AmendedOrders);
  private readonly hasLine = injectTradeLine();
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly profiles = inject(StoreFixedIncomeProfileDataStore);
  private readonly texts = injectTexts();

  /** What keeps the order from being sent, in words under its field, until something changes. */
  readonly wrongFields = signal<ReadonlyMap<OrderField, string>>(new Map());
  private readonly isTyped = signal(false);
  private readonly profile = computed(() =>
    this.profiles.getOrAddItem([this.draft.order.exchangeCode, this.draft.order.symbolCode]),
  );
  readonly place: BondPlace;
  readonly price: BondPrice;
  /** The face amount of an order that is amended. */
  private readonly amended = signal(0);

  /** A purchase begins with the smallest piece, a sale with the whole position; what is confirmed stands still. */
  readonly notional = computed((): number | undefined => {
    const { investmentAmount, isAmendOrder, side, step } = this.draft.order;
    if (this.isTyped() || isAmendOrder || step !== 'form') return investmentAmount;
    return isPurchase(side) ? this.bond?.minInvest : this.place.sellable() || undefined;
  });
  readonly currency = computed(() => this.draft.currency);
  private readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));
  readonly deal = computed((): BondDeal => {
    const { commission, side, stampDuty, vat } = this.draft.order;
    return {
      side,
      notional: toNumber(this.notional()),
      price: this.price.value(),
      accruedInterest: this.bond?.accruedInterest ?? 0,
      charges: commission === undefined ? undefined : [commission, vat, stampDuty].map(toNumber),
    };
  });

  /** Why nothing can be ordered, whatever is typed; the button waits for it. */
  readonly obstacle = computed(() => {
    const { texts } = this;
    if (this.draft.stock.live().isSuspended) return texts.NOT_TRADABLE_STOCK;
    if (!this.place.hasAccount()) return texts.NO_ACCOUNT_FOR_PRODUCT;
    if (!this.place.portfolios().length) return texts.NO_BOND_ACCOUNT_FOR_AMOUNT;
    const needsPosition = this.place.isUnified() && isSale(this.draft.order.side);
    if (needsPosition && !this.place.position())
      return this.place.positions().length ? texts.BOND_POSITION_GONE : texts.NO_BOND_POSITION;
    if (needsPosition && !this.place.sellable()) return texts.BOND_BEING_SOLD;
    return this.hasLine() ? undefined : texts.ORDER_WAITS_FOR_LINE;
  });

  constructor(private readonly draft: OrderDraft) {
    this.place = new BondPlace(draft, () => toNumber(this.notional()), this.amended);
    this.price = new BondPrice(draft);
    new AskedCharges(
      () => draft.order,
      () => this.charged(),
    );
  }

  /** Undefined until its data has arrived; what it holds is read anew each time. */
  get bond(): BondProfileEntity | undefined {
    const profile = this.profile().live();
    return profile.tcl1 ? profile : undefined;
  }

  /** For the next order. */
  begin(): void {
    this.isTyped.set(false);
    this.amended.set(toNumber(this.draft.order.investmentAmount));
    this.price.begin();
  }

  /** What was proposed for one side counts as typed for the other one. */
  keepShown(): void {
    this.draft.order.investmentAmount = this.notional();
    if (this.price.hasLimit()) this.draft.order.orderPrice = this.price.limit();
    this.keepConfirmed();
  }

  /** It may have arrived: it stands there as it was sent, whatever market and holdings would propose now. */
  keepConfirmed(): void {
    this.isTyped.set(true);
    this.price.keepConfirmed();
  }

  /** Whatever is changed, the former remark no longer holds. A sale is meant for the position on the screen. */
  change(edit: () => void): void {
    this.wrongFields.set(new Map());
    edit();
    const { order } = this.draft;
    const [position, securityAccountNumber] = [this.place.position(), this.place.account()];
    if (isSale(order.side) && position) setFields(order, { securityAccountNumber, positionId: position.positionId });
  }

  typeNotional(text: string): void {
    this.isTyped.set(true);
    this.draft.order.investmentAmount = readEntry(text);
  }

  /** What keeps the order from being sent, in words; its fields are marked. */
  validateOrder(): readonly string[] {
    const problems = this.findProblems().filter((problem): problem is [OrderField, string] => !!problem[1]);
    this.wrongFields.set(new Map(problems));
    return problems.map(([, text]) => text);
  }

  /** What stands on the screen is written into the order before it is confirmed. */
  complete(): void {
    const { order } = this.draft;
    setFields(order, {
      securityAccountNumber: this.place.account(),
      investmentAmount: toNumber(this.notional()),
      ...(this.price.hasLimit() && { orderPrice: this.price.limit() }), // else none leaves, and he may come back to his own
      principal: bondAmounts(this.deal(), this.decimals()).principal,
      quantityMethod: this.bond?.faceValue,
      positionId: isSale(order.side) && this.place.isUnified() ? this.place.position()?.positionId : order.positionId,
    } satisfies Partial<OrderTicketEntity>);
    this.draft.noteLast();
  }

  private findProblems(): readonly (readonly [OrderField, string | false | undefined])[] {
    const { texts } = this;
    const { goodTillDateExpDate, tifType } = this.draft.order;
    const priceFault = this.price.fault();
    const lacksExpiry = tifType === TifTypes.GOOD_TILL_DATE && !goodTillDateExpDate;
    return [
      ['price', priceFault && texts[priceFault].replace('|DECIMALS|', String(PRICE_DECIMALS))],
      ['portfolio', !this.place.account() && texts.SELECT_PORTFOLIO],
      ['expiryDate', lacksExpiry && texts.EXPIRY_DATE_EMPTY],
      ['amount', this.notionalProblem(toNumber(this.notional()))],
    ];
  }

  private notionalProblem(notional: number): string | undefined {
    const { texts, bond } = this;
    const { isAmendOrder, side } = this.draft.order;
    if (!(notional > 0)) return texts.NOTIONAL_EMPTY;
    const fault = amountFault(notional, this.decimals());
    if (fault) return texts[fault].replace('|DECIMALS|', String(this.decimals()));
    const belowFilled = this.amendedOrders.belowFilled(this.draft.order, notional);
    if (belowFilled) return belowFilled;
    if (isSale(side) && this.place.isUnified()) {
      const sellable = this.place.sellable();
      const isTooMuch = notional > sellable;
      if (isTooMuch) return texts.UNIFIED_FI_SELL_ORD_VALIDATION_ERROR.replace('|POSITIONS|', formatQtyValue(sellable));
      // A rest may be smaller than what can be bought.
      if (notional === sellable) return undefined;
    }
    const hasBand = isAmendOrder && isPurchase(side) && this.place.isUnified();
    const outside = hasBand ? this.bandProblem(notional) : undefined;
    return outside ?? (bond && this.pieceProblem(notional, bond));
  }

  private bandProblem(notional: number): string | undefined {
    return bandProblem(this.amended(), notional, this.place.cutOffs(), this.texts);
  }

  private pieceProblem(notional: number, bond: BondProfileEntity): string | undefined {
    const possible = possibleNotional(notional, bond);
    if (possible === notional) return undefined;
    const isRest = isSale(this.draft.order.side) && this.place.isUnified() && possible > this.place.sellable();
    if (isRest) return this.texts.BOND_REST_ONLY.replace('|POSITIONS|', formatQtyValue(this.place.sellable()));
    return this.texts.NOTIONAL_VALIDATION_ERR.replace('| ENTERED_VAL |', formatQtyValue(notional))
      .replace('| MIN_PIECE |', formatQtyValue(bond.minInvest))
      .replace('| MIN_INCREMENT |', formatQtyValue(bond.minIncrement))
      .replace('| SUGEST_VAL |', formatQtyValue(possible));
  }

  /** Charges are for pieces of the bond, and on their price alone. */
  private charged() {
    const { exchangeCode, orderType, side: orderSide, symbolCode } = this.draft.order;
    const [securityAccountNumber, orderPrice] = [this.place.account(), this.price.value()];
    const notional = toNumber(this.notional());
    if (!this.hasLine() || !securityAccountNumber || !(notional > 0) || !(orderPrice > 0) || !this.bond)
      return undefined;
    const orderQuantity = notional / (this.bond.parValue || 1);
    const orderCategory = OrderCategory.FIXED_INCOME;
    return {
      securityAccountNumber,
      exchangeCode,
      symbolCode,
      orderPrice,
      orderQuantity,
      orderType,
      orderCategory,
      orderSide,
    };
  }
}
