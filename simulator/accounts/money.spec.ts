/*
 * Pins down the money arithmetic on whole minor units: valuing, rounding, converting and
 * splitting.
 */
import { amountOf, convert, portion, valueOf } from './money';

describe('money', () => {
  it.each([
    ['minor-unit share', { settlementCurrency: 'KWD', multiplier: 1, priceFactor: 1000 }, 1000, 250, 250_000],
    ['dollar share', { settlementCurrency: 'USD', multiplier: 1, priceFactor: 1 }, 3, 101.25, 30_375],
    ['option', { settlementCurrency: 'USD', multiplier: 100, priceFactor: 1 }, 2, 1.05, 21_000],
    ['bond', { settlementCurrency: 'USD', multiplier: 0.01, priceFactor: 1 }, 10_000, 98.125, 981_250],
    ['part of a share', { settlementCurrency: 'USD', multiplier: 1, priceFactor: 1 }, 0.1234, 101.25, 1249],
  ])('values a %s in the smallest unit', (_name, instrument, quantity, price, value) => {
    expect(valueOf(instrument, quantity, price)).toBe(value);
  });

  // In binary 1.005 lies slightly below its written value, so plain multiplication would round it
  // to 100.
  it.each([
    [1.005, 101],
    [-1.005, -101],
    [1.0049999, 100],
    [1e-7, 0],
  ])('rounds %d once, half away from zero', (amount, minor) => {
    expect(amountOf('USD', [amount])).toBe(minor);
  });

  // 250.5 dinars at 3.25 are 814.125 dollars; the half cent rounds up.
  it('converts between currencies with different smallest units', () => {
    expect(convert(250_500, 'KWD', 'USD', 3.25)).toBe(81_413);
  });

  // The second part is taken from what is left, 667 after 333, so the remainder ends up in it.
  it('splits a cost without losing a unit over all parts', () => {
    const first = portion(1000, 1, 3);
    expect(first + portion(1000 - first, 2, 2)).toBe(1000);
  });
});
