/*
 * Runs the helpers on good input and on input they must turn down: a date cut short, an empty
 * text, month 0 and addresses that are no web pages.
 */
import { listingDate, monthName, webAddress } from './company-facts';

describe('facts of a company', () => {
  it.each([
    ['20191105', '2019-11-05'],
    ['201911', undefined],
    ['', undefined],
  ])('reads the listing date %j', (text, date) => {
    expect(listingDate(text)).toBe(date);
  });

  it('names months in the language of the page', () => {
    expect([monthName(2, 'EN'), monthName(2, 'AR'), monthName(0, 'EN')]).toEqual(['February', 'فبراير', '']);
  });

  it('offers pages of the web alone', () => {
    expect(['https://acme.example', 'javascript:alert(1)', 'acme'].map(webAddress)).toEqual([
      'https://acme.example',
      '',
      '',
    ]);
  });
});
