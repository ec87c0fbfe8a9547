import { Signal, computed, inject } from '@angular/core';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { DataState, emptyState } from '@app/widget-framework/data-state/data-state';
import { portfolioHeader } from '@app/widget-framework/widget/portfolio-header';

export interface HeldState {
  /** For grids and `<app-data-state>`. */
  readonly state: Signal<DataState>;
  readonly load: () => void;
}

/** Of the lists of holdings that a view shows: in the analysis managed products are among them. */
export function heldAnswer(): Signal<DataState> {
  const inquiries = inject(AccountInquiries);
  const header = portfolioHeader();
  return computed(() => (header() ? inquiries.heldState() : inquiries.holdingsState()));
}

/**
 * What a view of the holdings says when it has nothing to show: that nothing is held, or that it isn't known. To be called
 * in a field initialiser.
 */
export function heldState(hasSome: () => boolean): HeldState {
  const inquiries = inject(AccountInquiries);
  const answer = heldAnswer();
  return {
    state: computed(() => (hasSome() ? 'there' : emptyState(answer()))),
    load: () => {
      inquiries.load();
    },
  };
}
