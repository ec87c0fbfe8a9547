import { Component, computed, inject, input } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TradingSession, isSale } from '@protocol/codes/orders';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { injectTexts } from '@app/core/localization/inject-texts';
import { AccountSummaryDataStore } from '@app/stores/trading/accounts/account-summary-data-store';
import { insistsOnAll } from '@app/stores/trading/tickets/order-terms';
import { isOnDeposit } from '@app/stores/trading/tickets/submission-kinds';
import { TypedNumberDirective } from '@app/widget-framework/order-tickets/typed-number.directive';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { LiteOrderTicketBase } from '../ticket/lite-order-ticket-base';
import { FieldModesDirective } from './field-modes.directive';
import { OrderKindComponent } from './order-kind.component';
import { OrderLevelsComponent } from './order-levels.component';
import { OrderSidesComponent } from './order-sides.component';
import { TicketSectionComponent } from './ticket-section.component';
import { TicketSettingsComponent } from './ticket-settings.component';

/** The fields of an order: those that it has as it stands, and no others. */
@Component({
  selector: 'app-order-ticket-stock',
  imports: [
    FIELD,
    FieldModesDirective,
    MatCheckbox,
    OrderKindComponent,
    OrderLevelsComponent,
    OrderSidesComponent,
    SelectFieldComponent,
    TicketSectionComponent,
    TicketSettingsComponent,
    TypedNumberDirective,
  ],
  templateUrl: './order-ticket-stock.component.html',
  styleUrl: './order-ticket-stock.component.scss',
})
export class OrderTicketStockComponent {
  readonly ticket = input.required<LiteOrderTicketBase>();

  protected readonly insistsOnAll = insistsOnAll;
  protected readonly isSale = isSale;
  protected readonly noNumber = NO_NUMBER;
  protected readonly texts = injectTexts();
  private readonly accountSummaryDataStore = inject(AccountSummaryDataStore);

  protected readonly isOnDeposit = isOnDeposit;
  protected readonly priceDecimals = computed(() => Math.max(this.ticket().stockObj()?.live().decimalPlaces ?? 2, 0));
  protected readonly portfolios = computed(() =>
    this.accountSummaryDataStore.portfolioItems(this.ticket().offer.portfolioList()).map((portfolio, index) => ({
      ...portfolio,
      id: `AdvOTBuying_${this.ticket().uniqueId}_${index}`,
    })),
  );
  protected readonly sessions = computed(() =>
    (this.ticket().orderEntity.tradeSessionList ?? []).map(({ id, value }, index) => ({
      value: id,
      viewValue: value,
      id: `AdvTrade_${this.ticket().uniqueId}_${index}`,
    })),
  );

  protected readonly hasMore = computed(() => {
    const { session, overnight, allOrNone, dayOrder, disclosedQuantity } = this.ticket().draft.terms();
    return session || overnight || allOrNone || dayOrder || disclosedQuantity;
  });
  /** Something in there is not as usual when the order begins; the customer must see it. */
  protected readonly isUnusual = computed(() => {
    const { tradeSession, isOutsideRTH, isOvernightSession, isAllOrNoneSelected, dayOrder, maximumFlow } =
      this.ticket().orderEntity;
    const isRegular = !tradeSession || tradeSession === String(TradingSession.MARKET_HOURS);
    return !isRegular || isOutsideRTH || isOvernightSession || isAllOrNoneSelected || dayOrder || maximumFlow > 0;
  });
}
