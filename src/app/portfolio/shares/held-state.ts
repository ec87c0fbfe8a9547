import { Signal, computed, inject } from '@angular/core';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { DataState } from '@app/widget-framework/data-state/data-state';

export interface HeldState {
  /** For grids and `<app-data-state>`. */
  readonly state: Signal<DataState>;
  readonly load: () => void;
}

/**
 * What a view of the holdings says when it has nothing to show: that nothing is held, or that it isn't known. To be called
 * in a field initialiser.
 */
export function heldState(hasSome: () => boolean): HeldState {
  const inquiries = inject(AccountInquiries);
  return {
    state: computed(() => {
      if (hasSome()) return 'there';
      const state = inquiries.holdingsState();
      return state === 'there' ? 'none' : state;
    }),
    load: () => {
      inquiries.load();
    },
  };
}
