/*
 * Keeps what the search fields say in one signal, `chosen`, and emits it as request terms once a
 * search is started. Changes made through `choose` are merged into that signal and reach nobody
 * until `filterCorporateActions` runs `termsOf` over it. The exchanges and symbols on offer come
 * from the customer's holdings, the events from a fixed list named by the master data.
 */
import { Component, computed, inject, input, linkedSignal, output, viewChild } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { CorporateActionParticipation } from '@protocol/codes/corporate-actions';
import { AllOption, ListFilterConstant } from '@app/constants/filters';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { ChoiceFieldComponent } from '@app/widget-framework/shared-controls/choice-field.component';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import {
  CorporateActionTerms,
  EventChoice,
  SymbolSearch,
  corporateActionEvents,
  firstChoice,
  termsOf,
} from './corporate-action-terms';

const { All } = ListFilterConstant;

/** By what events of companies are searched. Nothing counts before "Search" is pressed. */
@Component({
  selector: 'app-corporate-actions-filter',
  imports: [ChoiceFieldComponent, IconComponent, MatTooltip, SearchFormComponent, SelectFieldComponent],
  templateUrl: './corporate-actions-filter.component.html',
})
export class CorporateActionsFilterComponent {
  readonly historyMode = input(false);
  readonly filterCorporateActionsEmitter = output<CorporateActionTerms>();

  private readonly clock = inject(CLOCK);
  private readonly portfolioDataStore = inject(PortfolioDataStore);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  protected readonly texts = injectTexts();
  private readonly form = viewChild.required(SearchFormComponent);

  /** Begins anew with each of the two lists. */
  readonly chosen = linkedSignal(() => firstChoice(this.historyMode(), this.clock.now()));
  /**
   * The past reaches back one year, the future begins today: on 21 May 2026 the earliest day is 21
   * May 2025 for history and 21 May 2026 otherwise.
   */
  protected readonly minAllowedDate = computed(() => {
    const day = new Date(this.clock.now());
    if (this.historyMode()) day.setFullYear(day.getFullYear() - 1);
    return day;
  });
  /**
   * History ends today; null leaves the coming events without a last day.
   */
  protected readonly maxAllowedDate = computed(() => (this.historyMode() ? new Date(this.clock.now()) : null));

  protected readonly caTypeList = computed(() => [
    { value: All, viewValue: this.texts.ALL },
    { value: CorporateActionParticipation.Mandatory, viewValue: this.texts.MANDATORY },
    { value: CorporateActionParticipation.Voluntary, viewValue: this.texts.VOLUNTARY },
  ]);
  /**
   * The values are strings because `selectedCAEvent` is one. An event that the master data has no
   * name for gets an empty text.
   */
  protected readonly caEventList = computed(() => [
    { value: All, viewValue: this.texts.ALL },
    ...corporateActionEvents.map(event => ({
      value: String(event),
      viewValue: this.priceMasterDataStore.getCorporateActionType(event) ?? '',
    })),
  ]);
  protected readonly searchTypes = computed(() => [
    { value: 'exchange' as const, viewValue: this.texts.EXCHANGE },
    { value: 'symbol' as const, viewValue: this.texts.SYMBOL },
  ]);
  private readonly holdings = computed(() => this.portfolioDataStore.getHoldingList(AllOption.All));
  readonly exchangeList = computed(() => this.optionsOf(this.holdings().map(({ exchange }) => [exchange, exchange])));
  /**
   * `||` rather than `??`, so that an empty name gives way to the code as well.
   */
  readonly symbolList = computed(() =>
    this.optionsOf(
      this.holdings().map(({ symbol, stockObject }) => [symbol, symbolName(stockObject ?? undefined) || symbol]),
    ),
  );

  setInitialFilterValues(): void {
    // Needed beside the linked signal, which starts over by itself only when a signal it reads
    // changes. Here the fields are reset within the same list, with the days counted from the
    // present moment.
    this.chosen.set(firstChoice(this.historyMode(), this.clock.now()));
  }

  filterCorporateActions(): void {
    this.filterCorporateActionsEmitter.emit(termsOf(this.chosen()));
  }

  /** Phones show the fields only when they are asked for. */
  toggle(): void {
    this.form().toggle();
  }

  /**
   * Makes a new object, since a signal tells its readers nothing when the same one is set again.
   */
  protected choose(change: Partial<EventChoice>): void {
    this.chosen.update(chosen => ({ ...chosen, ...change }));
  }

  /** Only one of the two counts. */
  protected searchBy(selectedSearchType: SymbolSearch): void {
    // `termsOf` drops the search type but sends both codes. Without setting both to `All`, a
    // symbol chosen earlier would still narrow a search by exchange.
    this.choose({ selectedSearchType, selectedExchangeCode: All, selectedSymbolCode: All });
  }

  /**
   * The order matters: the emitted terms are read from `chosen`, so the first values must be in
   * place before.
   */
  protected reset(): void {
    this.setInitialFilterValues();
    this.filterCorporateActions();
  }

  /** Each code once, with its name. */
  private optionsOf(held: readonly (readonly [code: string, name: string])[]) {
    // For a repeated code the map keeps its first place but its last name: A/x, B/y, A/z become
    // A/z, B/y.
    const options = [...new Map(held)].map(([value, viewValue]) => ({ value, viewValue }));
    return [{ value: All as string, viewValue: this.texts.ALL }, ...options];
  }
}
