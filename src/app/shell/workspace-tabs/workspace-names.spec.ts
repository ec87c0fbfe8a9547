/*
 * Checks the pure helpers for numbering, refusing and translating workspace names, with plain
 * objects.
 */
import { isFreeName, nextNumber, shownName, uniqueName } from './workspace-names';

const workspace = (id: string, name: string) => ({ id, config: { name } });

describe('names of workspaces', () => {
  // In the third row 4 and 2 lead to number 5, but Workspace 5 is taken, so the loop goes on to 6.
  it.each([
    { counters: [4], opened: [], expected: 5 },
    { counters: [0, 4], opened: [workspace('layout-1~7', 'Mine')], expected: 8 },
    { counters: [4], opened: [workspace('layout-1~2', 'Workspace 5')], expected: 6 },
    { counters: [], opened: [], expected: 1 },
  ])('the next one after $counters is number $expected', ({ counters, opened, expected }) => {
    expect(nextNumber(counters, opened)).toBe(expected);
  });

  it('leave each workspace its own place among the preferences', () => {
    expect(['', '__proto__', 'Mine', 'Yours'].map(name => isFreeName(name, ['Mine']))).toEqual([
      false,
      false,
      false,
      true,
    ]);
    expect(uniqueName('Mine', ['Mine', 'Mine (2)'])).toBe('Mine (3)');
  });

  it('speak the language of the user until he gives others', () => {
    expect(shownName('Workspace 12', 'مساحة العمل')).toBe('مساحة العمل 12');
    // The pattern needs a digit right after the word, so a name like this stays as typed.
    expect(shownName('Workspace for 12', 'مساحة العمل')).toBe('Workspace for 12');
  });
});
