import { computed, inject, signal } from '@angular/core';
import { FeatureConfig } from '@app/config/feature-config';
import { NewsType } from '@app/constants/news';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { NewsChoice, NewsPlace } from './news-question';

const USUAL = '1';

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
  private readonly savedCategories = signal(this.read(Preferences.NewsFilterCategory));
  private readonly savedCountries = this.read(Preferences.NewsFilterCountry);
  private readonly chosen = signal<NewsChoice>({});

  readonly current = computed((): NewsChoice => {
    const { categories = this.usualCategories(), countries = this.savedCountries, ...others } = this.chosen();
    return { ...others, categories, countries: this.hasCountries() ? countries : [] };
  });
  readonly isFiltered = computed(() => {
    const { categories } = this.chosen();
    const { categories: _, ...others } = this.current();
    return [categories, ...Object.values(others)].some(isChosen);
  });

  constructor(private readonly place: () => NewsPlace | undefined) {}

  /** For this widget, as long as it stands. */
  choose(choice: NewsChoice): void {
    this.chosen.update(chosen => ({ ...chosen, ...choice }));
  }

  /** Countries and categories that were searched for are kept for the next time. */
  search(choice: NewsChoice): void {
    this.choose(choice);
    this.keep();
  }

  reset(): void {
    this.chosen.set({ categories: undefined, countries: [] });
    this.savedCategories.set([]);
    this.keep();
  }

  /** News of the world's markets are many: of their symbols only the most important ones are shown at first. */
  private usualCategories(): readonly string[] {
    const [place, saved] = [this.place(), this.savedCategories()];
    const isForeign =
      place?.type === NewsType.CompanyNews && !this.priceHelperService.isRegionalMarketStock(place.symbol[0]);
    if (saved.length || !isForeign) return saved;
    const categories = this.priceMasterDataStore.getNewsCategories();
    return categories.filter(({ defaultCat }) => defaultCat === USUAL).map(({ id }) => id);
  }

  private read(preference: Preferences): readonly string[] {
    return this.preferenceService.getPrefAsStringArray(preference) ?? [];
  }

  private keep(): void {
    if (this.place()?.type === NewsType.Ann) return;
    const { categories = this.savedCategories(), countries = [] } = this.chosen();
    this.preferenceService.setStringPrefArray(Preferences.NewsFilterCategory, categories);
    if (this.hasCountries()) this.preferenceService.setStringPrefArray(Preferences.NewsFilterCountry, countries);
    void this.preferenceService.saveNow();
  }
}

function isChosen(value: unknown): boolean {
  return Array.isArray(value) ? value.length > 0 : !!value;
}
