import { expect, it } from 'vitest';
import { institutionalData } from './administration/institution';
import { inLanguage } from './language';

it('tells whoever reads Arabic in Arabic what the institution says', () => {
  const texts = Object.values(inLanguage('AR', institutionalData)).filter(value => typeof value === 'string');
  expect(texts.filter(text => / [a-z]/.test(text))).toEqual([]);
});

it('A transaction in Arabic keeps the name of its instrument and of the portfolio whole', () => {
  expect(inLanguage('AR', 'Calm income: Sell 3 Sample Bank at 2.5')).toBe(
    '⁨Calm income⁩: بيع 3 من Sample Bank بسعر 2.5',
  );
  const named = { EN: 'Coupon of Sands 4.5% 2029', AR: 'Coupon of الرمال 4.5% 2029' };
  expect([inLanguage('AR', named), inLanguage('EN', named)]).toEqual(['دفعة عائد الرمال ⁨4.5%⁩ 2029', named.EN]);
});
