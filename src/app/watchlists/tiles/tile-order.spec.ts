/*
 * Tries the sorting, the fitting and the cutting into rows with plain calls, on bare objects that
 * have just the fields the sorts read.
 */
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { inRows, sortTiles, tilesPerRow } from './tile-order';

const row = (dispCode: string, perChange: number) => ({ dispCode, perChange }) as StockEntity;

it('puts codes upwards and figures downwards, and leaves the order of the list without a sort', () => {
  const rows = [row('1010', 1), row('ACME', 3), row('99', 2)];
  const codes = (sort?: string) => sortTiles(rows, sort).map(({ dispCode }) => dispCode);
  expect(codes('dispCode')).toEqual(['99', '1010', 'ACME']);
  expect(codes('perChange')).toEqual(['ACME', '99', '1010']);
  expect([codes(), codes('gone')]).toEqual([codes('none'), ['1010', 'ACME', '99']]);
});

it.each([
  [1, 900, 2],
  [3, 900, 4],
  [3, 480, 3],
  [2, 100, 1],
])('shows as many tiles in a row as are wanted and fit: level %i on %i pixels', (level, width, count) => {
  // Level 3 wants four tiles, but 480 pixels hold floor(488 / 158) = 3; 100 pixels hold none, and
  // the count still stays at 1.
  expect(tilesPerRow(level, width)).toBe(count);
});

it('fills rows', () => {
  expect(inRows([1, 2, 3], 2)).toEqual([[1, 2], [3]]);
});
