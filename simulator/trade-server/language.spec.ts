import { expect, it } from 'vitest';
import { institutionalData } from './administration/institution';
import { inLanguage } from './language';

it('tells whoever reads Arabic in Arabic what the institution says', () => {
  const texts = Object.values(inLanguage('AR', institutionalData)).filter(value => typeof value === 'string');
  expect(texts.filter(text => / [a-z]/.test(text))).toEqual([]);
});
