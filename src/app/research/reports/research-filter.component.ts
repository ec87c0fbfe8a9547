/*
 * Shows the filter of the report search and passes on what the customer changes, without keeping a
 * filter itself. Each change goes through choose, which emits a whole new filter; the parent has
 * to hand it back as input before the fields show it. Searching and clearing are separate events
 * without data, so the parent must hold the latest filter. The filter being edited and the one
 * last searched are two inputs, because the summary must describe the list as it stands.
 */
import { Component, ElementRef, computed, inject, input, output, viewChild } from '@angular/core';
import { MatFormField } from '@angular/material/form-field';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import { injectTexts } from '@app/core/localization/inject-texts';
import { CLOCK } from '@app/core/platform/browser';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { SearchFormComponent } from '@app/widget-framework/shared-controls/search-form.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { WidgetSymbolSearchComponent } from '@app/widget-framework/symbol-search-field/widget-symbol-search.component';
import { CategoryEntry, allOf, namesOf, tick } from './category-choice';
import { ALL_MARKETS, ReportFilter, usualDays } from './report-filter';

/** What one looks for among the reports. */
@Component({
  selector: 'app-research-filter',
  imports: [
    IconButtonComponent,
    MatFormField,
    MatOption,
    MatSelect,
    MatSelectTrigger,
    SearchFormComponent,
    SelectFieldComponent,
    WidgetSymbolSearchComponent,
  ],
  template: `
    <app-search-form
      [span]="span()"
      [maxDay]="usual().toDate"
      [summary]="searchedText()"
      (spanChange)="choose({ span: { fromDate: span().fromDate, toDate: span().toDate, ...$event } })"
      (searched)="searched.emit()"
      (cleared)="cleared.emit()"
    >
      @if (categories().length) {
        <div firstField class="field">
          <span class="label" id="reportCategories">{{ texts.CATEGORIES }}</span>
          <mat-form-field>
            <mat-select
              multiple
              aria-labelledby="reportCategories"
              [placeholder]="texts.CATEGORIES"
              [value]="ticked()"
              (selectionChange)="onChangeCategory($event.value)"
            >
              <mat-select-trigger>{{ summary() }}</mat-select-trigger>
              @for (category of categories(); track category.id) {
                <mat-option class="strong" [value]="category.id">{{ category.longDesc }}</mat-option>
                @for (part of category.parts; track part.id) {
                  <mat-option class="part" [value]="part.id">{{ part.longDesc }}</mat-option>
                }
              }
            </mat-select>
          </mat-form-field>
        </div>
      }
      <div firstField class="field">
        <span class="label">{{ texts.SYMBOL }}</span>
        <div class="symbol">
          <app-widget-symbol-search #search [stockObj]="stock()" />
          @if (stock(); as chosen) {
            <button
              type="button"
              appIconButton="uni-close icon--small"
              [aria-label]="texts.REMOVE + ': ' + chosen.symbolCode"
              (click)="forgetSymbol()"
            ></button>
          }
        </div>
      </div>
      @if (!filter().symbol) {
        <app-select-field
          firstField
          [label]="texts.EXCHANGE"
          [options]="exchanges()"
          [value]="filter().exchange"
          (valueChange)="choose({ exchange: $event })"
        />
      }
    </app-search-form>
  `,
  styles: `
    .symbol {
      display: flex;
      align-items: center;
      min-height: var(--h-control);
    }
    app-widget-symbol-search {
      flex: 1 1 0;
      min-width: 0;
    }
    ::ng-deep .mat-mdc-option.part {
      padding-inline-start: var(--sp-6);
    }
  `,
})
export class ResearchFilterComponent {
  readonly filter = input.required<ReportFilter>();
  /** What the list shows now. */
  readonly searchedFilter = input.required<ReportFilter>();
  /**
   * While this is empty the field for categories is not shown.
   */
  readonly categories = input.required<readonly CategoryEntry[]>();
  readonly markets = input.required<readonly string[]>();
  readonly filterChange = output<ReportFilter>();
  readonly searched = output();
  readonly cleared = output();

  protected readonly texts = injectTexts();
  private readonly clock = inject(CLOCK);
  private readonly exchangeDataStore = inject(ExchangeDataStore);

  /**
   * Reads the element, as the reference would otherwise give the component, and the focus needs
   * the DOM. The field stands outside any condition of this template, so the required query finds
   * it.
   */
  private readonly symbolField = viewChild.required<unknown, ElementRef<HTMLElement>>('search', { read: ElementRef });

  /** Of the day on which one searches: the page may stand open overnight. */
  protected readonly usual = computed(() => {
    // Read just for the dependency: without it a new filter would not make the days be worked out
    // again.
    this.filter();
    return usualDays(this.clock.now());
  });
  /**
   * Where no days are chosen, the fields show the usual ones. Changing one day then fixes the
   * other as well, since the template emits both.
   */
  protected readonly span = computed(() => this.filter().span ?? this.usual());
  /**
   * Undefined ticks everything, whereas an empty list ticks nothing.
   */
  protected readonly ticked = computed(() => this.filter().categories ?? allOf(this.categories()));
  /**
   * namesOf gives undefined if everything is ticked, and an empty text if nothing is. Only the
   * first may read as all, hence ?? and not ||.
   */
  protected readonly summary = computed(() => namesOf(this.categories(), this.ticked()) ?? this.texts.ALL);
  /** For the line of a phone. */
  protected readonly searchedText = computed(() => {
    // Taken from the last search, so choices not yet searched for do not alter the line.
    const { categories, symbol } = this.searchedFilter();
    const name = symbol && symbolName(this.exchangeDataStore.getOrAddStock(symbol).live());
    // Parts without a text drop out together with their separator: no symbol, no choice of
    // categories, or all of them ticked.
    return [name, categories && namesOf(this.categories(), categories)].filter(Boolean).join(' · ');
  });
  /**
   * The entry for all markets comes first; reportQuestion later replaces its value by the whole
   * list of markets.
   */
  protected readonly exchanges = computed(() => [
    { value: ALL_MARKETS, viewValue: this.texts.ALL },
    ...this.markets().map(code => {
      const { dispExgCode } = this.exchangeDataStore.getOrAddExchange(code);
      // An empty display code also gives way to the plain code, so no option is without a name.
      return { value: code, viewValue: dispExgCode || code };
    }),
  ]);
  protected readonly stock = computed(() => {
    // Without a symbol this is null, which also hides the button for removing it.
    const { symbol } = this.filter();
    return symbol ? this.exchangeDataStore.getOrAddStock(symbol) : null;
  });

  protected choose(change: Partial<ReportFilter>): void {
    // Fields not named in the change keep their value. A field named with undefined is
    // overwritten, which is how the symbol is removed.
    this.filterChange.emit({ ...this.filter(), ...change });
  }

  /** The button goes with the symbol, so the focus moves to the field. */
  protected forgetSymbol(): void {
    // The exchange in the filter stays as it was, so its field comes back with the earlier choice.
    this.choose({ symbol: undefined });
    // Takes the first input or button within the search field, and does nothing if there is
    // neither.
    this.symbolField().nativeElement.querySelector<HTMLElement>('input, button')?.focus();
  }

  protected onChangeCategory(ticked: readonly string[]): void {
    // The select reports the new list with one id added or gone; tick compares it with the former
    // list to find that id. Unticking 1/11 among 1, 1/11 and 1/12 also removes 1 and leaves 1/12.
    this.choose({ categories: tick(this.categories(), this.ticked(), ticked) });
  }
}
