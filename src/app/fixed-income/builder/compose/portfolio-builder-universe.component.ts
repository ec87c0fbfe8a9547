/*
 * Collects what a new portfolio is to be made of, and creates a draft from it: markets, sectors,
 * how often it is rebalanced, and the answers about risk. The choices live in plain objects that
 * this component owns and hands to its children, which change them in place. Proceeding is
 * possible once neither choice is left open and the risk isn't being assessed; the button, its
 * note and proceed() all go by these same two conditions.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { TranslationKey } from '@app/core/localization/translations';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { DraftCreation } from '../draft-creation';
import { PartialChoice } from './partial-choice';
import { PartialChoiceComponent, UniversePart } from './partial-choice.component';
import { portfolioName } from './portfolio-name';
import { PortfolioBuilderQuestionnaireComponent } from './questionnaire.component';
import { rebalancePeriods } from './rebalance-periods';
import { RiskChoice } from './risk-choice';
import { sectorIcon } from './sector-icon';
import { StepEndComponent } from './step-end.component';

/**
 * The codes are sent with the draft as they stand, while the labels are keys that are translated
 * when shown.
 */
const marketUniverse: readonly { readonly code: string; readonly label: TranslationKey; readonly icon: string }[] = [
  { code: 'US', label: 'US', icon: 'uni-gms' },
  { code: 'EU', label: 'EUROPE', icon: 'uni-country-data' },
  { code: 'EM', label: 'EMERGING_MARKETS', icon: 'uni-market-summary' },
  { code: 'FT', label: 'FRONTIER_MARKETS', icon: 'uni-markets' },
];

/** The markets and sectors that a portfolio is made of. */
@Component({
  selector: 'app-portfolio-builder-universe',
  imports: [PartialChoiceComponent, PortfolioBuilderQuestionnaireComponent, SelectFieldComponent, StepEndComponent],
  template: `
    <div class="universe">
      <app-partial-choice
        [name]="texts.MARKETS"
        [allText]="texts.GLOBAL"
        [parts]="marketUniverse()"
        [choice]="markets"
      />
      <app-partial-choice [name]="texts.SECTORS" [allText]="texts.ALL" [parts]="sectorUniverse()" [choice]="sectors" />
      <app-select-field [label]="texts.REBALANCE_PERIOD" [options]="periods()" [(value)]="selectedRebalanceFrequency" />
    </div>
    <app-portfolio-builder-questionnaire [risk]="risk" />
    <app-step-end
      [label]="texts.PROCEED"
      [note]="isMissing() ? texts.CHOOSE_UNIVERSE : risk.isAssessing() ? texts.RISK_BEING_ASSESSED : ''"
      [isDisabled]="isMissing() || risk.isAssessing()"
      [isWaiting]="creation.isWaitingForResponse()"
      (next)="proceed()"
    />
  `,
  styleUrl: './compose.scss',
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class PortfolioBuilderUniverseComponent extends BaseWidgetComponent {
  private readonly masterDataStore = inject(PriceMasterDataStore);
  protected readonly creation = new DraftCreation();
  /**
   * Shared with the questionnaire, which receives this same object; proceed() reads the fields
   * from it at the end.
   */
  protected readonly risk = new RiskChoice();

  protected readonly markets = new PartialChoice();
  protected readonly sectors = new PartialChoice();
  /**
   * True when a choice was switched to a selection in which nothing is marked. Without this check
   * its empty list of codes would pass for all.
   */
  protected readonly isMissing = computed(() => this.markets.isMissing() || this.sectors.isMissing());
  protected readonly selectedRebalanceFrequency = signal('3M');
  protected readonly periods = computed(() => rebalancePeriods(this.texts));

  protected readonly marketUniverse = computed((): readonly UniversePart[] =>
    marketUniverse.map(({ label, ...market }) => ({ ...market, label: this.texts[label] })),
  );
  /**
   * The codes are compared as numbers, because as text 100 would stand before 20. sort changes its
   * array in place, which here is the new one from map and not the list of the store.
   */
  protected readonly sectorUniverse = computed((): readonly UniversePart[] =>
    this.masterDataStore
      .getGicsL1List()
      .map(({ code, shortDesc }) => ({ code, label: shortDesc, icon: sectorIcon(code) }))
      .sort((one, other) => Number(one.code) - Number(other.code)),
  );

  protected proceed(): void {
    // The same conditions disable the button; asked again here, they hold for whatever calls this
    // method.
    if (this.isMissing() || this.risk.isAssessing()) return;
    const [markets, sectors] = [this.markets.codes(), this.sectors.codes()];
    // Sectors come before markets in the name, each in the order in which they were marked.
    const names = [...namesOf(sectors, this.sectorUniverse()), ...namesOf(markets, this.marketUniverse())];
    // With EU and then US marked and all sectors wanted, the markets are sent as "EU,US" and the
    // sectors as an empty text, which stands for all. If no name can be made from the parts, the
    // portfolio is called by the text for global.
    void this.creation.create('conventional', {
      ...this.risk.fields(),
      geoInvestmentUniverse: markets.join(),
      investmentSectors: sectors.join(),
      rebalanceFrequency: this.selectedRebalanceFrequency(),
      modelPortfolioName: portfolioName(names) || this.texts.GLOBAL,
    });
  }
}

function namesOf(codes: readonly string[], parts: readonly UniversePart[]): readonly string[] {
  // A code without a part in the list stands for itself, so the name doesn't lose it.
  return codes.map(code => parts.find(part => part.code === code)?.label ?? code);
}
