import { PartnerPaymentEndpoint, PaymentStatus } from '@protocol/services/partner-payment';
import { Preferences } from '@app/core/preferences/preferences';
import { PartnerAnswer } from './partner-line.service';

/** Seen from the customer's account with the partner: a deposit there is a withdrawal from the brokerage. */
export enum PravoTradeKind {
  Deposit = 'deposit',
  Withdraw = 'withdraw',
}

const { Deposit, Withdraw } = PravoTradeKind;

interface TransferTerms {
  readonly start: PartnerPaymentEndpoint;
  readonly inquire: PartnerPaymentEndpoint;
  /** Where the transfer that is under way is kept, to be found again after the next login. */
  readonly id: Preferences;
  readonly portfolio: Preferences;
  readonly succeeded: 'OMS_PRAVO_TRANSFER' | 'PRAVO_OMS_TRANSFER';
  readonly failed: 'OMS_PRAVO_FAILED' | 'PRAVO_OMS_FAILED';
}

export const transferTerms: Readonly<Record<PravoTradeKind, TransferTerms>> = {
  [Deposit]: {
    start: 'disbursement',
    inquire: 'getDisbursement',
    id: Preferences.PravoDisbursementId,
    portfolio: Preferences.PravoDepositSelectedPortfolio,
    succeeded: 'OMS_PRAVO_TRANSFER',
    failed: 'OMS_PRAVO_FAILED',
  },
  [Withdraw]: {
    start: 'collection',
    inquire: 'getCollection',
    id: Preferences.PravoWithdrawId,
    portfolio: Preferences.PravoWithdrawSelectedPortfolio,
    succeeded: 'PRAVO_OMS_TRANSFER',
    failed: 'PRAVO_OMS_FAILED',
  },
};

/** `unconfirmed`: the customer is still to confirm it to the partner. `booking`: the partner has paid the brokerage. */
export type TransferProgress = 'unconfirmed' | 'processing' | 'booking' | 'succeeded' | 'failed';

export interface TransferStatus {
  readonly id: string;
  readonly amount: number;
  readonly progress: TransferProgress;
}

/** What has a number can be followed, also in a state that we don't know. Undefined for anything else. */
export function readTransfer(kind: PravoTradeKind, answer: PartnerAnswer | null): TransferStatus | undefined {
  const id = answer?.['id'];
  if (!answer || !id || (typeof id !== 'string' && typeof id !== 'number')) return undefined;
  const progress = progressOf(kind, stateIn(answer['pravo_state']), stateIn(answer['oms_state']));
  return { id: String(id), amount: Number(answer['amount']), progress };
}

function stateIn(text: unknown): PaymentStatus | undefined {
  return Object.values(PaymentStatus).find(state => String(state) === String(text).toLowerCase());
}

/** A withdrawal is done when the partner has it, a deposit only when the brokerage has credited it. */
function progressOf(
  kind: PravoTradeKind,
  partner: PaymentStatus | undefined,
  brokerage: PaymentStatus | undefined,
): TransferProgress {
  switch (partner) {
    case PaymentStatus.CREATED:
      return kind === Withdraw ? 'unconfirmed' : 'processing';
    case PaymentStatus.PROCESSING:
    case PaymentStatus.PENDING:
    case undefined:
      return 'processing';
    case PaymentStatus.FAILED:
    case PaymentStatus.EXPIRED:
      return 'failed';
    case PaymentStatus.SUCCEEDED:
      if (kind === Deposit || brokerage === PaymentStatus.SUCCEEDED) return 'succeeded';
      return brokerage === PaymentStatus.FAILED || brokerage === PaymentStatus.EXPIRED ? 'failed' : 'booking';
  }
}

export function isFinal({ progress }: TransferStatus): boolean {
  return progress === 'succeeded' || progress === 'failed';
}
