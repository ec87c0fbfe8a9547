/*
 * Lets the user tick countries in a list that a search text narrows. The ticked codes belong to
 * the parent: each change emits a new list through `selectedChange`, and the count in the
 * placeholder follows once the parent hands that list back as `selected`. The countries come from
 * the store, which is asked on construction and again on retry, and they are listed only when
 * their state is `there`.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { CommonDataTokens } from '@protocol/codes/common-data';
import { injectTexts } from '@app/core/localization/inject-texts';
import { NewsAnnceDataStore, NewsFilterCountry } from '@app/stores/market-data/news/news-annce-data-store';
import { DataStateComponent } from '../data-state/data-state.component';
import { FIELD } from '../shared-controls/field.component';

/** The countries of which a customer wants to read, with a field to find them; none stands for all. */
@Component({
  selector: 'app-news-countries',
  imports: [DataStateComponent, FIELD, MatCheckbox],
  template: `
    <app-field [label]="texts.COUNTRY">
      <input
        appInput
        autocomplete="off"
        [placeholder]="selected().length + ' ' + texts.SELECTED"
        [(appText)]="lastFilter"
      />
    </app-field>
    <div class="options">
      @for (country of filteredOptions(); track country.countryCode) {
        <mat-checkbox
          [checked]="selected().includes(country.countryCode)"
          (change)="onSelection(country, $event.checked)"
        >
          {{ country.countryName }}
        </mat-checkbox>
      }
    </div>
    <app-data-state [state]="state()" [isLine]="true" (retry)="requestCountries()" />
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(150px, 1fr));
      max-height: 120px;
      margin-top: var(--sp-1);
      overflow-y: auto;
    }
  `,
  host: { role: 'group', '[attr.aria-label]': 'texts.COUNTRIES' },
})
export class NewsCountriesComponent {
  /** By their codes. */
  readonly selected = input.required<readonly string[]>();
  readonly selectedChange = output<readonly string[]>();

  private readonly newsAnnceDataStore = inject(NewsAnnceDataStore);
  protected readonly texts = injectTexts();
  protected readonly lastFilter = signal('');
  protected readonly state = computed(() =>
    this.newsAnnceDataStore.countries.stateOf(CommonDataTokens.newsCountryList),
  );
  /**
   * Reading `state` here makes the list appear as soon as the countries arrive. An empty text is
   * part of every name and so hides nothing; "land" keeps Finland and Poland. Countries filtered
   * out of sight stay selected, because `onSelection` works on `selected` and not on what is
   * shown.
   */
  protected readonly filteredOptions = computed(() => {
    const text = this.lastFilter().toLowerCase();
    const countries = this.state() === 'there' ? this.newsAnnceDataStore.filteredNewsCountryList : [];
    return countries.filter(({ countryName }) => countryName.toLowerCase().includes(text));
  });

  constructor() {
    this.requestCountries();
  }

  protected requestCountries(): void {
    this.newsAnnceDataStore.requestNewsFilterCountryList();
  }

  protected onSelection({ countryCode }: NewsFilterCountry, isSelected: boolean): void {
    // The code is taken out first in either case, so that it can't be in the list twice. With
    // `['AE', 'SA']`, ticking `EG` emits `['AE', 'SA', 'EG']`, and unticking `AE` emits `['SA']`.
    // The input array itself is left as it was.
    const others = this.selected().filter(code => code !== countryCode);
    this.selectedChange.emit(isSelected ? [...others, countryCode] : others);
  }
}
