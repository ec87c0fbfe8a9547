import { maySplitQuantity } from './disclosure-rule';

describe('The rule that lets a part of an order be shown', () => {
  it.each<[string, string | undefined, number | undefined, boolean]>([
    ['holds', 'function(price, quantity){ return (price * quantity) > 100000; }', 150_000, true],
    ['does not hold', 'function(price, quantity){ return (price * quantity) > 100000; }', 50_000, false],
    ['stands the other way round', '{ 100000 <= (price * quantity) }', 100_000, true],
    ['names no value', 'function(price){ return price > 1; }', 150_000, false],
    ['does something else', '{ alert((price * quantity)) }', 150_000, false],
    ['has no braces', '(price * quantity) > 1', 150_000, false],
    ['has no order', '{ (price * quantity) > 1 }', undefined, false],
    ['is missing', undefined, 150_000, false],
  ])('%s', (_, rule, value, expected) => {
    expect(maySplitQuantity(rule, value)).toBe(expected);
  });
});
