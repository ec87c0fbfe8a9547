/*
 * Maps the code in a row's status to a translation key, which serves as both the chip's text and
 * its class. Renaming a key here therefore touches the style sheet as well.
 */
import { Component } from '@angular/core';
import { TranslationKey } from '@app/core/localization/translations';
import { injectTexts } from '@app/core/localization/inject-texts';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/**
 * Number keys of an object are strings, so a status of '4' finds 'EXERCISED'.
 */
const statusKeys: Readonly<Record<string, TranslationKey | undefined>> = {
  0: 'VALIDATION_FAILED',
  1: 'CUSTODIAN_NOTIFICATION',
  2: 'ACCEPTED',
  3: 'REJECTED',
  4: 'EXERCISED',
  5: 'PENDING',
};

/** How far a request to exercise an option has come. */
@Component({
  selector: 'app-market-hours-cell-renderer',
  template: `
    @if (statusKey; as key) {
      <span class="chip option-exercise-status" [class]="key">{{ texts[key] }}</span>
    }
  `,
})
export class MarketHoursCellRendererComponent extends BaseCellRendererComponent<{ readonly status?: string }> {
  protected readonly texts = injectTexts();

  protected get statusKey(): TranslationKey | undefined {
    // A code without an entry gives undefined, and no chip is drawn.
    return statusKeys[this.row?.status ?? ''];
  }
}
