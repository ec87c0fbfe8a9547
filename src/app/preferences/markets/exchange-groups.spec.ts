/*
 * Checks the sorting of markets into countries and the decision about what to save after ticking.
 * The first test puts both levels out of order on purpose, and the table sets ticked markets
 * against an earlier choice.
 */
import { exchangesToKeep, groupExchanges } from './exchange-groups';

describe('Markets of the symbol search', () => {
  it('stand in the order of their codes within countries in the order of their names', () => {
    const exchange = (code: string, groupName: string) => ({ code, name: code, groupName });
    const groups = groupExchanges([
      exchange('NYSE', 'United States'),
      exchange('GLF', 'Kuwait'),
      exchange('AMEX', 'United States'),
    ]);
    // Each group is flattened to its name followed by its codes, so one comparison covers both
    // orders.
    expect(groups.map(({ name, exchanges }) => [name, ...exchanges.map(({ code }) => code)])).toEqual([
      ['Kuwait', 'GLF'],
      ['United States', 'AMEX', 'NYSE'],
    ]);
  });

  it.each([
    ['all', 'A,B,C', undefined, undefined],
    ['all after a choice, also those that come later', 'A,B,C', ['A'], null],
    ['some', 'A,C', undefined, ['A', 'C']],
    ['the same in another order', 'A,C', ['C', 'A'], undefined],
    ['others', 'B', ['A'], ['B']],
  ])('are kept when the customer wants %s', (_, ticked, saved, kept) => {
    // Undefined means that nothing needs saving, while null replaces an earlier choice with all
    // markets.
    expect(exchangesToKeep(['A', 'B', 'C'], new Set(ticked.split(',')), saved)).toEqual(kept);
  });
});
