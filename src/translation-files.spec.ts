import arabic from './assets/localization/ar.json';
import english from './assets/localization/en.json';

const placeholders = (text = '') => (text.match(/\|\w+\|/g) ?? []).sort().join();

describe('translation files', () => {
  const en: Record<string, string> = english.TRANSLATIONS.EN;
  const ar: Record<string, string> = arabic.TRANSLATIONS.AR;

  it('hold the same keys, sorted', () => {
    expect(Object.keys(en)).toEqual(Object.keys(en).sort());
    expect(Object.keys(ar)).toEqual(Object.keys(en));
  });

  it('have a text and the same placeholders under each key', () => {
    const broken = Object.keys(en).filter(
      key => !en[key] || !ar[key] || placeholders(en[key]) !== placeholders(ar[key]),
    );
    expect(broken).toEqual([]);
  });
});
