/*
 * Edits the defaults that a new order ticket starts from, such as the price option, the quantity
 * rule, the amount and its currency. Each choice is first put into one PreferenceChanges object,
 * and the computed rule, currency and error flags read from that same object. The keep method
 * writes the choices only when none of the three error flags is set. Amounts and quantities come
 * in as text and pass through chooseNumber.
 */
import { Component, computed, inject } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { OrderPriceOption, OrderQuantityOption } from '@app/constants/order-tickets';
import { Preferences } from '@app/core/preferences/preferences';
import { readEntry } from '@app/stores/trading/tickets/typed-number';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { PreferenceChanges } from '../frame/preference-changes';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

const { AllHoldings, DefinedQuantity, DefinedValue, SameAsBuyRule } = OrderQuantityOption;
/** What the template names. All preferences at once would have to come with the login page. */
const keys = {
  OrderTicketBuyOrderContract: Preferences.OrderTicketBuyOrderContract,
  OrderTicketBuyOrderCurrency: Preferences.OrderTicketBuyOrderCurrency,
  OrderTicketBuyOrderPriceOption: Preferences.OrderTicketBuyOrderPriceOption,
  OrderTicketBuyOrderQuantityOption: Preferences.OrderTicketBuyOrderQuantityOption,
  OrderTicketBuyOrderShares: Preferences.OrderTicketBuyOrderShares,
  OrderTicketBuyOrderValue: Preferences.OrderTicketBuyOrderValue,
  OrderTicketOutsideRTHOption: Preferences.OrderTicketOutsideRTHOption,
  OrderTicketSellOrderPriceOption: Preferences.OrderTicketSellOrderPriceOption,
  OrderTicketSellOrderQuantityOption: Preferences.OrderTicketSellOrderQuantityOption,
  OrderTicketShowPriceEmpty: Preferences.OrderTicketShowPriceEmpty,
  OrderTicketShowQtyEmpty: Preferences.OrderTicketShowQtyEmpty,
};
/** Unset: the ticket takes what the market offers. */
const AS_OFFERED = 0;

/** What a new order begins with. */
@Component({
  selector: 'app-order-ticket-preference',
  imports: [FIELD, MatCheckbox, PreferenceItemComponent, SelectFieldComponent, TypedNumberDirective],
  templateUrl: './order-ticket-preference.component.html',
  styles: `
    fieldset {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(240px, 1fr));
      align-items: start;
      gap: var(--sp-3);
    }
    mat-checkbox {
      display: flex;
      align-items: center;
      min-height: var(--h-control);
    }
    legend {
      margin-bottom: var(--sp-2);
      font-weight: var(--fw-strong);
    }
  `,
})
export class OrderTicketPreferenceComponent extends PreferenceItemBase {
  private readonly userEntity = inject(TradeUserDataStore).userEntity;

  /**
   * The error flags read from the object that keep writes, so what is checked and what is stored
   * can't drift apart. A choice made past it would escape the checks.
   */
  protected readonly changes = new PreferenceChanges();
  protected readonly keys = keys;
  protected readonly priceOptions = OrderPriceOption;
  protected readonly quantityOptions = OrderQuantityOption;
  /**
   * Asked once, when the component is created, and not followed afterwards.
   */
  protected readonly usMarketEnabledCustomer = this.userState.isUsEnabled();

  protected readonly orderPriceCategories = computed(() => [
    { value: OrderPriceOption.BestAsk, viewValue: this.texts.BEST_ASK },
    { value: OrderPriceOption.BestBid, viewValue: this.texts.BEST_BID },
    { value: OrderPriceOption.MidPrice, viewValue: this.texts.MID_PRICE },
    { value: OrderPriceOption.Empty, viewValue: this.texts.EMPTY },
  ]);
  protected readonly buyRules = computed(() => [
    { value: AS_OFFERED, viewValue: this.texts.QUANTITY_ON_OFFER },
    { value: DefinedValue, viewValue: this.texts.DEFINED_VALUE },
    { value: DefinedQuantity, viewValue: this.texts.DEFINED_QUANTITY },
  ]);
  protected readonly sellRules = computed(() => [
    { value: AllHoldings, viewValue: this.texts.ALL_HOLDINGS },
    { value: SameAsBuyRule, viewValue: this.texts.SAME_AS_BUY_RULE },
  ]);
  protected readonly currencyList = computed(() => this.userEntity.live().currencyOptions);

  /**
   * Where no number is found the rule is 0, which equals AS_OFFERED, the first entry of buyRules.
   */
  protected readonly buyRule = computed(() => this.changes.number(Preferences.OrderTicketBuyOrderQuantityOption) ?? 0);
  /**
   * The first currency on offer stands in until one is chosen. With an empty list there is no
   * fallback, and the currency may be undefined.
   */
  protected readonly currency = computed(() => {
    const [first] = this.currencyList();
    return this.changes.text(Preferences.OrderTicketBuyOrderCurrency, first?.value);
  });
  /**
   * The amount matters only while the rule is DefinedValue, so a wrong one left over from before
   * does not block keep under another rule.
   */
  protected readonly isErrorBuyOrderValue = computed(() => {
    const value = this.changes.number(Preferences.OrderTicketBuyOrderValue);
    // An amount that was never entered passes. The negated comparison also catches NaN, which a
    // plain test for zero or less would let through: 0 gives an error, 0.5 does not.
    return this.buyRule() === Number(DefinedValue) && value !== undefined && !(value > 0);
  });
  /**
   * Shares and contracts are both checked under DefinedQuantity, so a wrong number in either one
   * stops keep.
   */
  protected readonly isErrorNoOfShares = computed(() => this.isWrongQuantity(Preferences.OrderTicketBuyOrderShares));
  /** Of options. */
  protected readonly isErrorNoOfContract = computed(() =>
    this.isWrongQuantity(Preferences.OrderTicketBuyOrderContract),
  );

  override keep(): boolean {
    // It is all or nothing: one wrong field holds back every choice, including the valid ones, and
    // false tells the caller that nothing was written.
    if (this.isErrorBuyOrderValue() || this.isErrorNoOfShares() || this.isErrorNoOfContract()) return false;
    this.changes.write();
    return true;
  }

  /** An amount means nothing without its currency. */
  protected chooseValue(text: string, currency = this.currency()): void {
    // The currency is stored along with the amount even if the customer never touched it. Typing
    // 500 with no currency chosen stores 500 and the first currency of the list.
    this.chooseNumber(Preferences.OrderTicketBuyOrderValue, text);
    this.changes.choose(Preferences.OrderTicketBuyOrderCurrency, currency);
  }

  private isWrongQuantity(key: Preferences): boolean {
    const quantity = this.changes.number(key);
    // Same test as for the amount, but for the other rule: undefined passes, while 0, negative
    // numbers and NaN are wrong.
    return this.buyRule() === Number(DefinedQuantity) && quantity !== undefined && !(quantity > 0);
  }

  protected chooseNumber(key: Preferences, text: string): void {
    // Text from which readEntry gets no number is chosen as null, so the key still reaches choose
    // and the earlier number does not stay as the pending choice.
    this.changes.choose(key, readEntry(text) ?? null);
  }
}
