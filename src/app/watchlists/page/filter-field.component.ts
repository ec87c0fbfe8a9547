import { Component, ElementRef, computed, input, output, signal, viewChild } from '@angular/core';
import { MatAutocompleteModule, MatAutocompleteSelectedEvent } from '@angular/material/autocomplete';
import { wildCardSearch } from '@app/core/formatting/text-display';
import { FlagComponent } from '@app/widget-framework/cells/images/flag.component';
import { IconComponent } from '@app/widget-framework/icon/icon.component';
import { FilterOption } from '../rows/market-filters';

/** Narrows a market by one of its parts. What is chosen stands in the field; typing finds another one. */
@Component({
  selector: 'app-filter-field',
  imports: [FlagComponent, IconComponent, MatAutocompleteModule],
  template: `
    <label class="input input--small" matAutocompleteOrigin #origin="matAutocompleteOrigin">
      <input
        #field
        type="text"
        autocomplete="off"
        spellcheck="false"
        [attr.aria-label]="label()"
        [placeholder]="selectedName()"
        [matAutocomplete]="list"
        [matAutocompleteConnectedTo]="origin"
        (input)="typed.set(field.value)"
        (blur)="clear()"
      />
      <app-icon name="chevron-down icon--small muted" />
    </label>
    <mat-autocomplete #list="matAutocomplete" panelWidth="220px" autoActiveFirstOption (optionSelected)="take($event)">
      @for (option of found(); track option.id) {
        <mat-option [value]="option.id" (mousedown)="$event.preventDefault()">
          @if (option.flag; as flag) {
            <app-flag class="me-1" [code]="flag" />
          }
          {{ option.name }}
        </mat-option>
      }
    </mat-autocomplete>
  `,
  styles: `
    :host {
      display: block;
      width: 130px;
    }
    input:not(:focus)::placeholder {
      color: var(--text-1);
    }
  `,
})
export class FilterFieldComponent {
  readonly label = input.required<string>();
  readonly options = input.required<readonly FilterOption[]>();
  readonly selected = input<string>();
  readonly chosen = output<string>();

  protected readonly typed = signal('');
  protected readonly found = computed(() => wildCardSearch(this.options(), this.typed(), 'name'));
  protected readonly selectedName = computed(
    () => this.options().find(({ id }) => id === this.selected())?.name ?? this.label(),
  );
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected take({ option }: MatAutocompleteSelectedEvent): void {
    this.chosen.emit(option.value as string);
    this.clear();
  }

  protected clear(): void {
    this.field().nativeElement.value = '';
    this.typed.set('');
  }
}
