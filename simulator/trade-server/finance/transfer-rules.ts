import { CashTransferDeclarationType, CashTransferType } from '@protocol/codes/cash';
import type { TradeRecord } from '../../accounts/accounts';
import { TRANSFER_TERMS } from '../../services/document-routes';
import { institutionalData } from '../administration/institution';

/** Currencies that the house holds for its customers but doesn't exchange for them. */
export const restrictedCurrencies: readonly string[] = ['SAR'];

/** The smallest card payment, in the currency of cards. */
export const SMALLEST_CARD_PAYMENT = { deposits: 5, currency: 'KWD' } as const;

/** How a transfer between these currencies has to be declared. */
export function transferTypeOf(fromCurrency: string, toCurrency: string): CashTransferType {
  const [isFromLocal, isToLocal] = [fromCurrency, toCurrency].map(code => code === institutionalData['currency']);
  if (isFromLocal) return isToLocal ? CashTransferType.LocalToLocal : CashTransferType.LocalToGlobal;
  return isToLocal ? CashTransferType.GlobalToLocal : CashTransferType.GlobalToGlobal;
}

/** What a transfer between accounts has to come with. */
export function transferConfiguration(serverAddress: string): TradeRecord {
  return {
    purposeOfTransfer: ['Investment', 'Savings', 'Family support'],
    clientApprovalRequired: true,
    declarationType: CashTransferDeclarationType.CrossCurrency,
    otpRequiredStatus: 1,
    tcUrl: `${serverAddress}${TRANSFER_TERMS}`,
  };
}
