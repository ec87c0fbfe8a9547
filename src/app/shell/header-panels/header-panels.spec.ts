import { HeaderAccount, firstAccount, headerCurrency } from './header-accounts';
import { timeUntil } from './next-status';

describe('time until the next state of a market', () => {
  it.each([
    ['14:30', '1600', [1, 30]],
    ['14:00', '1600', [2, 0]],
    ['14:00:24', '1600', [2, 0]], // 119.6 minutes
    ['23:50', '0010', [0, 20]],
    ['16:00', '1600', [0, 0]],
  ])('from %s to %s', (now, next, [hours, minutes]) => {
    expect(timeUntil(next, Date.parse(`2026-03-04T${now}Z`))).toEqual({ hours, minutes });
  });
});

describe('the account in the header', () => {
  const account = (securityAccountNumber: string, cashAccountCurrency: string, worth: number) =>
    ({ securityAccountNumber, cashAccountCurrency, accountNetWorthFromDefCurrency: worth }) as HeaderAccount;
  const accounts = [account('S1', 'USD', 10), account('S2', 'KWD', 20), account('S3', 'KWD', 30)];

  it.each([
    ['the first in the default currency', 'KWD', 'S2'],
    ['the first of all where none has it', 'SAR', 'S1'],
    ['the largest without one', undefined, 'S3'],
  ])('is %s', (_case, currency, expected) => {
    expect(firstAccount(accounts, currency)?.securityAccountNumber).toBe(expected);
  });

  it('is shown in a currency that the user has', () => {
    expect(headerCurrency('USD', ['SAR', 'USD'])).toBe('USD');
    expect(headerCurrency('USD', ['SAR', 'KWD'])).toBe('SAR');
    expect(headerCurrency('USD', [])).toBe('USD');
  });
});
