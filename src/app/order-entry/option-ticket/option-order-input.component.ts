import { Component, computed, inject, input } from '@angular/core';
import { OrderTypes, TifTypes } from '@protocol/codes/orders';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { isolate } from '@app/core/formatting/isolate';
import { setFields } from '@app/core/live/set-fields';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { codeText } from '@app/core/formatting/code-text';
import { readTypedNumber } from '@app/stores/trading/tickets/typed-number';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { OptionEntry } from './option-entry';

/** How many contracts, at which price, how long, and for which portfolio. */
@Component({
  selector: 'app-option-order-input',
  imports: [DateFieldComponent, FIELD, SelectFieldComponent, TypedNumberDirective],
  templateUrl: './option-order-input.component.html',
  styles: ':host { display: flex; flex-direction: column; gap: var(--sp-2); }',
})
export class OptionOrderInputComponent {
  readonly entry = input.required<OptionEntry>();
  readonly isOneStopTrading = input(false);

  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();

  protected readonly order = computed(() => this.entry().draft.order);
  protected readonly orderTypes = computed(() =>
    this.entry()
      .terms.orderTypes()
      .map(value => ({ value, viewValue: codeText(LocalizationKeyPrefix.OrderType, value, this.texts) })),
  );
  protected readonly tifTypes = computed(() =>
    this.entry()
      .terms.tifTypes()
      .map(choice => ({ ...choice, viewValue: codeText(LocalizationKeyPrefix.TifType, choice.value, this.texts) })),
  );
  protected readonly portfolios = computed(() =>
    this.accountSummaryDataStore.portfolioItems(this.entry().position.portfolios()),
  );
  /** Told before anything is typed. */
  protected readonly noPortfolio = computed(() =>
    this.portfolios().length ? this.entry().wrongFields().get('portfolio') : this.texts.NO_ACCOUNT_FOR_PRODUCT,
  );
  /** What the order is for, as it stands. */
  protected readonly size = computed(() => {
    const { terms } = this.entry();
    const value = terms.unitPrice() > 0 ? terms.value() : undefined;
    const estimate = terms.hasPrice() || value === undefined ? '' : '≈ ';
    return {
      shares: this.priceHelperService.sizeText(terms.shares()),
      value: `${this.texts.VALUE} ${isolate(estimate + this.priceHelperService.moneyText(value, terms.currency()))}`,
    };
  });

  /** Told at once; the order can be sent all the same, since the brokerage decides. */
  protected readonly shortfall = computed(() => {
    const { position, terms } = this.entry();
    if (position.isClosing()) return '';
    const account = position.account();
    const money = account && this.accountSummaryDataStore.getBuyingPowerRawValue(account, terms.currency());
    return money !== '' && terms.neededMoney() > money ? this.texts.MORE_THAN_YOU_CAN_PAY : '';
  });

  protected typeQuantity(text: string): void {
    this.entry().change(() => {
      this.entry().terms.typeQuantity(text);
    });
  }

  protected typePrice(text: string): void {
    this.entry().change(() => {
      this.entry().terms.typePrice(text);
    });
  }

  protected changeType(orderType: OrderTypes): void {
    this.change({ orderType });
  }

  protected changeTif(tifType: TifTypes): void {
    this.change({ tifType });
  }

  protected changeStopPrice(text: string): void {
    this.change({ stopPrice: readTypedNumber(text) ?? NaN });
  }

  protected change(values: Partial<ReturnType<typeof this.order>>): void {
    this.entry().change(() => setFields(this.order(), values));
  }
}
