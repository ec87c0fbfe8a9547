/*
 * Lets the customer filter the news by country and by category. For each of the two, a signal
 * holds the new choice and stays undefined until something changes; computed values show that
 * choice or else what is saved. Categories have a further fallback to those marked as default.
 * keep writes the lists that were changed and then clears the filter data of the news store.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { FeatureConfig } from '@app/config/feature-config';
import { NewsType } from '@app/constants/news';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { NewsAnnceDataStore } from '@app/stores/market-data/news/news-annce-data-store';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { NewsCountriesComponent } from '@app/widget-framework/news-countries/news-countries.component';
import { PreferenceItemBase } from '../frame/preference-item-base';
import { PreferenceItemComponent } from '../frame/preference-item.component';

const ALL_MARKETS = 'All';

/** Of what the customer wants to read in the news. */
@Component({
  selector: 'app-news-filter-preference',
  imports: [MatCheckbox, NewsCountriesComponent, PreferenceItemComponent],
  template: `
    <app-preference-item [item]="this" [title]="texts.NEWS">
      @if (hasCountries) {
        <app-news-countries [selected]="countries()" (selectedChange)="chosenCountries.set($event)" />
      }
      @if (options().length) {
        <fieldset>
          <legend class="label">{{ texts.CATEGORIES }}</legend>
          @for (category of options(); track category.id) {
            <mat-checkbox
              [checked]="selectedCategory().includes(category.id)"
              (change)="choose(category.id, $event.checked)"
            >
              {{ category.description }}
            </mat-checkbox>
          }
        </fieldset>
      }
    </app-preference-item>
  `,
  styles: `
    fieldset {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(150px, 1fr));
    }
  `,
})
export class NewsFilterPreferenceComponent extends PreferenceItemBase {
  private readonly newsAnnceDataStore = inject(NewsAnnceDataStore);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly priceMasterDataStore = inject(PriceMasterDataStore);

  /**
   * Settled once at creation; where the feature is disabled, the countries don't appear and so
   * can't be changed.
   */
  protected readonly hasCountries = !inject(CommonHelperService).isFeatureDisabledForCustomisation(
    FeatureConfig.NewsCountryFilter,
  );
  /**
   * While there are no categories, the template leaves out the whole group.
   */
  protected readonly options = computed(() => this.priceMasterDataStore.getNewsCategories());
  /** Undefined while he has changed nothing. */
  protected readonly chosenCountries = signal<readonly string[] | undefined>(undefined);
  private readonly chosenCategories = signal<readonly string[] | undefined>(undefined);
  /**
   * With ?? an empty list counts as a choice, so unticking the last country doesn't bring the
   * saved ones back on screen.
   */
  protected readonly countries = computed(() => this.chosenCountries() ?? this.saved(Preferences.NewsFilterCountry));
  protected readonly selectedCategory = computed(() => this.chosenCategories() ?? this.categoriesAtFirst());

  override keep(): void {
    const [countries, categories] = [this.chosenCountries(), this.chosenCategories()];
    // An empty array is truthy, so a list that was emptied is written too; undefined alone skips
    // the write. An untouched list therefore isn't saved, and the default categories don't turn
    // into a choice by themselves.
    if (countries) this.preferencesService.setStringPrefArray(Preferences.NewsFilterCountry, countries);
    if (categories) this.preferencesService.setStringPrefArray(Preferences.NewsFilterCategory, categories);
    // Comes after both writes, so that news filtered anew finds the new lists. It also runs when
    // neither list has changed.
    this.newsAnnceDataStore.clearAnnFilterData(NewsType.News, ALL_MARKETS);
  }

  protected choose(id: string, isChosen: boolean): void {
    // Starts from what is on display, so the first click takes the saved or default categories
    // along. With a and b ticked, unticking a leaves b, and ticking c gives a, b, c. Taking the id
    // out first keeps it from standing there twice.
    const others = this.selectedCategory().filter(other => other !== id);
    this.chosenCategories.set(isChosen ? [...others, id] : others);
  }

  private saved(preference: Preferences): readonly string[] {
    // A preference that was never set gives an empty list, so callers can use length and includes
    // without a check.
    return this.preferencesService.getPrefAsStringArray(preference) ?? [];
  }

  /** Who reads of the markets around him reads everything until he chooses. */
  private categoriesAtFirst(): readonly string[] {
    const saved = this.saved(Preferences.NewsFilterCategory);
    const market = this.userState.defaultSymbol?.exchangeCode;
    // A saved choice wins. Without one, a default symbol from a regional market returns the empty
    // list, so no box is ticked. With no default symbol the market is undefined and the default
    // categories below apply.
    if (saved.length || (market && this.priceHelperService.isRegionalMarketStock(market))) return saved;
    const categories = this.priceMasterDataStore.getNewsCategories();
    // The mark is the text '1', not a number, so the strict comparison has to be with text.
    return categories.filter(({ defaultCat }) => defaultCat === '1').map(({ id }) => id);
  }
}
