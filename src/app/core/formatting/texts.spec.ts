/*
 * Checks the helpers for keys, highlighting, searching and reading texts, all called directly
 * without Angular's test bed. Several tables call the helpers in their rows, which happens while
 * the tests are being collected; an exception there stops the collection instead of failing one
 * case.
 */
import { highlightText } from './highlighted-text';
import { generateKey, getLocalizationKeySuffix } from './keys';
import { labelForIntegration, removeSpecialChars, wildCardSearch } from './text-display';
import * as values from './values';

describe('keys', () => {
  // Empty and undefined parts keep their place between the separators, so keys of different parts
  // don't collapse into one. The suffix 54 is the character code of the digit 6, whether it comes
  // as text or number.
  it.each([
    [generateKey('NSDQ', 'ACME'), 'NSDQ~ACME'],
    [generateKey(['NSDQ', 'ACME']), 'NSDQ~ACME'],
    [generateKey('LIST', '', undefined, 1), 'LIST~~~1'],
    [generateKey([3, 18, 0]), '3~18~0'],
    [getLocalizationKeySuffix('6'), '54'],
    [getLocalizationKeySuffix(6), '54'],
    [getLocalizationKeySuffix(101), '101'],
  ])('%s is %s', (key, expected) => {
    expect(key).toBe(expected);
  });
});

describe('highlightText', () => {
  const bold = (text: string) => `<span class="font-weight-bold">${text}</span>`;

  // Matching is done on the raw text and escaping afterwards, or "amp" would also be marked inside
  // "&amp;". Case counts, and the prefix applies only at the start of a word: "xab" stays plain.
  // Where prefix and match share a word, the whole word is coloured and split around the match.
  it.each([
    ['AT&T amps', 'amp', '', '', `AT&amp;T ${bold('amp')}s`],
    ['<b>Acme</b>', 'Acme', '', '', `&lt;b&gt;${bold('Acme')}&lt;/b&gt;`],
    ['Acme acme', 'acme', '', '', `Acme ${bold('acme')}`],
    ['xab ab cd', 'cd', 'ab', 'blue', `xab <span class="blue">ab</span> ${bold('cd')}`],
    [
      'Acme',
      'cm',
      'Ac',
      'blue',
      '<span class="blue">A</span><span class="font-weight-bold blue">cm</span><span class="blue">e</span>',
    ],
    ['Acme', 'none', '', '', 'Acme'],
    ['Acme', '', '', '', ''],
  ])('marks in "%s" the match "%s"', (text, match, prefix, className, markup) => {
    expect(highlightText(text, match, prefix, className)).toBe(markup);
  });
});

describe('text helpers', () => {
  it('searches lists in any case unless told otherwise', () => {
    const items = [{ name: 'xAb' }, { name: 'AB' }, { name: 'c' }, { name: undefined }];
    expect(wildCardSearch(items, 'ab', 'name')).toEqual([{ name: 'xAb' }, { name: 'AB' }]);
    expect(wildCardSearch(items, 'AB', 'name', true)).toEqual([{ name: 'AB' }]);
    expect(wildCardSearch(['one', 'two'], 'W')).toEqual(['two']);
    // toBe demands the very same list, not an equal copy.
    expect(wildCardSearch(items, '')).toBe(items);
  });

  // A text with blanks counts as not encoded, so its plus sign survives, and a malformed "100%"
  // comes back unchanged. Parameter values stay encoded and run up to the next "&" or "#", which
  // lets a nested address keep its "?".
  it.each([
    [removeSpecialChars('A.B-1 / شركة'), 'AB1شركة'],
    [labelForIntegration('Back to |CUSTOMIZATION|?', 'TRNL2KVR'), 'Back to Tarnel?'],
    [labelForIntegration('Back to |CUSTOMIZATION|?', 'OTHER'), null],
    [values.arabicNumbersToEnglish('١٢٫٥ and ۷'), '12.5 and 7'],
    [values.decodeText('5%25+fee'), '5% fee'],
    [values.decodeText('5% fee + tax'), '5% fee + tax'],
    [values.decodeText('100%'), '100%'],
    [values.getQueryParamValue('sso', 'https://a/login?x=1&SSO=a%2Bb#top'), 'a%2Bb'],
    [values.getQueryParamValue('so', 'https://a/login?SSO=1'), null],
    [values.getQueryParamValue('url', 'velta://open?url=https://b/?x&LANG=ar'), 'https://b/?x'],
    [values.getMonthLakKey('12'), 'DEC'],
  ])('gives %s', (value, expected) => {
    expect(value).toBe(expected);
  });

  it('accepts whole numbers, and with the flag decimals', () => {
    const accepted = (text: string) => [values.isValidNumberInput(text), values.isValidNumberInput(text, true)];
    // Each pair holds the verdict without and with decimals; signs and the empty text fail both.
    expect(['12', '12.5', '.5', '1.2.3', '-1', '', 'a'].map(accepted)).toEqual([
      [true, true],
      [false, true],
      [false, true],
      ...Array<boolean[]>(4).fill([false, false]),
    ]);
  });

  it('sorts the list itself, with empty fields at the end', () => {
    const list = [{ a: 10 }, { a: 9 }, { a: undefined }, { a: 11 }];
    expect(values.sortByArrayelement(list, 'a', false)).toBe(list);
    // Numbers are compared as numbers, since as text 9 would lead. The reversed direction doesn't
    // move the missing field from the end.
    expect(list.map(({ a }) => a)).toEqual([11, 10, 9, undefined]);
  });

  it('compares lists and finds the nearest value', () => {
    expect(values.compareArrays([1, 2, 2], [2, 1, 2], true)).toBe(true);
    // Each match is used up: the first 2 takes the only 2 on the other side, and the second finds
    // none.
    expect(values.compareArrays([1, 2, 2], [2, 1, 1], true)).toBe(false);
    expect(values.compareArrays([1, 2], [2, 1])).toBe(false);
    expect([values.getNearestValue([95, 100, 105], 98), values.getNearestValue([], 1)]).toEqual([100, undefined]);
  });
});
