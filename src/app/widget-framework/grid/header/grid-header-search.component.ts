/*
 * Holds the value of one column's search field and hands it to the grid's owner together with the
 * column's field name. Typed text, a chosen entry, a date and clearing all end in the same search,
 * which sends what searchValue holds, so the value must be set before it. The typed text is kept
 * apart because it only narrows the list of entries.
 */
import { Component, ElementRef, computed, inject, input, signal } from '@angular/core';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { MatDatepicker, MatDatepickerInput, MatDatepickerToggle } from '@angular/material/datepicker';
import { Column } from 'ag-grid-community';
import { InputFieldType } from '@app/constants/grids';
import { injectTexts } from '@app/core/localization/inject-texts';
import { calendarTexts } from '../../shared-controls/calendar-texts';
import { IconButtonComponent } from '../../shared-controls/icon-button.component';
import { SearchEntry, describedColumn } from '../grid-column';
import { GridContext } from '../grid-owner';

/** The search field in the header of a column with a `searchField`; the owner gets its value by `searchColumn`. */
@Component({
  selector: 'app-grid-header-search',
  imports: [
    IconButtonComponent,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatDatepicker,
    MatDatepickerInput,
    MatDatepickerToggle,
    MatOption,
  ],
  providers: [calendarTexts],
  templateUrl: './grid-header-search.component.html',
  styleUrl: './grid-header-search.component.scss',
  host: { '(click)': '$event.stopPropagation()', '(keydown)': 'keepKey($event)' },
})
export class GridHeaderSearchComponent {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly texts = injectTexts();

  readonly column = input.required<Column>();
  readonly context = input.required<GridContext>();

  readonly searchValue = signal<string | Date>('');
  /** What the typed text leaves of the column's entries. */
  readonly filteredMasterDataList = computed<readonly SearchEntry[]>(() => {
    // Upper and lower case count as the same: "en" keeps "Energy" and drops "Banks". With nothing
    // typed all entries stay.
    const typed = this.typed().toLowerCase();
    return this.entries().filter(({ label }) => label.toLowerCase().includes(typed));
  });

  protected readonly kinds = InputFieldType;
  protected readonly kind = computed(() => this.described().searchField ?? InputFieldType.None);
  private readonly described = computed(() => describedColumn(this.column()));
  private readonly entries = computed(() => this.described().searchEntries ?? []);
  private readonly typed = signal('');

  onHeaderSeacrh(_event: Event): void {
    this.search();
  }

  /**
   * Does not ask the owner; typing only prepares the value and the list.
   */
  filterAutoCompleteList(text: string): void {
    this.searchValue.set(text);
    this.typed.set(text);
  }

  autoCompleteSelectionChange(label: string): void {
    this.searchValue.set(label);
    this.search();
  }

  /**
   * Sends searchValue as it stands, so the date has to be in it before this is called.
   */
  onSelectedDateChange(): void {
    this.search();
  }

  /**
   * Both signals are emptied, or the list would stay narrowed by the old text. The owner is then
   * asked with an empty text, which ends its search.
   */
  clear(): void {
    this.searchValue.set('');
    this.typed.set('');
    this.search();
  }

  /** The grid learns only of the Tab that leaves the last field of its header: it leads past the rows. */
  protected keepKey(event: KeyboardEvent): void {
    const { key, shiftKey, target } = event;
    // Looked up at each key press, over the search fields of all columns in this header. Outside
    // an .ag-header nothing is found, and each key is stopped.
    const fields = this.element.closest('.ag-header')?.querySelectorAll('app-grid-header-search :is(input, button)');
    const isLast = !!fields && [...fields].at(-1) === target;
    if (key !== 'Tab' || shiftKey || !isLast) event.stopPropagation();
  }

  private search(): void {
    const column = this.column();
    // A column without a field goes by its id, as it does when the header sorts.
    const field = column.getColDef().field ?? column.getColId();
    this.context().componentParent?.searchColumn?.(field, this.searchValue());
  }
}
