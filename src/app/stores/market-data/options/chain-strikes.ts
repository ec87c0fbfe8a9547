import { OptionType } from '@protocol/codes/options';
import { OptionChainRowEntity } from '../quotes/option-chain-row-entity';
import { StockEntity } from '../quotes/stock-entity';
import { OptionChain, OptionSeries, OptionTerm } from './option-chain';

/** Where the contracts of an order stand in the chain of their underlying. */
export interface ChainPlace {
  /** "YYYYMMDD" */
  readonly expiry: string;
  readonly term: OptionTerm;
  /** Key of the root series; adjusted contracts have one of their own. */
  readonly root?: string;
}

/** The contracts at a place; without a series of that root the first one of the term. */
export function seriesAt(
  { dataMap }: Pick<OptionChain, 'dataMap'>,
  { expiry, term, root = '' }: ChainPlace,
): OptionSeries | undefined {
  const series = dataMap[expiry]?.[term];
  return series?.[root] ?? Object.values(series ?? {})[0];
}

export function contractOf(row: OptionChainRowEntity, type: OptionType): StockEntity {
  return type === OptionType.Call ? row.callObject : row.putObject;
}

/** The row whose strike is nearest to the price; of two that are as near, the lower one. */
export function nearestRow(rows: readonly OptionChainRowEntity[], price: number): OptionChainRowEntity | undefined {
  const distance = ({ callObject }: OptionChainRowEntity) => Math.abs(callObject.strikePrice - price);
  return rows.reduce<OptionChainRowEntity | undefined>(
    (nearest, row) => (!nearest || distance(row) < distance(nearest) ? row : nearest),
    undefined,
  );
}

/**
 * A put and a call of the next higher strike, bought together. At the highest strike there is none above, so the put
 * steps down. Nothing where a series has a single strike.
 */
export function strangleAt(
  rows: readonly OptionChainRowEntity[],
  row: OptionChainRowEntity,
): OptionChainRowEntity | undefined {
  const place = Math.min(
    rows.findIndex(other => other.putObject === row.putObject),
    rows.length - 2,
  );
  return strangleOf(rows[place], rows[place + 1]);
}

export function strangleOf(
  put: OptionChainRowEntity | undefined,
  call: OptionChainRowEntity | undefined,
): OptionChainRowEntity | undefined {
  return put && call && new OptionChainRowEntity(call.callObject, put.putObject, put.baseObject);
}
