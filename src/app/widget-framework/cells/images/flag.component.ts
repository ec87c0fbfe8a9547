import { Component, computed, input } from '@angular/core';
import { IconComponent } from '../../icon/icon.component';

/** What the `countryCode` pipe names where there is no country; "go" is that of markets all over the world. */
const icons: Readonly<Record<string, string | undefined>> = { globe: 'globe', go: 'globe', bonds: 'layers' };

/** The flag of a country by its code, such as "sa". */
@Component({
  selector: 'app-flag',
  imports: [IconComponent],
  template: `
    @if (icon(); as icon) {
      <app-icon class="icon--small" [name]="icon" />
    } @else if (isCountry()) {
      <img [src]="'assets/images/flags/' + code() + '.svg'" [alt]="code().toUpperCase()" />
    }
  `,
  host: { '[class]': '"flag " + code()' },
})
export class FlagComponent {
  readonly code = input.required<string>();

  protected readonly icon = computed(() => icons[this.code()]);
  protected readonly isCountry = computed(() => /^[a-z]{2}(-[a-z]+)?$/.test(this.code()));
}
