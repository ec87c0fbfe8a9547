import { readWritten } from './written-values';

describe('readWritten', () => {
  it.each([
    ['symbolCode', 1010, '1010'],
    ['lastTradedDate', 20250604, '20250604'],
    ['lastTradedTime', 73015, '073015'],
    ['decimalPlaces', '3', 3],
    ['lastTradePrice', '101.25', 101.25],
    ['lastTradePrice', '-', '-'],
    ['maxPrice', '-1', -1],
    ['offsetMin', '-300', -300],
    ['isSuspended', '0', false],
    ['isSuspended', 1, true],
    ['isSharia', 'true', true],
    ['shortDesc', '0', '0'],
    ['lotSize', '', undefined],
    ['volume', '1.2E7', 12_000_000],
    ['unknown', '007', '007'],
    ['openTime', 600, '0600'],
    ['date', 20260604135600, '20260604135600'],
    ['date', '-86400000', -86_400_000],
    ['isMainIndex', 'Y', '1'],
  ])('gives %s, written as %j, its one form', (name, written, read) => {
    expect(readWritten(name, written)).toBe(read);
  });
});
