import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import ts from 'typescript';
import { readWritten } from './written-values';

const SEGMENTS = '../../src/app/stores/market-data/master-data/segment-records.ts';
const DIGITS: Readonly<Record<string, string>> = { string: '1010', number: '1010', boolean: '1' };
/** What one record has as a text and another one as a number; their readers take both. */
const TWO_FORMS = ['assetClass', 'date', 'strategy', 'type'];
/** Clients write these, and get them back as they were. */
const OWN_RECORDS = ['AlertCriteria', 'AlertListParameters', 'AlertTriggers'];

/** "name: type" of each text, number and flag, also of those in records within records. */
function fieldsIn(node: ts.Node): readonly string[] {
  if (ts.isInterfaceDeclaration(node) && OWN_RECORDS.includes(node.name.text)) return [];
  const type = ts.isPropertySignature(node) && node.type?.getText().replace(' | null', '');
  if (type && Object.hasOwn(DIGITS, type)) return [`${node.name.getText()}: ${type}`];
  return node.getChildren().flatMap(fieldsIn);
}

function declaredFields(): readonly string[] {
  const files = readdirSync(import.meta.dirname).filter(name => name.endsWith('records.ts'));
  const paths = [...files, SEGMENTS].map(name => join(import.meta.dirname, name));
  return paths.flatMap(path =>
    fieldsIn(ts.createSourceFile(path, readFileSync(path, 'utf8'), ts.ScriptTarget.Latest, true)),
  );
}

describe('readWritten', () => {
  it.each([
    ['symbolCode', 1010, '1010'],
    ['lastTradedDate', 20250604, '20250604'],
    ['lastTradedTime', 73015, '073015'],
    ['decimalPlaces', '3', 3],
    ['lastTradePrice', '101.25', 101.25],
    ['lastTradePrice', '-', '-'],
    ['maxPrice', '-1', -1],
    ['offsetMin', '-300', -300],
    ['isSuspended', '0', false],
    ['isSuspended', 1, true],
    ['isSharia', 'true', true],
    ['shortDesc', '0', '0'],
    ['lotSize', '', undefined],
    ['volume', '1.2E7', 12_000_000],
    ['unknown', '007', '007'],
    ['openTime', 600, '0600'],
    ['date', 20260604135600, '20260604135600'],
    ['date', '-86400000', -86_400_000],
    ['isMainIndex', 'Y', '1'],
  ])('gives %s, written as %j, its one form', (name, written, read) => {
    expect(readWritten(name, written)).toBe(read);
  });

  it('gives the fields of all records the type that is declared', () => {
    const isOther = (field: string) => {
      const [name = '', type = ''] = field.split(': ');
      return !TWO_FORMS.includes(name) && typeof readWritten(name, DIGITS[type] ?? '') !== type;
    };
    expect(new Set(declaredFields().filter(isOther))).toEqual(new Set());
  });
});
