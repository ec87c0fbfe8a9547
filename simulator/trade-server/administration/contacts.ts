/*
 * Keeps a customer's contact and job details and lets him prove an e-mail address or mobile number
 * with a code. Verification runs in two steps: sendCode issues a code and puts it with a link into
 * the outbox, and a later request confirms the code for the mobile. A profile update merges new
 * details into the customer's file and takes back the verified mark of an address or number that
 * changed. Links are built only on pages that verificationAddress accepts.
 */
import { VerificationChannels as Channel } from '@protocol/codes/passwords';
import { AdminServiceRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import { Fields } from '../../orders/fields';
import type { Environment } from '../../server/environment';
import { isLocal } from '../../server/origins';
import { ContactKind } from '../../sessions/contact-codes';
import { HandlerGroup, HandlerTable, TradeAnswer, WRONG_PARAMETERS } from '../handlers';

/**
 * Counts for a contact to verify and for each text of a profile update: 200 characters pass, 201
 * are refused.
 */
const LONGEST_TEXT = 200;
const VERIFICATION_PAGE = '/verifyDetails';

const jobFields = ['jobTitle', 'empName', 'empAddress', 'empPostCode', 'empCountry', 'empNature'];

/** The customer's address and numbers, and how he proves that they are his. */
export const contactHandlers: HandlerGroup = (environment): HandlerTable => {
  const { access, accounts, backOffice, state } = environment;

  const sendCode = (userId: string, kind: ContactKind, contact: string, link: string): TradeAnswer => {
    // Address and contact are checked before a code is issued, so a refused request neither
    // creates a code nor sends a message.
    const address = verificationAddress(environment, link);
    if (contact === '' || contact.length > LONGEST_TEXT || !address) return WRONG_PARAMETERS;
    const code = access.contacts.issue(userId, kind, contact);
    // URLSearchParams escapes the values; the plus sign of a telephone number, for instance,
    // becomes %2B and isn't read back as a space.
    const query = new URLSearchParams({ origin: 'velta', type: String(kind), k1: userId, k3: contact, k2: code });
    access.outbox.send(userId, `Please confirm ${contact}`, `${code} ${address}?${query.toString()}`);
    return { data: { contactType: kind } };
  };

  return {
    [Type.ContactDetailVerification]: ({ userId }, data) => {
      const fields = new Fields(data);
      if (fields.number('type') === Number(Channel.Email)) {
        return sendCode(userId, ContactKind.Email, fields.text('email'), fields.text('emailUrl'));
      }
      if (fields.number('type') === Number(Channel.SMS)) {
        return sendCode(userId, ContactKind.Mobile, fields.text('mobile'), fields.text('mobileUrl'));
      }
      // Any type other than e-mail or SMS ends up here and is taken as an attempt to confirm the
      // mobile. Only the pin is compared, with no contact named in the request.
      const isRight = access.contacts.confirmLatest(userId, ContactKind.Mobile, fields.text('pinNumber'));
      // Called after a wrong pin as well as a right one.
      state.changed();
      const contactType = Channel.OTP;
      return isRight
        ? { data: { contactType } }
        : { responseStatus: 0, rejectReason: 'Wrong code', data: { contactType } };
    },
    [Type.UserProfileUpdate]: ({ userId }, data) => {
      const file = backOffice.files.of(userId);
      const changes = { ...new Fields(data).pick(jobFields), ...contactFields(new Fields(data)) };
      // One text that is too long refuses the whole update, before anything has been written.
      if (Object.values(changes).some(text => typeof text !== 'string' || text.length > LONGEST_TEXT)) {
        return WRONG_PARAMETERS;
      }
      // A new object, so that the old contact is still there to compare with. Fields the request
      // leaves out keep their old values.
      const contact: TradeRecord = { ...file.contact, ...changes };
      // What was proved for the old address says nothing of the new one.
      if (contact['email'] !== file.contact['email']) accounts.changeSettings(userId, { isEmailVerified: 0 });
      // Sending the stored number again doesn't cost the customer his verified mark; only a
      // different one does.
      if (contact['primaryMobile'] !== file.contact['primaryMobile']) {
        accounts.changeSettings(userId, { isMobileVerified: 0 });
      }
      // Must come after both comparisons, which would otherwise find the new contact equal to
      // itself.
      file.contact = contact;
      state.changed();
      return { data: { status: 1 } };
    },
  };
};

/** The contact list has a row for the mobile, one for the other telephones, one for the e-mail and one for the address. */
function contactFields(data: Fields): TradeRecord {
  // Holds only what the rows mention, so an empty list changes nothing. If two rows set the same
  // field, the later one wins.
  const fields: Record<string, string> = {};
  for (const row of data.list('contactList')) {
    // This one field carries the mobile, the home telephone or the e-mail address, depending on
    // the type of the row.
    const phone = row.text('contactHomePhone');
    switch (row.number('contactType')) {
      case 1:
        fields['primaryMobile'] = phone;
        break;
      case 2:
        Object.assign(fields, { homeTel: phone, officeTel: row.text('contactOfficePhone') });
        break;
      case 3:
        fields['email'] = phone;
        break;
      default:
        // The street goes into the first line as a whole, and the second is emptied; otherwise the
        // merge would leave the old second line under the new street.
        if (row.has('contactStreet'))
          Object.assign(fields, { addressLine1: row.text('contactStreet').trim(), addressLine2: '' });
        if (row.has('contactCountry')) fields['country'] = row.text('contactCountry');
    }
  }
  return fields;
}

/** The page that the client names, if it is our own: a link with a code must not lead anywhere else. */
function verificationAddress({ clientAddress }: Environment, link: string): string | undefined {
  // The URL constructor throws on text it can't parse, so that is ruled out first.
  if (!URL.canParse(link)) return undefined;
  const { origin, pathname } = new URL(link);
  const isOwn = isLocal(link) || origin === new URL(clientAddress).origin;
  // The path must match exactly. Query and fragment are dropped, so /verifyDetails?x=1 is used as
  // /verifyDetails, and sendCode can add its own query.
  return isOwn && pathname === VERIFICATION_PAGE ? origin + pathname : undefined;
}
