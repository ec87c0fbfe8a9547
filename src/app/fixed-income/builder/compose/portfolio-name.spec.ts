/*
 * Checks names made of one, two and more than two parts.
 */
import { portfolioName } from './portfolio-name';

describe('portfolioName', () => {
  it.each([
    [['ACME'], 'ACME'],
    [['ACME', 'BOLT'], 'ACME & BOLT'],
    [['ACME', 'BOLT', 'CORE', 'DUSK'], 'ACME & BOLT & ...'],
  ])('makes of %j "%s"', (parts, name) => {
    expect(portfolioName(parts)).toBe(name);
  });
});
