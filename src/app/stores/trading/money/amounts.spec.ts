import { convertAmount, percentageOf, sumOf, tidyAmount, toNumber, valueAtPrice } from './amounts';

describe('amounts', () => {
  it.each([
    { name: 'a share quoted in fils', quantity: 1000, price: 250.5, conversion: { priceFactor: 1000 }, value: 250.5 },
    {
      name: 'a bond in per cent of its face value',
      quantity: 10_000,
      price: 98.4,
      conversion: { unit: 0.01 },
      value: 9840,
    },
    { name: 'an option on 100 shares', quantity: 3, price: 1.15, conversion: { unit: 100 }, value: 345 },
    { name: 'a short position', quantity: -10, price: 8, conversion: {}, value: -80 },
    { name: 'a share in another currency', quantity: 7, price: 19.99, conversion: { rate: 0.305 }, value: 42.67865 },
    {
      name: 'nothing known of rate, unit and factor',
      quantity: 2,
      price: 3,
      conversion: { unit: 0, rate: 0 },
      value: 6,
    },
    { name: 'no number', quantity: NaN, price: 3, conversion: {}, value: 0 },
  ])('values $name', ({ quantity, price, conversion, value }) => {
    expect(valueAtPrice(quantity, price, conversion)).toBe(value);
  });

  it('keeps binary noise out of sums, so that halves are rounded as they read', () => {
    expect(tidyAmount(0.1 + 0.2)).toBe(0.3);
    expect(convertAmount(1.1, 1.1)).toBe(1.21);
    expect(Object.is(tidyAmount(-0), 0)).toBe(true);
  });

  it.each([
    { amounts: [2243.7, -2238], sum: 5.7 },
    { amounts: [0.1, 0.2, -0.3], sum: 0 },
    { amounts: [2_243_700.005, -2_243_700], sum: 0.005 },
    { amounts: [1.5e-9, 2e-9], sum: 3.5e-9 },
    { amounts: [NaN, 1], sum: 0 },
    { amounts: [], sum: 0 },
  ])('adds up $amounts', ({ amounts, sum }) => {
    expect(sumOf(amounts)).toBe(sum);
  });

  it('compares with the size of a cost, whatever its sign', () => {
    expect([percentageOf(20, -100), percentageOf(20, 0)]).toEqual([20, 0]);
  });

  it('reads charges that come as text, and takes anything else for nothing', () => {
    expect(['0.5', 2, 'n/a', null, undefined, '', Infinity].map(toNumber)).toEqual([0.5, 2, 0, 0, 0, 0, 0]);
  });
});
