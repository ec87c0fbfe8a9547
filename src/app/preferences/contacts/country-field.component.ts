import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { FIELD } from '@app/widget-framework/shared-controls/field.component';

/** A country by its name, with suggestions while it is typed. */
@Component({
  selector: 'app-country-field',
  imports: [FIELD, MatAutocompleteModule],
  template: `
    <app-field [label]="label()">
      <input
        appInput
        autocomplete="off"
        [id]="fieldId()"
        [(appText)]="text"
        [matAutocomplete]="list"
        (blur)="leave()"
      />
    </app-field>
    <mat-autocomplete #list="matAutocomplete" (optionSelected)="choose($event.option.value)">
      @for (country of filteredCountries(); track country.code) {
        <!-- A press leaves the focus in the field, which would change the list under the pointer when it is left. -->
        <mat-option [value]="country.name" (mousedown)="$event.preventDefault()">{{ country.name }}</mat-option>
      }
    </mat-autocomplete>
  `,
})
export class CountryFieldComponent {
  readonly label = input.required<string>();
  readonly fieldId = input.required<string>();
  /** Empty when there is none. */
  readonly country = input.required<string>();
  readonly countryChange = output<string>();

  private readonly priceMasterDataStore = inject(PriceMasterDataStore);
  private readonly countries = computed(() =>
    Object.entries(this.priceMasterDataStore.getCountryMeta() ?? {})
      .map(([code, name]) => ({ code, name }))
      .sort((one, other) => one.name.localeCompare(other.name)),
  );

  private readonly name = computed(() => {
    const code = this.country();
    return this.countries().find(country => country.code === code)?.name ?? code;
  });
  protected readonly text = linkedSignal(() => this.name());
  protected readonly filteredCountries = computed(() => {
    const text = this.text().trim().toLowerCase();
    if (text === this.name().toLowerCase()) return this.countries();
    return this.countries().filter(({ name }) => name.toLowerCase().includes(text));
  });

  protected choose(name: string): void {
    const code = this.countries().find(country => country.name === name)?.code;
    if (code !== undefined) this.countryChange.emit(code);
  }

  /** Whoever has typed a whole name means that country; what names none gives way to the one that was chosen. */
  protected leave(): void {
    const text = this.text().trim().toLowerCase();
    const country = this.countries().find(({ name }) => name.toLowerCase() === text);
    if (country || !text) this.countryChange.emit(country?.code ?? '');
    else this.text.set(this.name());
  }
}
