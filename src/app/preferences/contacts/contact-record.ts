import { textOf } from '@protocol/json';
import { TradeRecord } from '@protocol/trade/data';

const names = [
  ...(['email', 'primaryMobile', 'homeTel', 'officeTel', 'country', 'street'] as const),
  ...(['jobTitle', 'empName', 'empAddress', 'empCountry', 'empNature'] as const),
];

/** What the back end has told of the customer's person. What it left out is missing here too, and never sent back as empty. */
export type ContactRecord = Readonly<Partial<Record<(typeof names)[number], string>>>;

export function readContact(answer: TradeRecord): ContactRecord {
  const isText = (value: unknown) => typeof value === 'string';
  const record = { ...answer, ...readNumbers(answer) };
  const street = [record['addressLine1'], record['addressLine2']].filter(isText).map(line => line.trim());
  const told = names.map(name => [name, record[name]]).filter(([, value]) => isText(value));
  return { ...(Object.fromEntries(told) as ContactRecord), ...(street.length && { street: street.join(' ').trim() }) };
}

/** The back end may keep the calling code of a number's country apart from it. */
function readNumbers(record: TradeRecord): TradeRecord {
  const numbers = ['primaryMobile', 'homeTel', 'officeTel'].flatMap(name => {
    const [number, code] = [record[name], record[`${name}CountryCode`]].map(value => textOf(value).trim());
    const digits = code?.replace(/^\D*0*/, '');
    return number && digits && !/^(\+|00)/.test(number) ? [[name, `+${digits}${number}`]] : [];
  });
  return Object.fromEntries(numbers) as TradeRecord;
}

/**
 * The contacts travel as a list of their own, which has one entry for the whole street. A country that nobody has chosen
 * doesn't travel.
 */
export function profileUpdate(contact: ContactRecord) {
  const { email, primaryMobile, homeTel, officeTel, country, street, ...job } = contact;
  const contactList = { email, primaryMobile, homeTel, officeTel, addressLine1: street?.trim() };
  return { contactList: { ...contactList, ...(country && { country }) }, ...job };
}
