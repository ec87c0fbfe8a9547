/*
 * Checks the way from ticks in the field to the question for the back end, and to the names shown
 * for them, on two categories with two parts and one part.
 */
import { allOf, categoryEntries, categoryTerm, namesOf, tick } from './category-choice';

const part = (id: string) => ({ [id]: { id, longDesc: id } });
/**
 * Part ids get their category in front here: all ticks together are 1, 1/11, 1/12, 2 and 2/21.
 */
const entries = categoryEntries({
  1: { id: '1', longDesc: 'Shares', subCategoryMap: { ...part('11'), ...part('12') } },
  2: { id: '2', longDesc: 'Charts', subCategoryMap: part('21') },
});

describe('the choice of categories', () => {
  // Takes away just the one id that was clicked, as the field does; tick has to settle the rest.
  const without = (ids: readonly string[], gone: string) => ids.filter(id => id !== gone);

  it.each([
    ['everything', allOf(entries), { CAT: ['1', '2'] }],
    ['one category', tick(entries, allOf(entries), without(allOf(entries), '1')), { CAT: ['2'] }],
    ['parts of a category', tick(entries, allOf(entries), without(allOf(entries), '1/12')), { SCAT: ['11', '21'] }],
    ['a category whose parts are all ticked', tick(entries, ['1/11'], ['1/11', '1/12']), { CAT: ['1'] }],
    ['nothing', [], { CAT: [] }],
  ])('asks for %s', (_case, ticked, term) => {
    expect(categoryTerm(entries, ticked)).toEqual(term);
  });

  it('asks for everything where there are no categories', () => {
    expect(categoryTerm([], [])).toEqual({});
  });

  it.each([
    [allOf(entries), undefined],
    [['1', '1/11', '1/12'], 'Shares'],
    [['1/12', '2', '2/21'], '12, Charts'],
    [[], ''],
  ])('calls %j %s', (ticked, names) => {
    expect(namesOf(entries, ticked)).toBe(names);
  });
});
