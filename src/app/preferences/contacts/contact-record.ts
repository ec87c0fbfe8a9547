import { TradeRecord } from '@protocol/trade/data';
import { TradeFieldName } from '@protocol/trade/tags';

/** The back end may keep the calling code of a number's country apart from it. */
const callingCodes = [
  'primaryMobileCountryCode',
  'homeTelCountryCode',
  'officeTelCountryCode',
] as const satisfies readonly TradeFieldName[];
const names = [
  ...(['email', 'primaryMobile', 'homeTel', 'officeTel', 'country', 'street'] as const),
  ...(['jobTitle', 'empName', 'empAddress', 'empCountry', 'empNature'] as const),
  ...callingCodes,
];

/** What the back end has told of the customer's person. What it left out is missing here too, and never sent back as empty. */
export type ContactRecord = Readonly<Partial<Record<(typeof names)[number], string>>>;

export function readContact(record: TradeRecord): ContactRecord {
  const isText = (value: unknown) => typeof value === 'string';
  const street = [record['addressLine1'], record['addressLine2']].filter(isText).map(line => line.trim());
  const told = names.map(name => [name, record[name]]).filter(([, value]) => isText(value));
  return { ...(Object.fromEntries(told) as ContactRecord), ...(street.length && { street: street.join(' ').trim() }) };
}

/**
 * The contacts travel as a list of their own, which has one entry for the whole street. A country that nobody has chosen
 * doesn't travel, nor do calling codes: a number that was changed brings its own.
 */
export function profileUpdate(contact: ContactRecord) {
  const { email, primaryMobile, homeTel, officeTel, country, street } = contact;
  const { jobTitle, empName, empAddress, empCountry, empNature } = contact;
  const contactList = { email, primaryMobile, homeTel, officeTel, addressLine1: street?.trim() };
  const job = { jobTitle, empName, empAddress, empCountry, empNature };
  return { contactList: { ...contactList, ...(country && { country }) }, ...job };
}
