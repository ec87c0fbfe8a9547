import { convertToParamMap } from '@angular/router';
import { UserState } from '@auth/user-state';
import { DefaultSymbolResolver } from './default-symbol-resolver';

describe('DefaultSymbolResolver', () => {
  const userState = UserState.getInstance();
  const former = { exchangeCode: 'NSDQ', symbolCode: 'ACME' };

  afterEach(() => {
    userState.clearInstance(true);
  });

  it.each([
    [
      { SYM: '1010', EXG: 'GLF' },
      { exchangeCode: 'GLF', symbolCode: '1010' },
    ],
    [{ SYM: '1010' }, former],
    [{ SYM: '1010', EXG: '' }, former],
  ])('opens the route, on the symbol that the address names: %o', (parameters, symbol) => {
    userState.defaultSymbol = former;
    expect(new DefaultSymbolResolver().resolve({ queryParamMap: convertToParamMap(parameters) })).toBe(true);
    expect(userState.defaultSymbol).toEqual(symbol);
  });
});
