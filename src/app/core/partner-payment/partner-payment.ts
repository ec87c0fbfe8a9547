import { InjectionToken, Type } from '@angular/core';

/** What is wanted of the payment partner while none of his screens is open. */
export interface PartnerPayment {
  /** Leaves the application for the partner's page, where the customer links his accounts. */
  initiateSetupSession(): Promise<void>;
  /** Ends the linking with the set-up session that the partner's page has sent back. */
  getAndSaveCustomerId(id: string): Promise<void>;
  /** Asks what has become of the transfers that were under way when the customer left. */
  followStoredTransfers(): void;
}

/** Loads the service that speaks to the partner; most customers never need it. */
export const PARTNER_PAYMENT = new InjectionToken<() => Promise<Type<PartnerPayment>>>('partner payment', {
  providedIn: 'root',
  factory: () => () => Promise.reject(new Error('Nobody has said where it is loaded from')),
});
