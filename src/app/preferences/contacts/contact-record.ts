import { TradeRecord } from '@protocol/trade/data';

const names = [
  ...(['email', 'primaryMobile', 'homeTel', 'officeTel', 'country', 'addressLine1', 'addressLine2'] as const),
  ...(['jobTitle', 'empName', 'empAddress', 'empCountry', 'empNature'] as const),
];

/** What the back end keeps of the customer's person; empty where it knows nothing. */
export type ContactRecord = Readonly<Record<(typeof names)[number], string>>;

export function readContact(record: TradeRecord): ContactRecord {
  const text = (value: unknown) => (typeof value === 'string' ? value : '');
  return Object.fromEntries(names.map(name => [name, text(record[name])])) as ContactRecord;
}

/** The contacts travel as a list of their own. A country that nobody has chosen doesn't travel. */
export function profileUpdate(contact: ContactRecord) {
  const { email, primaryMobile, homeTel, officeTel, country, addressLine1, addressLine2, ...job } = contact;
  const contactList = { email, primaryMobile, homeTel, officeTel, addressLine1, addressLine2 };
  return { contactList: { ...contactList, country: country || undefined }, ...job };
}
