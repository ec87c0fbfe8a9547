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

/** Undefined when the answer doesn't tell how the transfer stands. */
export function readTransfer(kind: PravoTradeKind, answer: PartnerAnswer | null): TransferStatus | undefined {
  const id = answer?.['id'];
  const progress = progressOf(kind, stateIn(answer?.['pravo_state']), stateIn(answer?.['oms_state']));
  return progress && typeof id === 'string' && id ? { id, amount: Number(answer?.['amount']), progress } : undefined;
}

function stateIn(text: unknown): PaymentStatus | undefined {
  return Object.values(PaymentStatus).find(state => String(state) === String(text).toLowerCase());
}

/** A withdrawal is done when the partner has it, a deposit only when the brokerage has credited it. */
function progressOf(
  kind: PravoTradeKind,
  partner: PaymentStatus | undefined,
  brokerage: PaymentStatus | undefined,
): TransferProgress | undefined {
  switch (partner) {
    case PaymentStatus.CREATED:
      return kind === Withdraw ? 'unconfirmed' : 'processing';
    case PaymentStatus.PROCESSING:
    case PaymentStatus.PENDING:
      return 'processing';
    case PaymentStatus.FAILED:
    case PaymentStatus.EXPIRED:
      return 'failed';
    case PaymentStatus.SUCCEEDED:
      if (kind === Deposit || brokerage === PaymentStatus.SUCCEEDED) return 'succeeded';
      return brokerage === PaymentStatus.FAILED || brokerage === PaymentStatus.EXPIRED ? 'failed' : 'booking';
    case undefined:
      return undefined;
  }
}

export function isFinal({ progress }: TransferStatus): boolean {
  return progress === 'succeeded' || progress === 'failed';
}
