/*
 * Prepares what the filter panel of a product list offers: groups of check boxes, sliders for
 * ranges, a maturity filter and lists of codes. All of it is computed from the state in
 * ProductFilters, which the list page provides, so the panel and the page work on the same
 * choices. Options come from the published filters, their limits and counts from the bounds, and
 * the names of codes from the master data. Whatever has nothing to choose from is left out.
 */
import { Component, computed, inject } from '@angular/core';
import { InstConfigKey } from '@app/constants/institution-config-keys';
import { InvestmentKind } from '@app/constants/investment-store';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { FilterCategory } from '@app/stores/store-lists/store-screener-file';
import { StoreWatchListDataStore } from '@app/stores/store-lists/store-watch-list-data-store';
import { DataStateComponent } from '@app/widget-framework/data-state/data-state.component';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { SelectFieldComponent, SelectOption } from '@app/widget-framework/shared-controls/select-field.component';
import { bondCount } from './bond-counts';
import { CodeFilter, categoryNames, codeFiltersOf } from './filter-choices';
import { ProductFilters } from './product-filters.service';
import { ProductPages } from './product-pages.service';
import { RangeFilterComponent } from './range-filter.component';
import { boundsFor, rangeRule } from './range-rules';
import { StoreWatchlistFilterCheckBoxComponent } from './store-watchlist-filter-check-box.component';

/**
 * The shape that records of different master data segments are read as; which of the texts is
 * there depends on the segment.
 */
interface DescribedCode {
  readonly id: string;
  readonly description?: string;
  /** Of a provider. */
  readonly shortDesc?: string;
}

/** Type of the counts that tell how many products there are in a currency. */
const CURRENCY = '_currency';
const MATURITY = '_maturity';
const MIN_INVEST = '_minInvest';

/** The filters of a list of products. Which of them there are is published for each list. */
@Component({
  selector: 'app-store-watchlist-filter',
  imports: [
    DataStateComponent,
    DateFieldComponent,
    RangeFilterComponent,
    SelectFieldComponent,
    StoreWatchlistFilterCheckBoxComponent,
  ],
  templateUrl: './store-watchlist-filter.component.html',
  styleUrl: './store-watchlist-filter.component.scss',
})
export class StoreWatchlistFilterComponent {
  protected readonly filters = inject(ProductFilters);
  private readonly instConfigService = inject(InstConfigService);
  private readonly masterDataStore = inject(PriceMasterDataStore);
  private readonly pages = inject(ProductPages);
  private readonly store = inject(StoreWatchListDataStore);
  protected readonly texts = injectTexts();

  /**
   * The order of the keys in categoryNames is the order of the groups on the page. A category
   * without options disappears together with its heading.
   */
  protected readonly groups = computed(() =>
    (Object.keys(categoryNames) as FilterCategory[])
      .map(category => ({ category, name: this.texts[categoryNames[category]], items: this.itemsOf(category) }))
      .filter(({ items }) => items.length),
  );
  /**
   * A slider needs both a rule for its column and a published range. A column that lacks either,
   * or for which boundsFor gives nothing, adds an empty array, which flatMap drops.
   */
  protected readonly ranges = computed(() =>
    this.moreFilters().flatMap(column => {
      const rule = rangeRule(column);
      const range = this.filters.bounds().minMaxValues.find(({ id }) => id === column);
      // The cap can only lower the upper end: a published maximum of 5,000,000 with a cap of
      // 100,000 ends at 100,000, while a maximum of 50,000 stays.
      const bounds = rule && range && boundsFor(rule, range.min, Math.min(range.max, this.highestOf(column)));
      return bounds ? { column, rule, bounds } : [];
    }),
  );
  protected readonly hasMaturity = computed(() => this.moreFilters().includes(MATURITY));
  /**
   * Each list begins with the entry for all, so more than two options means at least two real
   * ones. With a single code there would be nothing to choose.
   */
  protected readonly lists = computed(() =>
    codeFiltersOf(this.filters.list().type)
      .map(filter => ({ ...filter, options: this.optionsOf(filter) }))
      .filter(({ options }) => options.length > 2),
  );

  /** A few funds for the very rich would leave everybody else a corner of the slider. */
  private highestOf(column: string): number {
    const isCapped = column === MIN_INVEST && this.filters.list().kind === InvestmentKind.FUNDS;
    const cap = isCapped ? this.instConfigService.getInstConfigurations(InstConfigKey.MaxOfMinInvestValue) : undefined;
    // An absent, zero or unreadable setting gives Infinity, which leaves the published maximum as
    // it is when the smaller of the two is taken.
    return Number(cap) || Infinity;
  }

  private moreFilters(): readonly string[] {
    return Object.keys(this.filters.filters()?.MORE_FILTERS ?? {});
  }

  private itemsOf(category: FilterCategory) {
    // A category in which nothing has been chosen has no entry yet, so it counts as an empty
    // choice.
    const chosen = this.filters.choices().options[category] ?? [];
    const counts = this.filters.bounds().countValues;
    const areBonds = this.filters.list().kind === InvestmentKind.FIXED_INCOME;
    return (this.filters.filters()?.[category].options ?? []).map(({ ID: id, label = '' }) => ({
      id,
      label,
      ...(category === 'RISK' && { number: id }),
      isSelected: chosen.includes(id),
      count: areBonds ? bondCount(counts, category, id) : undefined,
    }));
  }

  private optionsOf({ segment }: CodeFilter): readonly SelectOption<string>[] {
    const options = segment
      ? this.masterDataStore.metaSegments.get(segment).map(record => {
          // The first text that exists is used: the description, then the short one, then the bare
          // id, so no option is left without a text.
          const { id, shortDesc, description = shortDesc ?? id } = record as DescribedCode;
          return { value: id, viewValue: description };
        })
      : this.currencies().map(value => ({ value, viewValue: value }));
    return [{ value: '', viewValue: this.texts.ALL }, ...options];
  }

  /** Of all products of the list; where nobody has counted them, of those that have arrived. */
  private currencies(): readonly string[] {
    // Read before the return so that the computed lists depend on the rows in either case, even
    // though the value itself is not used.
    this.pages.rows(); // bring theirs
    const counted = this.filters.bounds().countValues.filter(({ type }) => type === CURRENCY);
    return counted.length ? counted.map(({ id }) => id) : this.store.currencyList;
  }
}
