/*
 * Runs the resolver on query parameters against the shared user state, whose exchange lists are
 * fixed for each case. The route must open every time, while the default symbol changes only for
 * an address that passes the check.
 */
import { convertToParamMap } from '@angular/router';
import { UserState } from '@auth/user-state';
import { DefaultSymbolResolver } from './default-symbol-resolver';

describe('DefaultSymbolResolver', () => {
  const userState = UserState.getInstance();
  const former = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };

  beforeEach(() => {
    userState.exchangeList = ['GLF', 'OPRA'];
    userState.tradableExchangeList = ['GLF', 'FUNDS'];
  });

  // The user state is a single instance, so what one case sets would otherwise reach the next.
  afterEach(() => {
    userState.clearInstance(true);
  });

  // "FUNDS" stands in the tradable list alone, and that is enough. The former symbol stays for a
  // code with spaces, for an exchange in neither list, and for a missing one, which is read as an
  // empty text.
  it.each([
    [
      { SYM: '1010', EXG: 'GLF' },
      { exchangeCode: 'GLF', symbolCode: '1010' },
    ],
    [
      { SYM: 'ACME\\25F20\\100', EXG: 'OPRA' },
      { exchangeCode: 'OPRA', symbolCode: 'ACME\\25F20\\100' },
    ],
    [
      { SYM: 'BALANCED', EXG: 'FUNDS' },
      { exchangeCode: 'FUNDS', symbolCode: 'BALANCED' },
    ],
    [{ SYM: 'Call 0800 now', EXG: 'GLF' }, former],
    [{ SYM: '1010', EXG: 'BANK' }, former],
    [{ SYM: '1010' }, former],
    [{ SYM: '1010', EXG: '' }, former],
  ])('opens the route, on the symbol that the address names: %o', (parameters, symbol) => {
    userState.defaultSymbol = former;
    expect(new DefaultSymbolResolver().resolve({ queryParamMap: convertToParamMap(parameters) })).toBe(true);
    expect(userState.defaultSymbol).toEqual(symbol);
  });
});
