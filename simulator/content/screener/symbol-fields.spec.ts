/*
 * Reads the shared rule file of each language and checks that the screener's field table knows
 * every name the rules ask for. Formulas are run with a reader that only records those names.
 */
import { readFileSync } from 'node:fs';
import { parseExpression } from './expression';
import { isSymbolField } from './symbol-fields';

interface Group {
  readonly CAT: readonly { readonly SUBCAT: readonly { readonly FORMULA: string; readonly SORT_OPT: string }[] }[];
}

describe('published screener rules', () => {
  it.each(['en', 'ar'])('can all be screened and sorted (%s)', language => {
    const path = `../../../shared-remote-resources/screener_conf_velta_${language}.json`;
    const groups = JSON.parse(readFileSync(new URL(path, import.meta.url), 'utf8')) as readonly Group[];
    const rules = groups.flatMap(group => group.CAT).flatMap(criterion => criterion.SUBCAT);
    expect(rules.length).toBeGreaterThan(20);
    for (const { FORMULA, SORT_OPT } of rules) {
      const asked = new Set<string>();
      // `add` gives back the set, so `&& undefined` makes every field read as undefined.
      parseExpression(FORMULA)(field => asked.add(field) && undefined);
      expect([...asked, SORT_OPT].filter(field => !isSymbolField(field))).toEqual([]);
    }
  });
});
