import { Component, computed, inject, input } from '@angular/core';
import { BondPayment } from '@protocol/price/store-records';
import { DateTexts } from '@app/core/formatting/date-texts.service';
import { isolate } from '@app/core/formatting/isolate';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { BondProfileEntity } from '@app/stores/market-data/profiles/bond-profile-entity';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { ChartOptions } from '@app/widget-framework/charts/chart-options';
import { ChartComponent, ChartPoints } from '@app/widget-framework/charts/chart.component';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';

const MINUTE_MS = 60_000;
/** The profile tells payments for so much of the face value. */
const PAR = 100;

/** What the smallest purchase of a bond still pays, and when. */
@Component({
  selector: 'app-fixed-income-cash-flow',
  imports: [ChartComponent, NoDataAvailableComponent],
  template: `
    <h2 class="widget-title">{{ texts.CASH_FLOW }}</h2>
    @if (payments().length) {
      <p class="muted">{{ cashFlowDescription() }}</p>
      <p>
        {{ texts.NEXT_PAYMENT }}: <span class="num">{{ date() }}</span>
      </p>
      <app-chart [options]="eOption()" [label]="texts.CASH_FLOW" [points]="points()" />
    } @else {
      <app-no-data-available />
    }
  `,
  styles: `
    h2,
    p {
      margin: 0 0 var(--sp-1);
    }
    app-chart {
      height: 160px;
    }
  `,
})
export class FixedIncomeCashFlowComponent {
  readonly storeObj = input.required<BondProfileEntity>();
  readonly stock = input.required<StockEntity>();

  private readonly dateTexts = inject(DateTexts);
  private readonly priceHelperService = inject(PriceHelperService);
  protected readonly texts = injectTexts();

  private readonly amount = computed(() => this.storeObj().live().minInvest || PAR);
  protected readonly payments = computed(() => {
    const part = this.amount() / PAR;
    return this.storeObj()
      .live()
      .cashFlow.map(({ date, interest, principal }) => ({
        date: date * MINUTE_MS,
        interest: interest * part,
        principal: principal * part,
      }));
  });
  protected readonly cashFlowDescription = computed(() =>
    this.texts.CASH_FLOW_OF.replace('|AMOUNT|', isolate(this.moneyText(this.amount()))),
  );
  protected readonly date = computed(() => {
    const [next] = this.payments();
    return next ? this.describe(next) : '';
  });

  protected readonly eOption = computed((): ChartOptions => {
    const payments = this.payments();
    const days = payments.map(({ date }) => this.dateTexts.convertMillisecondsToDate(date));
    const { COUPON_INTEREST, COUPON_PROFIT, REPAYMENT } = this.texts;
    const earned = this.stock().live().isSharia ? COUPON_PROFIT : COUPON_INTEREST;
    return ({ series: [first = '', second = ''] }) => {
      const bars = { type: 'bar', stack: 'payment', barMaxWidth: 24, barMinHeight: 2 } as const;
      return {
        grid: { left: 52, right: 12, top: 28, bottom: 20 },
        legend: { top: 0, right: 12 },
        tooltip: { trigger: 'axis', valueFormatter: value => this.moneyText(Number(value)) },
        xAxis: { type: 'category', data: days, axisLabel: { hideOverlap: true } },
        yAxis: { type: 'value', splitNumber: 3 },
        series: [
          { ...bars, name: earned, color: first, data: payments.map(({ interest }) => interest) },
          { ...bars, name: REPAYMENT, color: second, data: payments.map(({ principal }) => principal || '-') },
        ],
      };
    };
  });
  protected readonly points = computed((): ChartPoints => {
    const payments = this.payments();
    return {
      count: payments.length,
      textOf: index => {
        const payment = payments[index];
        return payment ? this.describe(payment) : '';
      },
    };
  });

  private describe({ date, interest, principal }: BondPayment): string {
    return `${this.dateTexts.convertMillisecondsToDate(date)}, ${this.moneyText(interest + principal)}`;
  }

  private moneyText(amount: number): string {
    return this.priceHelperService.moneyText(amount, this.storeObj().live().currency);
  }
}
