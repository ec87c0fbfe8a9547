import { quantityFor } from './ticket-rules';

it.each([
  [200, { price: 251, priceFactor: 1000, decimals: 0 }, 796],
  [100, { price: 3, priceFactor: 1, decimals: 2 }, 33.33],
  [200, { price: 3, priceFactor: 1, decimals: 4 }, 66.6666],
  [0.3, { price: 0.1, priceFactor: 1, decimals: 0 }, 3],
])('an amount of %s never buys more than it pays for: %j', (amount, terms, quantity) => {
  expect(quantityFor(amount, terms)).toBe(quantity);
});
