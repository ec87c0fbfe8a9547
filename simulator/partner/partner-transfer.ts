import type { PaymentStatus } from '@protocol/services/partner-payment';
import type { Minor } from '../accounts/money';

/** A collection brings money to the brokerage, a disbursement brings it to the partner. */
export type TransferKind = 'collection' | 'disbursement';

export interface PartnerTransfer {
  readonly id: string;
  readonly kind: TransferKind;
  readonly userId: string;
  readonly reference: string;
  readonly amount: Minor;
  /** How it stands with the partner, and with the brokerage. */
  pravoState: PaymentStatus;
  omsState: PaymentStatus;
  /** The brokerage credits a collection here. */
  cashAccount?: string;
}

/** In it the customer links his two accounts. */
export interface SetupSession {
  readonly id: string;
  readonly userId: string;
  state: PaymentStatus;
}
