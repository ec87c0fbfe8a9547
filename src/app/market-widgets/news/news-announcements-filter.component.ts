/*
 * Holds a draft of the filter, made of language, days and countries, and hands it to the list as a
 * whole on a search. The draft fields are linked signals: they start from the list's current
 * choice and take the customer's edits until that choice changes. The search for a symbol goes its
 * own way past the draft. Results are given back by calling the methods of `componentParent`, not
 * by outputs, so a list has to fulfil `FilteredList` to use this filter.
 */
import { Component, Signal, computed, inject, input, linkedSignal } from '@angular/core';
import { SymbolSearchMode } from '@app/constants/market-screens';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { injectTexts } from '@app/core/localization/inject-texts';
import { LocalizationService } from '@app/core/localization/localization.service';
import { CLOCK } from '@app/core/platform/browser';
import { SymbolSearch } from '@app/widget-framework/component-util/symbol-search.service';
import { NewsCountriesComponent } from '@app/widget-framework/news-countries/news-countries.component';
import { DateFieldComponent } from '@app/widget-framework/shared-controls/date-field.component';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { NewsChoices } from './news-choices';
import { NewsChoice, firstNewsDay } from '@app/stores/market-data/news/news-question';

/** The list of headlines that is filtered. */
interface FilteredList {
  /**
   * Handed to the symbol search on a phone, which gets no callback.
   */
  readonly uniqueId: string;
  readonly choices: NewsChoices;
  readonly isAnnMode: Signal<boolean>;
  readonly shownSymbol: Signal<string | undefined>;
  handleSymbolNotification(symbol: SymbolReference): void;
  onClickSearch(choice: NewsChoice): void;
  resetFilteredData(): void;
}

/** What one looks for in the news beside source and category. Nothing changes in the list before "Search". */
@Component({
  selector: 'app-news-announcements-filter',
  imports: [DateFieldComponent, FIELD, NewsCountriesComponent, SelectFieldComponent],
  templateUrl: './news-announcements-filter.component.html',
  styleUrl: './news-announcements-filter.component.scss',
})
export class NewsAnnouncementsFilterComponent {
  readonly componentParent = input.required<FilteredList>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly localizationService = inject(LocalizationService);
  private readonly symbolSearch = inject(SymbolSearch);
  protected readonly texts = injectTexts();
  /**
   * Fixed when the filter is created. The default days and the test for the usual span in `search`
   * have to start from the same day, or untouched fields would pass for a choice.
   */
  protected readonly today = new Date(inject(CLOCK).now());

  private readonly choice = computed(() => this.componentParent().choices.current());
  /**
   * A choice without a language stands for that of the page, and `search` turns it back into none.
   */
  protected readonly language = linkedSignal(
    () => this.choice().language ?? this.localizationService.activeLanguageCode,
  );
  /**
   * When `choice` gives a new object, edits that weren't searched yet are dropped, here and in the
   * other linked fields, even if the new choice differs in something else.
   */
  protected readonly startDateInput = linkedSignal(() => this.choice().from ?? firstNewsDay(this.today.getTime()));
  protected readonly endDateInput = linkedSignal(() => this.choice().to ?? this.today);
  protected readonly selectedCountries = linkedSignal(() => this.choice().countries ?? []);

  protected readonly languages = this.localizationService.availableLanguages.map(value => ({
    value,
    viewValue: this.localizationService.getLongDesc(value),
  }));

  protected invokeAdvanceSymbolSearch(): void {
    const parent = this.componentParent();
    // On a phone the search is given the id of the list, elsewhere a dialog calls back with the
    // symbol. Neither is waited for.
    if (this.deviceInformationService.isMobileDevice) void this.symbolSearch.openOnPhone({}, parent.uniqueId);
    else {
      void this.symbolSearch.openDialog(SymbolSearchMode.CommonAppSearch, {}, symbol => {
        parent.handleSymbolNotification(symbol);
      });
    }
  }

  /** There he says what he reads every day. */
  protected async openPreferences(): Promise<void> {
    await this.dialogRenderService.open('newsFilterPreferences', {}, 'settings').result;
    // Comes after the wait for `result`, as what he changes in the dialog isn't there to be read
    // before.
    this.componentParent().choices.readPreferences();
  }

  /** What is as usual is left out, so that it stays as usual tomorrow. */
  protected search(): void {
    const [from, to, language] = [this.startDateInput(), this.endDateInput(), this.language()];
    // Both ends must be as usual for either to be left out. If he only moves the start back by a
    // week, today is passed on too, as the fixed end of the span he chose.
    const isUsual = isSameDay(from, firstNewsDay(this.today.getTime())) && isSameDay(to, this.today);
    // Countries are passed on even when none is chosen, then as an empty list.
    this.componentParent().onClickSearch({
      language: language === this.localizationService.activeLanguageCode ? undefined : language,
      countries: this.selectedCountries(),
      from: isUsual ? undefined : from,
      to: isUsual ? undefined : to,
    });
  }
}

function isSameDay(one: Date, other: Date): boolean {
  // Compares the days in local time and leaves out the hour, which `today` carries along: 09:00
  // and 17:30 of one day are the same.
  return one.toDateString() === other.toDateString();
}
