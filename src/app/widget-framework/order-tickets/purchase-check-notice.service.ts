import { Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { injectTexts } from '@app/core/localization/inject-texts';
import { OutcomeMessages } from '@app/stores/trading/submission/outcome-messages';

/** Most answers come sooner: then the ticket opens without a word. */
const PATIENCE_MS = 400;
const SUBJECT = 'purchase check';

/** Tells who waits for a ticket that it is still being found out whether he may buy. */
@Injectable({ providedIn: 'root' })
export class PurchaseCheckNotice {
  private readonly messages = inject(OutcomeMessages);
  private readonly texts = injectTexts();
  private patience: ReturnType<typeof setTimeout> | undefined;

  begin(): void {
    this.end();
    this.patience = setTimeout(() => {
      this.messages.tell(SUBJECT, this.texts.PURCHASE_IS_CHECKED, 'snack-info', TimeIntervals.Infinite);
    }, PATIENCE_MS);
  }

  end(): void {
    clearTimeout(this.patience);
    this.messages.withdraw(SUBJECT);
  }
}
