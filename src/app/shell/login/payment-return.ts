import { inject } from '@angular/core';
import { LOCATION, SESSION_STORAGE } from '@app/core/platform/browser';

const KEY = 'isBackFromPayment';

/** Leaves the page on which a card payment ends: the application is loaded again at its root. */
export function leavePaymentPage(): void {
  inject(SESSION_STORAGE).setItem(KEY, 'true');
  const location = inject(LOCATION);
  location.assign(location.origin);
}

/** Whether this window has come from there. Told once. */
export function takePaymentReturn(): boolean {
  const storage = inject(SESSION_STORAGE);
  const isBack = storage.getItem(KEY) !== null;
  storage.removeItem(KEY);
  return isBack;
}
