import { Component, computed, inject } from '@angular/core';
import { AccountHolderTypes } from '@protocol/codes/accounts';
import { InstrumentTypeKey } from '@app/constants/instruments';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { startOfDay } from '@app/core/formatting/date-difference';
import { conditionalClasses } from '@app/core/formatting/number-display';
import { NO_NUMBER, signedPercentText } from '@app/core/formatting/number-text';
import { TranslationKey } from '@app/core/localization/translations';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { PageClock } from '@app/stores/market-data/price-helper/page-clock.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { shownState } from '@app/widget-framework/data-state/data-state';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { spanText } from '@app/widget-framework/shared-controls/day-span';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { analysisChoice } from '../analysis/analysis-choice';
import { stateOfReturns } from '../analysis/compared-returns';
import { AdvancedPortfolioWidgetBaseDirective } from './advanced-portfolio-widget-base.directive';
import { compareAccounts } from './compared-accounts';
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
  imports: [
    DataStateComponent,
    NetValueChartComponent,
    PeriodFieldComponent,
    WIDGET_FRAME,
    WidgetSymbolSearchComponent,
  ],
  template: `
    <widget-holder>
      <widget-header [largeHeader]="true">
        <app-period-field [period]="period" />
        <div class="field">
          <span class="label">{{ texts.BENCHMARK }}</span>
          <app-widget-symbol-search [stockObj]="benchmark()" [allowedTclTypesList]="indices" />
        </div>
        <dl class="facts-row">
          @for (fact of facts(); track fact.name) {
            <div>
              <dt>{{ fact.name }}</dt>
              <dd>{{ fact.text }}</dd>
            </div>
          }
        </dl>
        <dl class="facts-row">
          @for (figure of returnsOfPeriod(); track $index) {
            <div>
              <dt>{{ figure.name }}</dt>
              <dd class="num" [class]="figure.colour">{{ figure.text }}</dd>
            </div>
          }
        </dl>
      </widget-header>
      <widget-body>
        <app-data-state [state]="stateOfReturns()" [isLine]="true" (retry)="compared.load()" />
        <app-net-value-chart [days]="period.days()" [endsToday]="endsToday()" [defaultCurrency]="defaultCurrency()" />
      </widget-body>
    </widget-holder>
  `,
  styleUrl: './portfolio-statement.component.scss',
})
export class PortfolioStatementComponent extends AdvancedPortfolioWidgetBaseDirective {
  private readonly clock = inject(PageClock);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly choice = analysisChoice();

  protected readonly indices = [InstrumentTypeKey.Index];
  protected readonly benchmark = computed(() => this.exchangeDataStore.getOrAddStock(this.choice.benchmark()));
  protected readonly period = chosenPeriod(statementPeriods);
  protected readonly endsToday = computed(() => this.period.span().toDate >= startOfDay(new Date(this.clock.today())));
  protected readonly defaultCurrency = livePreference(Preferences.PortfolioDefaultCurrency);
  protected readonly facts = computed(() => {
    const { firstName, lastName, userId, clientAccountType = AccountHolderTypes.individual } = this.userEntity.live();
    const { CUSTOMER, CUSTOMER_NO, KIND_OF_ACCOUNT, PERIOD } = this.texts;
    return [
      { name: CUSTOMER, text: [firstName, lastName].filter(Boolean).join(' ') },
      { name: CUSTOMER_NO, text: userId },
      { name: KIND_OF_ACCOUNT, text: this.texts[accountTypes[clientAccountType]] },
      { name: PERIOD, text: spanText(this.period.span()) },
    ];
  });

  protected readonly compared = compareAccounts(this.selectedCashAcc, this.choice.benchmark, () => ({
    label: this.period.choice().label,
    span: this.period.span(),
  }));
  protected readonly stateOfReturns = computed(() => stateOfReturns(this.compared.returns(), this.compared.answers()));
  /** How the accounts did beside the benchmark. */
  protected readonly returnsOfPeriod = computed(() => {
    const { portfolio, index } = this.compared.returns();
    const isKnown = shownState(this.stateOfReturns()) === 'there';
    const [own = 0, other = 0] = [portfolio, index].map(line => line.at(-1)?.[1]);
    const figure = (name: string, value: number) => ({
      name,
      text: isKnown ? signedPercentText(value) : NO_NUMBER,
      colour: isKnown ? conditionalClasses(value, 'green-text', 'red-text', 'blue-text') : '',
    });
    return [
      figure(this.texts.PER_PORTFOLIO_TWR, own),
      figure(symbolName(this.benchmark().live()), other),
      figure(this.texts.ACTIVE_RETURN, own - other),
    ];
  });

  constructor() {
    super();
    followSymbols(() => [this.choice.benchmark()], { feeds: () => [] });
  }

  protected override onInit(): void {
    this.listenForAppSearch();
  }

  /** The index beside which returns are shown, in all of the analysis. */
  onSymbolSearchSuccess({ exchangeCode, symbolCode }: SymbolReference): void {
    this.choice.keepBenchmark([exchangeCode, symbolCode]);
  }
}
