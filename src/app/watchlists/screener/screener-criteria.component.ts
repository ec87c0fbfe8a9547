/*
 * Collects the rules, region, countries and sector for a search and keeps them in
 * ScreenerDataStore, so they are not tied to the life of this widget. The configuration is loaded
 * on init, and the lists on offer are computed from the store. Rules and excluded countries are
 * replaced by new collections, not edited in place. Pressing the button checks the choice, starts
 * ScreenerSearch and, where there is no room for both, moves on to the page of results.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { WidgetTypes } from '@app/config/views/widget-types';
import { ListFilterConstant } from '@app/constants/filters';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ScreenerCountry } from '@app/stores/market-data/screener/region-countries';
import { ScreenerCriterion, ScreenerGroup } from '@app/stores/market-data/screener/screener-criteria';
import { ScreenerDataStore } from '@app/stores/market-data/screener/screener-data-store';
import { ScreenerSearch } from '@app/stores/market-data/screener/screener-search';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { ExplainedNameComponent } from '@app/widget-framework/shared-controls/explained-name.component';
import { injectHasRoom } from './has-room';

/** What the screener looks for, and where. Nothing is searched before the button is pressed. */
@Component({
  selector: 'app-screener-criteria',
  imports: [
    DataStateComponent,
    ExplainedNameComponent,
    FlagComponent,
    MatButton,
    MatCheckbox,
    SelectFieldComponent,
    WIDGET_FRAME,
  ],
  templateUrl: './screener-criteria.component.html',
  styleUrl: './screener-criteria.component.scss',
})
export class ScreenerCriteriaComponent extends BaseWidgetComponent {
  private readonly hasRoom = injectHasRoom();
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly screenerSearch = inject(ScreenerSearch);
  protected readonly store = inject(ScreenerDataStore);

  protected readonly all: string = ListFilterConstant.All;
  protected readonly isLoading = signal(true);
  protected readonly regions = computed(() =>
    this.store.getRegionCountryMap().map(region => ({ ...region, value: region.id, viewValue: region.desc })),
  );
  /** More than one, beside the entry for all of them. */
  protected readonly hasCountries = computed(() => (this.regions()[0]?.countries.length ?? 0) > 2);
  /**
   * Empty until the selected region is among those loaded; everything derived from the countries
   * is then empty too.
   */
  protected readonly countries = computed(
    () => this.regions().find(({ id }) => id === this.store.selectedRegion)?.countries ?? [],
  );
  /** Of the countries that are on offer. */
  protected readonly excluded = computed(() =>
    this.countries().flatMap(({ id }) => (this.store.excludedCountries.includes(id) ? id : [])),
  );
  /** The entry for all of them is none itself. */
  protected readonly hasSomeCountries = computed(() => {
    const count = this.excluded().length;
    // One is taken off for the entry that stands for all. With that entry and three countries, one
    // or two exclusions give true, none or three give false.
    return count > 0 && count < this.countries().length - 1;
  });
  /** Of the classification by which the back end looks, not those of the exchange's own. */
  protected readonly sectors = computed(() => {
    // Null, not an empty list, says that there is no choice of sector; shownGroups relies on the
    // difference.
    if (!this.store.isSingleExchange()) return null;
    return [
      { value: this.all, viewValue: this.texts.ALL_SECTORS },
      ...this.priceMasterDataStore
        .getGicsL1List()
        .map(({ code, shortDesc }) => ({ value: code, viewValue: shortDesc })),
    ];
  });

  protected override onInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    this.isLoading.set(true);
    await this.store.loadScreenerConfigData();
    this.isLoading.set(false);
  }

  /** Where there is one market only, the card for the choice among them would be empty. */
  protected shownGroups(): readonly ScreenerGroup[] {
    // On a single exchange the sectors hold at least the entry for all, so this is true there even
    // before any sector is loaded.
    const hasChoice = this.hasCountries() || !!this.sectors();
    return this.store.screenerCriteriaArray.filter(({ ID }) => hasChoice || ID !== 'DESC');
  }

  protected conditionsOf({ SUBCAT }: ScreenerCriterion) {
    const conditions = SUBCAT.map(({ ID, LABEL }) => ({ value: ID, viewValue: LABEL }));
    return [{ value: '', viewValue: this.texts.ANY }, ...conditions];
  }

  /**
   * A rule whose condition has been taken back is deleted, not kept without a value, because
   * onScreenResults takes the size of the map for the number of rules in force.
   */
  protected onScreenerRuleChange({ ID, SELECTED }: ScreenerCriterion): void {
    const rules = new Map(this.store.screenerRuleMap);
    if (SELECTED) rules.set(ID, SELECTED);
    else rules.delete(ID);
    this.store.screenerRuleMap = rules;
  }

  protected onCountryToggle({ id }: ScreenerCountry): void {
    const excluded = this.store.excludedCountries;
    // The store holds what is left out, not what is chosen: ticking a country off adds its id,
    // ticking it on removes it.
    this.store.excludedCountries = excluded.includes(id) ? excluded.filter(other => other !== id) : [...excluded, id];
  }

  /**
   * With A, B and C on offer and only B excluded, the first press brings B back and the next one
   * excludes all three. So a partial choice first becomes a full one.
   */
  protected onAllCountriesToggle(): void {
    const offered = this.countries().map(({ id }) => id);
    // Exclusions of countries that the selected region doesn't offer are kept as they are.
    const others = this.store.excludedCountries.filter(id => !offered.includes(id));
    const mayExclude = !this.excluded().length;
    this.store.excludedCountries = mayExclude ? [...others, ...offered.filter(id => id !== this.all)] : others;
  }

  protected onScreenResults(): void {
    const { screenerRuleMap, selectedCountries } = this.store;
    // Without a rule the earlier search is cleared as well; a missing country only brings the
    // message and leaves the earlier search alone.
    if (!screenerRuleMap.size) {
      this.showSnackBar(this.texts.SCREENER_ERROR_TEXT, 'snack-fail');
      this.screenerSearch.clear();
    } else if (this.hasCountries() && !selectedCountries.length) {
      this.showSnackBar(this.texts.CHOOSE_A_COUNTRY, 'snack-fail');
    } else {
      // The search has to start before the navigation: the results look at its state when they
      // open, and ask for a page themselves unless one is awaited.
      this.screenerSearch.start();
      if (!this.hasRoom()) void this.navigationService.navigateToChildView(WidgetTypes.ScreenerResults);
    }
  }

  protected onScreenerReset(): void {
    this.screenerSearch.clear();
    this.store.resetScreenerConfigData();
  }
}
