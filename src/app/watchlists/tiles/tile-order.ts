import { WatchlistSettingsOptions } from '@app/constants/watchlist-settings-options';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';

type TileSort = (typeof WatchlistSettingsOptions.sortTypes)[number]['id'];

const TILE_WIDTH = 150;
const TILE_GAP = 8;

const byCode = new Intl.Collator('en', { numeric: true });

/** Codes rise, figures fall; without a sort the tiles stand as the customer has put them. */
export function sortTiles(rows: readonly StockEntity[], sort: string | undefined): readonly StockEntity[] {
  switch (sort as TileSort | undefined) {
    case 'dispCode':
      return rows.toSorted((one, other) => byCode.compare(symbolName(one), symbolName(other)));
    case 'lastTradedPrice':
    case 'perChange':
    case 'turnover':
    case 'trades': {
      const field = sort as Exclude<TileSort, 'dispCode'>;
      return rows.toSorted((one, other) => other[field] - one[field]);
    }
    default:
      return rows;
  }
}

/** As many tiles in a row as the customer wants, fewer where there is no room for them. */
export function tilesPerRow(zoomLevel: number, width: number): number {
  return Math.max(1, Math.min(zoomLevel + 1, Math.floor((width + TILE_GAP) / (TILE_WIDTH + TILE_GAP))));
}

export function inRows<Item>(items: readonly Item[], count: number): readonly (readonly Item[])[] {
  return Array.from({ length: Math.ceil(items.length / count) }, (_, row) =>
    items.slice(row * count, (row + 1) * count),
  );
}
