import { Component, computed, inject } from '@angular/core';
import { AccountHolderTypes } from '@protocol/codes/accounts';
import { startOfDay } from '@app/core/formatting/date-difference';
import { TranslationKey } from '@app/core/localization/translations';
import { CLOCK } from '@app/core/platform/browser';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { spanText } from '@app/widget-framework/shared-controls/day-span';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { analysisChoice } from '../analysis/analysis-choice';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { NetValueChartComponent } from './net-value-chart.component';
import { PeriodFieldComponent } from './period-field.component';
import { chosenPeriod, statementPeriods } from './periods';

const accountTypes: Readonly<Record<AccountHolderTypes, TranslationKey>> = {
  [AccountHolderTypes.individual]: 'ACCOUNT_OF_INDIVIDUAL',
  [AccountHolderTypes.jointAccount]: 'ACCOUNT_OF_SEVERAL',
  [AccountHolderTypes.corporate]: 'ACCOUNT_OF_COMPANY',
  [AccountHolderTypes.organization]: 'ACCOUNT_OF_ORGANISATION',
};

/** For whom and for which period the statement stands, and its figures. */
@Component({
  selector: 'app-portfolio-statement',
  imports: [NetValueChartComponent, PeriodFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header [largeHeader]="true">
        <app-period-field [period]="period" />
        <dl class="facts-row">
          @for (fact of facts(); track fact.name) {
            <div>
              <dt>{{ fact.name }}</dt>
              <dd>{{ fact.text }}</dd>
            </div>
          }
        </dl>
      </widget-header>
      <widget-body>
        <app-net-value-chart [days]="period.days()" [endsToday]="endsToday()" [defaultCurrency]="defaultCurrency()" />
      </widget-body>
    </widget-holder>
  `,
  styleUrl: './portfolio-statement.component.scss',
})
export class PortfolioStatementComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly clock = inject(CLOCK);
  private readonly priceHelper = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly choice = analysisChoice();

  protected readonly period = chosenPeriod(statementPeriods);
  protected readonly endsToday = computed(() => this.period.span().toDate >= startOfDay(new Date(this.clock.now())));
  protected readonly defaultCurrency = computed(() => {
    this.preferencesService.revision();
    return this.preferencesService.getPrefAsString(Preferences.PortfolioDefaultCurrency);
  });
  protected readonly facts = computed(() => {
    const { firstName, lastName, userId, clientAccountType = AccountHolderTypes.individual } = this.userEntity.live();
    const { CUSTOMER, CUSTOMER_NO, KIND_OF_ACCOUNT, BENCHMARK, PERIOD } = this.texts;
    return [
      { name: CUSTOMER, text: [firstName, lastName].filter(Boolean).join(' ') },
      { name: CUSTOMER_NO, text: userId },
      { name: KIND_OF_ACCOUNT, text: this.texts[accountTypes[clientAccountType]] },
      { name: BENCHMARK, text: this.priceHelper.getDisplaySymbolExchangeCode(...this.choice.benchmark()) },
      { name: PERIOD, text: spanText(this.period.span()) },
    ];
  });
}
