import { readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { drawingPath } from './drawing-path';
import { FIRST_ICONS, LUCIDE_NAMES, NAMED_DRAWINGS } from './icon-list';

const OWN_DRAWINGS = new URL('./drawings/', import.meta.url);
const LUCIDE_DRAWINGS = new URL('../../node_modules/lucide-static/icons/', import.meta.url);

const table = (file: string) => fileURLToPath(new URL(`../../src/app/widget-framework/icon/${file}`, import.meta.url));

/** The files that the application bundles, with their sources: the path of each icon, by name. */
export function iconTables(): Readonly<Record<string, string>> {
  const entries = Object.entries(drawings());
  const isFirst = ([name]: readonly [string, string]) => FIRST_ICONS.includes(name);
  return {
    [table('first-drawings.ts')]: source(
      ['/** What the login page shows. */', '// prettier-ignore', 'export const FIRST_DRAWINGS = {'],
      entries.filter(isFirst),
    ),
    [table('icon-drawings.ts')]: source(
      [
        "import { FIRST_DRAWINGS } from './first-drawings';",
        '',
        '/** Each icon as the data of one path in a square of 24. */',
        '// prettier-ignore',
        'export const ICON_DRAWINGS = {',
        '  ...FIRST_DRAWINGS,',
      ],
      entries.filter(entry => !isFirst(entry)),
    ),
  };
}

function source(opening: readonly string[], entries: readonly (readonly [string, string])[]): string {
  return [
    '// Made by `npx tsx tools/icons/build.ts` from tools/icons. Drawings of lucide: ISC licence.',
    '',
    ...opening,
    ...entries.map(([name, path]) => `  ${key(name)}: '${path}',`),
    '} as const;',
    '',
  ].join('\n');
}

function drawings(): Record<string, string> {
  const own = readdirSync(OWN_DRAWINGS).map(file => [file.replace('.svg', ''), new URL(file, OWN_DRAWINGS)] as const);
  const named = Object.entries(NAMED_DRAWINGS).map(([name, drawing]) => [name, lucide(drawing)] as const);
  const plain = LUCIDE_NAMES.map(name => [name, lucide(name)] as const);
  const sources = [...named, ...own, ...plain].sort(([a], [b]) => a.localeCompare(b, 'en', { numeric: true }));
  return Object.fromEntries(sources.map(([name, file]) => [name, drawingPath(readFileSync(file, 'utf8'))]));
}

function lucide(name: string): URL {
  return new URL(`${name}.svg`, LUCIDE_DRAWINGS);
}

function key(name: string): string {
  return /^\w+$/.test(name) ? name : `'${name}'`;
}
