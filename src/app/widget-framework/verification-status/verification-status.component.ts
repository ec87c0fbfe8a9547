import { Component, computed, input } from '@angular/core';
import { injectTexts } from '@app/core/localization/inject-texts';
import { VerificationStatus } from '@app/stores/trading/user/contact-verification';

const looks = {
  [VerificationStatus.NotVerified]: { lanKey: 'NOT_VERIFIED', colour: 'red-text' },
  [VerificationStatus.Verified]: { lanKey: 'VERIFIED', colour: 'green-text' },
  [VerificationStatus.Pending]: { lanKey: 'PENDING', colour: 'orange-text' },
} as const;

/** Says beside an address or a number whether the customer has confirmed it. */
@Component({
  selector: 'app-verification-status',
  template: `{{ text() || texts[look().lanKey] }}`,
  styles: `
    :host {
      font-size: var(--fs-small);
    }
    :host::before {
      content: '';
      display: inline-block;
      width: 6px;
      height: 6px;
      margin-inline-end: var(--sp-1);
      border-radius: 50%;
      background: currentcolor;
      vertical-align: middle;
    }
  `,
  host: { '[class]': "text() ? 'red-text' : look().colour" },
})
export class VerificationStatusComponent {
  readonly status = input.required<VerificationStatus>();
  /** What he has to do, in place of the state's name. */
  readonly text = input('');

  protected readonly texts = injectTexts();
  protected readonly look = computed(() => looks[this.status()]);
}
