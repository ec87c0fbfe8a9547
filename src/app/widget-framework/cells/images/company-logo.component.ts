import { Component, computed, input, linkedSignal } from '@angular/core';

const NO_IMAGE = 'assets/images/no-image.png';

/** A logo beside a name that says the same; a picture of its own stands for one that doesn't load. */
@Component({
  selector: 'app-company-logo',
  template: `
    @if (shownAddress(); as address) {
      <img class="company-logo-providers" [src]="address" alt="" (error)="hasFailed.set(true)" />
    }
  `,
})
export class CompanyLogoComponent {
  readonly address = input<string>();

  protected readonly hasFailed = linkedSignal({ source: this.address, computation: () => false });
  protected readonly shownAddress = computed(() => (this.address() && this.hasFailed() ? NO_IMAGE : this.address()));
}
