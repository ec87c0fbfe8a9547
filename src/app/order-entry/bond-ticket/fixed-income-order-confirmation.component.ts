import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { OrderTypes, TifTypes, isSale } from '@protocol/codes/orders';
import { dateTimeFormats } from '@app/config/date-time-formats';
import { LocalizationKeyPrefix } from '@app/constants/localization-keys';
import { InvestmentKind } from '@app/constants/investment-store';
import { formatQtyValue, percentText } from '@app/core/formatting/number-text';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { StoreNewFeatureService } from '@app/core/investment-store/store-new-feature.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PRICE_DECIMALS, YIELD_DECIMALS } from '@app/stores/market-data/profiles/bond-decimals';
import { BondDeal } from '@app/stores/trading/money/bond-amounts';
import { OrderTicketEntity } from '@app/stores/trading/orders/order-ticket-entity';
import { codeText } from '@app/core/formatting/code-text';
import { AmendedOrders } from '@app/stores/trading/tickets/amended-orders.service';
import { OrderRules } from '@app/stores/trading/tickets/order-rules.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { FactComponent } from '@app/widget-framework/fact/fact.component';
import { LastStep } from '@app/widget-framework/order-tickets/last-step';
import { LastStepComponent } from '@app/widget-framework/order-tickets/last-step.component';
import { goodTillNote } from '../steps/good-till-note';
import { BondBillComponent } from './bond-bill.component';

interface Row {
  readonly name: string;
  readonly value: string;
}

/** The last look at an order for a bond, before it is sent. Nothing can be changed here. */
@Component({
  selector: 'app-fixed-income-order-confirmation',
  imports: [BondBillComponent, FactComponent, LastStepComponent],
  template: `
    @let order = lastStep.shownOrder();
    <app-last-step
      [step]="lastStep"
      [command]="order.isAmendOrder ? texts.AMEND : texts.BTN_SUBMIT"
      [side]="order.side"
      [isBeside]="isOneStopTrading()"
      (edited)="edited.emit()"
    >
      <h3 class="strong">{{ bondName() }}</h3>
      <div class="columns">
        <dl class="sums">
          @for (row of rows(); track row.name) {
            <div [appFact]="row.name">{{ row.value }}</div>
          }
        </dl>
        <app-bond-bill
          [deal]="shown().deal"
          [currency]="shown().currency"
          [accruedName]="accruedName()"
          [isEstimate]="isAtMarket()"
          [order]="order"
        />
      </div>
      @if (validityNote(); as note) {
        <p class="hint">{{ note }}</p>
      }
    </app-last-step>
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      min-height: 0;
    }

    /* Below each other where there is no room for both. */
    .columns {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(260px, 100%), 1fr));
      align-items: start;
      gap: var(--sp-3) var(--sp-5);
    }
  `,
})
export class FixedIncomeOrderConfirmationComponent {
  readonly orderEntity = input.required<OrderTicketEntity>();
  readonly deal = input.required<BondDeal>();
  readonly currency = input.required<string>();
  readonly ytmValue = input<number>();
  readonly bondName = input('');
  readonly yieldName = input('');
  readonly accruedName = input('');
  /** It stands in a window beside the ticket, which can be edited once that is closed. */
  readonly isOneStopTrading = input(false);
  /** Of the ticket. */
  readonly outletId = input<string>();
  readonly edited = output();
  /** Nobody has said in time what became of the order: it goes back to its form. */
  readonly unanswered = output();

  private readonly orderRules = inject(OrderRules);
  readonly lastStep = new LastStep(this.orderEntity, {
    asSent: order => this.orderRules.asSent(order),
    outletId: this.outletId,
    submitted: ({ isAccepted, isUnanswered }) => {
      if (isAccepted) void this.storeNewFeatureService.onUserTradeNewAssestClass(InvestmentKind.FIXED_INCOME);
      if (isUnanswered) this.unanswered.emit();
    },
  });

  private readonly amendedOrders = inject(AmendedOrders);
  private readonly dateTexts = inject(DateTexts);
  private readonly storeNewFeatureService = inject(StoreNewFeatureService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  protected readonly texts = injectTexts();

  private readonly current = computed(() => ({
    deal: this.deal(),
    currency: this.currency(),
    ytm: this.ytmValue(),
  }));
  /** The order may change the position before its answer comes, and the ticket empties itself before this step closes. */
  protected readonly shown = linkedSignal<ReturnType<typeof this.current>, ReturnType<typeof this.current>>({
    source: this.current,
    computation: (current, previous) => (previous && this.lastStep.isSent() ? previous.value : current),
  });
  protected readonly isAtMarket = computed(() => this.lastStep.shownOrder().orderType === OrderTypes.Market);

  protected readonly rows = computed((): readonly Row[] => {
    const { texts } = this;
    const order = this.lastStep.shownOrder();
    const { deal, ytm } = this.shown();
    const price = percentText(deal.price || undefined, PRICE_DECIMALS);
    const position = isSale(order.side) && order.positionId;
    return [
      { name: texts.SIDE, value: codeText(LocalizationKeyPrefix.OrderSide, order.side, texts) },
      { name: texts.NOTIONAL, value: formatQtyValue(deal.notional) },
      ...this.amendedOrders.progressRows(order, deal.notional),
      { name: texts.PRICE, value: `${this.isAtMarket() ? '≈ ' : ''}${price}` },
      { name: this.yieldName(), value: percentText(ytm, YIELD_DECIMALS) },
      { name: texts.ORD_TYPE, value: codeText(LocalizationKeyPrefix.OrderType, order.orderType, texts) },
      { name: texts.GOOD_TILL, value: this.validity(order) },
      { name: texts.PORTFOLIO, value: this.userEntity.portfolioText(order.securityAccountNumber) },
      ...(position ? [{ name: texts.POS_ID, value: position }] : []),
    ];
  });
  protected readonly validityNote = computed(() => goodTillNote(this.lastStep.shownOrder(), this.texts));

  private validity({ goodTillDateExpDate: date, tifType }: OrderTicketEntity): string {
    const text = codeText(LocalizationKeyPrefix.TifType, tifType, this.texts);
    return tifType === TifTypes.GOOD_TILL_DATE && date
      ? this.dateTexts.getStringDate(date, dateTimeFormats.defaultDateFormat)
      : text;
  }
}
