export interface ContactDetails {
  readonly primaryMobile?: string;
  readonly officeTel?: string;
  readonly homeTel?: string;
  readonly email?: string;
  readonly country?: string;
  readonly addressLine1?: string;
  readonly addressLine2?: string;
}

enum ContactTypes {
  Mobile = 1,
  Telephone = 2,
  Email = 3,
}

type ContactEntry = Readonly<Record<string, string | number | undefined>>;

/** The contact list as the back end takes it, which expects the e-mail address under the tag of a telephone number. */
export function contactEntries(contact: ContactDetails): readonly ContactEntry[] {
  const { primaryMobile, officeTel, homeTel, email } = contact;
  const telephone = { CNTCT_TYP: ContactTypes.Telephone, OFF_TEL_NO: officeTel, HM_PHN_NO: homeTel };
  return [
    { CNTCT_TYP: ContactTypes.Mobile, HM_PHN_NO: primaryMobile },
    ...(officeTel || homeTel ? [telephone] : []),
    { CNTCT_TYP: ContactTypes.Email, HM_PHN_NO: email },
    ...addressEntries(contact),
  ];
}

function addressEntries({ country, addressLine1 = '', addressLine2 = '' }: ContactDetails): readonly ContactEntry[] {
  const street = addressLine1 || addressLine2 ? { CUS_STRT: `${addressLine1} ${addressLine2}` } : {};
  const address = { ...street, ...(country ? { CUS_CTRY: country } : {}) };
  return Object.keys(address).length ? [address] : [];
}
