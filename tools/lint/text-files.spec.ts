/*
 * Runs Prettier with the plugin on translation files built in memory, so sorting, dropped
 * repetitions and refusal are tested through Prettier's own calls.
 */
import { check, format } from 'prettier';

const file = (...lines: string[]) =>
  ['{', '  "TRANSLATIONS": {', '    "EN": {', ...lines, '    }', '  }', '}', ''].join('\n');
/**
 * Prettier only needs the path as a name: the plugin sorts content just for .json files directly
 * inside assets/localization.
 */
const options = { filepath: 'src/assets/localization/en.json', plugins: ['./tools/lint/text-files.mjs'] };

describe('the layout of translation files', () => {
  it('mends what a merge of two sides leaves', async () => {
    const merged = file('      "B": "b"', '      "C": "say \\"c\\", twice"', '      "A": "a",', '      "B": "b",');
    const laidOut = file('      "A": "a",', '      "B": "b",', '      "C": "say \\"c\\", twice"');
    expect(await format(merged, options)).toBe(laidOut);
    expect(await check(merged, options)).toBe(false);
  });

  it('refuses a key with two texts', async () => {
    const twice = file('      "A": "first",', '      "A": "second"');
    await expect(format(twice, options)).rejects.toThrow('"A" stands twice: "first" and "second"');
  });
});
