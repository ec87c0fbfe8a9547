import { Component } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';

/** With these words the store begins. */
@Component({
  selector: 'app-store-overview-landing',
  template: `
    <h2 class="font-xx-large">{{ texts.STORE_LANDING_HEADING }}</h2>
    <p>{{ texts.STORE_LANDING_TEXT }}</p>
  `,
  styles: `
    h2 {
      margin: 0 0 var(--sp-1);
      font-weight: var(--fw-strong);
    }
    p {
      max-width: 60ch;
      margin: 0;
      color: var(--text-2);
      font-size: var(--fs-control);
    }
  `,
})
export class StoreOverviewLandingComponent {
  protected readonly texts = injectTexts();
}
