import { CashTransferDeclarationType } from '@protocol/codes/cash';
import type { TradeRecord } from '../../accounts/accounts';

/** Currencies that the house holds for its customers but doesn't exchange for them. */
export const restrictedCurrencies: readonly string[] = ['SAR'];

/** What a transfer between accounts has to come with. */
export function transferConfiguration(serverAddress: string): TradeRecord {
  return {
    purposeOfTransfer: ['Investment', 'Savings', 'Family support'],
    clientApprovalRequired: true,
    declarationType: CashTransferDeclarationType.CrossCurrency,
    otpRequiredStatus: 1,
    tcUrl: `${serverAddress}/agreements/GLF.pdf`,
  };
}
