/*
 * Holds two questions that agreement forms share, who signs and in what capacity, and checks their
 * answers against the kind of account. The option values are strings, so they can be compared
 * directly with the answers a form holds.
 */
import { AccountHolderTypes } from '@protocol/codes/accounts';
import { AgreementField } from './agreement-answers';

const { corporate, individual, organization } = AccountHolderTypes;

export const INDIVIDUAL = String(individual);
export const ORGANISATION = String(organization);
export const NON_PROFESSIONAL = '0';
export const PROFESSIONAL = '1';

export const customerTypeField: AgreementField = {
  name: 'userType',
  label: 'The subscriber is',
  options: [
    { value: INDIVIDUAL, viewValue: 'an individual' },
    { value: ORGANISATION, viewValue: 'an organisation' },
  ],
};
export const statusField: AgreementField = {
  name: 'endUserStatus',
  label: 'The prices are used as a',
  options: [
    { value: NON_PROFESSIONAL, viewValue: 'non-professional' },
    { value: PROFESSIONAL, viewValue: 'professional' },
  ],
};

/**
 * Whether the answers are true for an account: people sign as non-professionals, organisations as professionals. What
 * isn't answered yet contradicts nothing.
 */
export function fitsAccount(accountType: AccountHolderTypes | undefined, type: string, status: string): boolean {
  // An undefined account type falls on the side of the individual.
  const isOrganisation = accountType === corporate || accountType === organization;
  const expected = isOrganisation ? [ORGANISATION, PROFESSIONAL] : [INDIVIDUAL, NON_PROFESSIONAL];
  // Place 0 is the type, place 1 the status. For a corporate account, '' with PROFESSIONAL passes,
  // while INDIVIDUAL fails at place 0 whatever the status is.
  return [type, status].every((answer, place) => answer === '' || answer === expected[place]);
}
