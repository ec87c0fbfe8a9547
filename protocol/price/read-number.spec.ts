import { readNumber } from './read-number';

describe('readNumber', () => {
  it.each([
    ...['0', '7', '-7', '101.25', '101.', '.5', '-0.05', '007.10', '-0', '0.1', '4503599627370.495'],
    ...['999999999999999', '9007199254740993', '0.30000000000000004', '1e21', '+3', ' 4 ', 'Infinity', '0x1f'],
    ...['', '-', '.', '-.', '1.2.3', '--1', '1-2', 'oops', '12a'],
  ])('reads "%s" as the language does', text => {
    expect(readNumber(`9|${text}|9`, 2, 2 + text.length)).toBe(Number(text));
  });
});
