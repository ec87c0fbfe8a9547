/*
 * Combines the verification marks of the account record with the codes that the customer has
 * confirmed, and gives 1 or 0 for each contact.
 */
import type { TradeRecord } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import { ContactKind } from '../sessions/contact-codes';

/** Whether the customer has proved that his address and his number are his. */
export function contactFlags({ access, accounts, backOffice }: Environment, userId: string): TradeRecord {
  const { email, primaryMobile } = backOffice.files.of(userId).contact;
  const { isEmailVerified, isMobileVerified } = accounts.userRecord(userId);
  // A mark of 1 in the record is enough. Otherwise the contact on file now must be confirmed, so
  // confirming one address proves nothing for another.
  const isConfirmed = (known: unknown, kind: ContactKind, contact: unknown): number =>
    Number(known === 1 || access.contacts.isConfirmed(userId, kind, String(contact)));
  return {
    isEmailVerified: isConfirmed(isEmailVerified, ContactKind.Email, email),
    isMobileVerified: isConfirmed(isMobileVerified, ContactKind.Mobile, primaryMobile),
  };
}
