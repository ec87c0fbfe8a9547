/*
 * Turns the key of a strategy into one made-up StockEntity, named and priced from its legs. find()
 * makes the row when first asked and returns the same object afterwards; flushed frames renew it
 * in place, so code that compares rows by identity sees no change of rows. listedPairs() leads
 * back from a row to the real symbols, for subscriptions and checks of exchanges.
 */
import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SymbolPair } from '@protocol/price/symbol-key';
import { FrameBatch } from '@app/core/live/frame-batch';
import { legsIn, readStrategyKey } from '@app/stores/market-data/quotes/watched-strategy';
import { multilegStrategyName } from '@app/stores/market-data/price-helper/strategy-names';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { strategyPrice } from '@app/stores/trading/options/strategy-legs';

interface StrategyRow {
  readonly row: StockEntity;
  readonly legs: readonly StockEntity[];
}

/** What the first contract says of both. */
const common = [
  ...['assetClass', 'currency', 'decimalPlaces', 'exchangeCode', 'isDelayed', 'isMetaLoaded'],
  ...['lotSize', 'optionDate', 'underlingStock', 'underlyingExchange'],
] as const;

/** Contracts that are watched together: each two are one row, at what they cost together. To be made where injection is possible. */
export class StrategyRows {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly rows = new Map<string, StrategyRow>();

  constructor() {
    inject(FrameBatch)
      .flushed.pipe(takeUntilDestroyed())
      .subscribe(changed => {
        // One changed leg is enough to renew a row; rows without one are left alone, which spares
        // needless redrawing.
        for (const known of this.rows.values()) if (known.legs.some(leg => changed.has(leg))) renew(known);
      });
  }

  /** Nothing for the key of a single symbol. */
  find(key: string): StockEntity | undefined {
    return this.rows.get(key)?.row ?? this.make(key);
  }

  private make(key: string): StockEntity | undefined {
    const { strategy: optionStrategyType, keysList } = readStrategyKey(key) ?? {};
    if (!keysList) return undefined;
    const legs = legsIn(keysList).map(pair => this.exchangeDataStore.getOrAddStock(pair));
    const row = this.exchangeDataStore.getEmptyStock();
    const named = { symbolCode: keysList, isOptionStrategy: true, optionStrategyType, keysList };
    // The type has to be set before renew() reads it for the name. Changes are NaN because renew()
    // works out prices only.
    row.setValues({ ...named, change: NaN, perChange: NaN });
    this.rows.set(key, { row, legs });
    // Called at once, so that the row has what its legs already know when find() returns, without
    // waiting for a frame.
    renew({ row, legs });
    return row;
  }
}

/** What the markets know of a row. */
export function listedPairs({
  exchangeCode,
  isOptionStrategy,
  keysList,
  symbolCode,
}: StockEntity): readonly SymbolPair[] {
  // A single symbol gives one pair, a strategy one for each leg, since no market knows the
  // strategy itself.
  return isOptionStrategy ? legsIn(keysList) : [[exchangeCode, symbolCode]];
}

function renew({ row, legs }: StrategyRow): void {
  const [first, second] = legs;
  // With fewer than two legs there is nothing to name or add up, and the row stays as made.
  if (!first || !second) return;
  const dispCode = multilegStrategyName(first, second, row.optionStrategyType);
  row.setValues({
    ...Object.fromEntries(common.map(name => [name, first[name]])),
    dispCode,
    longDesc: dispCode,
    shortDesc: dispCode.replace(first.optionSymbolGroupDescription, '').trim(),
    lastTradePrice: strategyPrice(legs, 'lastTradePrice'),
    bestAskPrice: strategyPrice(legs, 'bestAskPrice'),
    bestBidPrice: strategyPrice(legs, 'bestBidPrice'),
  });
}
