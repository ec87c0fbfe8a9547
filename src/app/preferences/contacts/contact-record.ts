import { TradeRecord } from '@protocol/trade/data';

const names = [
  ...(['email', 'primaryMobile', 'homeTel', 'officeTel', 'country', 'street'] as const),
  ...(['jobTitle', 'empName', 'empAddress', 'empCountry', 'empNature'] as const),
];

/** What the back end keeps of the customer's person; empty where it knows nothing. */
export type ContactRecord = Readonly<Record<(typeof names)[number], string>>;

export function readContact(record: TradeRecord): ContactRecord {
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  const street = [record['addressLine1'], record['addressLine2']].map(line => text(line).trim()).filter(Boolean);
  const texts = names.map(name => [name, text(record[name])]);
  return { ...(Object.fromEntries(texts) as ContactRecord), street: street.join(' ') };
}

/**
 * The contacts travel as a list of their own, which has one entry for the whole street. A country that nobody has chosen
 * doesn't travel.
 */
export function profileUpdate(contact: ContactRecord) {
  const { email, primaryMobile, homeTel, officeTel, country, street, ...job } = contact;
  const contactList = { email, primaryMobile, homeTel, officeTel, addressLine1: street.trim() };
  return { contactList: { ...contactList, country: country || undefined }, ...job };
}
