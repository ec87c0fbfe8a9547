import { computed, inject, signal } from '@angular/core';
import { FeatureConfig } from '@app/config/feature-config';
import { NewsType } from '@app/constants/news';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { compareArrays } from '@app/core/formatting/values';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { NewsChoice, NewsPlace } from '@app/stores/market-data/news/news-question';

const USUAL = '1';
const nothing: readonly string[] = [];

/** What a customer wants of the news in one widget. To be made where injection is possible. */
export class NewsChoices {
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  /** Only news of all markets are chosen by country, where the institution offers that. */
  readonly hasCountries = computed(
    () =>
      this.place()?.type === NewsType.MarketNews &&
      !this.commonHelperService.isFeatureDisabledForCustomisation(FeatureConfig.NewsCountryFilter),
  );
  /** These two are kept for the next time, and can be set among the preferences too. */
  private readonly categories = signal(nothing);
  private readonly countries = signal(nothing);
  private readonly chosen = signal<NewsChoice>({});

  readonly current = computed((): NewsChoice => ({
    categories: this.usualCategories(),
    ...this.chosen(),
    countries: this.hasCountries() ? this.countries() : nothing,
  }));
  /** Beyond what is kept: only that can be taken back here. */
  readonly isFiltered = computed(() => Object.values(this.chosen()).some(isChosen));

  constructor(private readonly place: () => NewsPlace | undefined) {
    this.readPreferences();
  }

  /** What he has set since then replaces what he had chosen here. */
  readPreferences(): void {
    const read = (preference: Preferences) => this.preferenceService.getPrefAsStringArray(preference) ?? nothing;
    const categories = read(Preferences.NewsFilterCategory);
    if (!compareArrays(categories, this.categories(), true))
      this.chosen.update(({ categories: _, ...others }) => others);
    this.categories.set(categories);
    this.countries.set(read(Preferences.NewsFilterCountry));
  }

  /** For this widget, as long as it stands. */
  choose(choice: Omit<NewsChoice, 'countries'>): void {
    this.chosen.update(chosen => ({ ...chosen, ...choice }));
  }

  /** Countries and categories of the news of all markets are kept for next time, on all devices. */
  search({ countries = nothing, ...choice }: NewsChoice): void {
    this.choose(choice);
    if (!this.hasCountries()) return;
    this.preferenceService.setStringPrefArray(Preferences.NewsFilterCategory, this.current().categories ?? nothing);
    this.preferenceService.setStringPrefArray(Preferences.NewsFilterCountry, countries);
    this.readPreferences();
    void this.preferenceService.saveNow();
  }

  /** Back to what is kept. */
  reset(): void {
    this.chosen.set({});
  }

  /** The news of companies of the world's markets are many: at first only the most important kinds are shown. */
  private usualCategories(): readonly string[] {
    const [place, saved] = [this.place(), this.categories()];
    const isForeign =
      place?.type === NewsType.CompanyNews && !this.priceHelperService.isRegionalMarketStock(place.symbol[0]);
    if (saved.length || !isForeign) return saved;
    const categories = this.priceMasterDataStore.getNewsCategories();
    return categories.filter(({ defaultCat }) => defaultCat === USUAL).map(({ id }) => id);
  }
}

function isChosen(value: unknown): boolean {
  return Array.isArray(value) ? value.length > 0 : !!value;
}
