import { inject, signal } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import {
  ConditionOperator,
  ConditionalOrderFields,
  OrderConditionType,
  TrailType,
} from '@protocol/codes/order-conditions';
import { OrderCategory, OrderSides } from '@protocol/codes/orders';
import { UserSettings } from '@app/config/user-settings';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { toNumber } from '../money/amounts';
import { OrderTicketEntity } from '../orders/order-ticket-entity';
import { trailText } from '../orders/trailing-stop';
import { TradeHelperService } from '../trade-helper/trade-helper.service';
import { TradeUserDataStore } from '../user/trade-user-data-store';
import { OrderDraft } from './order-draft';
import { hasCondition, noBracket, noCondition } from './order-terms';
import { isForShares } from './submission-kinds';
import { readEntry, readTypedNumber } from './typed-number';
import { operatorTowards, watchedPrice } from './watched-price';

const { fields, operators } = UserSettings.defaultTradingRules.conditionalOrder;

/** What the customer must do before he can add a bracket. */
export type BracketNeed = 'agreement' | 'limits';

/** What can stand on an order beyond its own terms: a condition, or a bracket. It has one or the other. */
export type AdvancedOrderType = 'Advance' | 'Bracket';

const nothingAdded = { ...noCondition(), ...noBracket() };
const addedFields = [
  'orderCategory',
  'condOrderOpperator',
  ...(Object.keys(nothingAdded) as (keyof typeof nothingAdded)[]),
] as const;

type BracketPrice = 'takeProfitVal' | 'stopLossVal';
export type ProposedBracket = Partial<Pick<OrderTicketEntity, BracketPrice>>;

/**
 * What an order waits for, and what follows it: stop price and trail, a condition, or a bracket of take profit and stop
 * loss. Each operation changes the draft alone; `OrderEntry` settles the rest.
 */
export class OrderConditions {
  /** What can be watched, and how it is compared. */
  readonly fields = fields;
  readonly operators = operators;

  private readonly texts = injectTexts();
  private readonly notificationService = inject(NotificationService);
  private readonly tradeHelperService = inject(TradeHelperService);
  private readonly tradeUserDataStore = inject(TradeUserDataStore);
  /** These stay as they are; the others follow the price of the order. */
  private readonly typedPrices = signal<ReadonlySet<BracketPrice>>(new Set());
  /** Until the customer chooses, the awaited price is to be reached from where the market stood when he typed it. */
  private isOperatorChosen = false;

  constructor(private readonly draft: OrderDraft) {}

  /** What this customer may add to orders in the symbol; side and type of the order decide further. */
  get advancedOrderSelectionTypes(): readonly AdvancedOrderType[] {
    const { order, stock } = this.draft;
    if (!isForShares(order) || order.isAmendOrder) return [];
    const canWait = this.tradeHelperService.allowEntitlementToCustomer(Entitlements.CONDITIONAL_ORDERS);
    const canBeBracketed = this.tradeHelperService.allowBracketOrdersFromSymbol(stock.live());
    return [...(canWait ? (['Advance'] as const) : []), ...(canBeBracketed ? (['Bracket'] as const) : [])];
  }

  /** What leaves with the order. A bracket is kept, but doesn't count, while the order has a type without one. */
  get advancedOrderType(): AdvancedOrderType | undefined {
    const { order } = this.draft;
    if (order.isBracketOrderSelected) return this.draft.terms().bracket ? 'Bracket' : undefined;
    return hasCondition(order) ? 'Advance' : undefined;
  }

  /** Undefined: nothing stands in the way of a bracket. One limit suffices. */
  get bracketNeed(): BracketNeed | undefined {
    if (!this.tradeUserDataStore.userEntity.agreedToStopLossTakeProfit) return 'agreement';
    const limits = [this.tradeHelperService.getTakeProfitLImit(), this.tradeHelperService.getStopLossLImit()];
    return limits.some(Boolean) ? undefined : 'limits';
  }

  /** The prices of a bracket that the order has from before stay as they are, as does what is no proposal. */
  begin(): void {
    const { order } = this.draft;
    this.typedPrices.set(new Set(order.isBracketOrderSelected ? ['takeProfitVal', 'stopLossVal'] : []));
    this.isOperatorChosen = order.condOrderOpperator !== this.proposedOperator();
  }

  /** Gives the way back to the condition or bracket of now. */
  remember(): () => void {
    const { order } = this.draft;
    const typedPrices = this.typedPrices();
    const { isOperatorChosen } = this;
    const values: Partial<OrderTicketEntity> = Object.fromEntries(addedFields.map(name => [name, order[name]]));
    return () => {
      this.typedPrices.set(typedPrices);
      this.isOperatorChosen = isOperatorChosen;
      setFields(order, values);
    };
  }

  /** After each change of the order. */
  settle(): void {
    const { order, stock } = this.draft;
    if (order.isBracketOrderSelected && !this.draft.isUnanswered) this.updateTakeProfitStopLossValues();
    order.formatedTrailValue = trailText(order, Math.max(stock.decimalPlaces, 0));
  }

  onStopPriceChange(text: string): void {
    this.draft.order.stopPrice = readTypedNumber(text) ?? NaN;
  }

  onTrailTypeChange(trailType: TrailType): void {
    this.draft.order.trailType = trailType;
  }

  onTrailValueChange(text: string): void {
    this.draft.order.trailValue = readTypedNumber(text) ?? NaN;
  }

  /** `None` takes the condition off the order. */
  onConditionFieldChange(field: ConditionalOrderFields): void {
    const { order } = this.draft;
    if (order.isBracketOrderSelected) this.setBracket(false);
    if (field === ConditionalOrderFields.None) setFields(order, noCondition());
    else {
      this.isOperatorChosen &&= order.condOrderField !== ConditionalOrderFields.None;
      setFields(order, { condOrderField: field, conditionType: OrderConditionType.ADVANCED });
      this.proposeOperator();
    }
    this.onConditionalOrderTypeChange();
  }

  onConditionOperatorChange(operator: ConditionOperator): void {
    this.draft.order.condOrderOpperator = operator;
    this.isOperatorChosen = true;
    this.onConditionalOrderTypeChange();
  }

  onConditionValueChange(text: string): void {
    this.draft.order.condOrderValue = readEntry(text) ?? null;
    this.proposeOperator();
    this.onConditionalOrderTypeChange();
  }

  /** The day until which the order waits. */
  onConditionDateChange(date: Date | null): void {
    this.draft.order.condOrderExpDate = date;
  }

  /** The one switch of the bracket: with it come both prices, and they go with it. */
  setBracket(isOn: boolean): void {
    const { order } = this.draft;
    this.typedPrices.set(new Set());
    if (!isOn && !order.isBracketOrderSelected) return;
    setFields(order, noCondition(), noBracket(), { orderCategory: OrderCategory.NORMAL });
    if (!isOn) return;
    const kind = { conditionType: OrderConditionType.BRACKET, condOrderField: fields[0] };
    setFields(order, kind, { isBracketOrderSelected: true });
    this.updateTakeProfitStopLossValues();
  }

  /** Takes over what another screen proposes; false where the customer may have no bracket. */
  proposeBracket({ takeProfitVal = null, stopLossVal = null }: ProposedBracket): boolean {
    const { order } = this.draft;
    const isOffered = this.advancedOrderSelectionTypes.includes('Bracket') && order.side === OrderSides.Buy;
    if (!isOffered || this.bracketNeed) return false;
    this.setBracket(true);
    this.typedPrices.set(new Set(['takeProfitVal', 'stopLossVal']));
    setFields(order, { takeProfitVal, stopLossVal });
    return true;
  }

  onBracketPriceChange(price: BracketPrice, text: string): void {
    this.typedPrices.update(typed => new Set([...typed, price]));
    this.draft.order[price] = readEntry(text) ?? null;
  }

  /** From the price of the order and the customer's limits, but for what he has typed. */
  updateTakeProfitStopLossValues(): void {
    const { order } = this.draft;
    const typed = this.typedPrices();
    if (!typed.has('stopLossVal')) this.tradeHelperService.setStopLossValue(order);
    if (!typed.has('takeProfitVal')) this.tradeHelperService.setTakeProfitValue(order);
  }

  private proposeOperator(): void {
    if (!this.isOperatorChosen) this.draft.order.condOrderOpperator = this.proposedOperator();
  }

  private proposedOperator(): ConditionOperator {
    const { order, stock } = this.draft;
    return operatorTowards(toNumber(order.condOrderValue), watchedPrice(stock, order.condOrderField));
  }

  private onConditionalOrderTypeChange(): void {
    const { order } = this.draft;
    const { condOrderField, condOrderOpperator, condOrderValue, isConditionDefined } = order;
    const isNamed = condOrderField !== ConditionalOrderFields.None && condOrderOpperator !== ConditionOperator.None;
    order.isConditionDefined = isNamed && Number(condOrderValue) > 0;
    if (!order.isConditionDefined || isConditionDefined) return;
    const data = this.texts.ADV_ORDER_VALIDATION_MSG;
    this.notificationService.notify(NotificationTypes.SnackBar, { data, panelClass: 'snack-info' });
  }
}
