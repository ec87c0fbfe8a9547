import { OptionDateRecord } from '@protocol/price/records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { generateKey } from '@app/core/formatting/keys';
import { LiveEntity } from '@app/core/live/live-entity';
import { OptionChainRowEntity } from '../quotes/option-chain-row-entity';
import { StockEntity } from '../quotes/stock-entity';

export enum OptionTerm {
  Weekly = 0,
  Monthly = 1,
}

/** An expiry as users choose it; a date may have a weekly and a monthly one. */
export interface OptionExpiryEntry extends OptionDateRecord {
  /** The date to show. */
  readonly date: string;
  /** How long it is until then, to show. */
  readonly remDays: string;
  /** Date and term, joined by "~". */
  readonly expTerm: string;
}

/** The contracts of one root symbol, by ascending strike. */
export interface OptionSeries {
  readonly optionData: readonly OptionChainRowEntity[];
  readonly strikePriceList: readonly number[];
}

export interface OptionExpiryData {
  readonly [OptionTerm.Weekly]?: OptionTermData;
  readonly [OptionTerm.Monthly]?: OptionTermData;
  /** The rows of all terms and roots. */
  readonly optionDataObj: readonly OptionChainRowEntity[];
}

/** By root-series key. */
export type OptionTermData = Readonly<Record<string, OptionSeries>>;

/** By expiry, "YYYYMMDD". */
export type OptionDataMap = Readonly<Record<string, OptionExpiryData | undefined>>;

/** What is known of the options on one underlying; contracts only of the expiries that somebody asked for. */
export class OptionChain extends LiveEntity {
  expDatesList: readonly string[] = [];
  optChainExpDatesList: readonly OptionExpiryEntry[] = [];
  dataMap: OptionDataMap = {};

  constructor(readonly underlying: SymbolPair) {
    super();
  }
}

export interface ChainRow {
  readonly term: OptionTerm;
  readonly entity: OptionChainRowEntity;
}

/** Where the contracts of the same series stand. */
export function rootSeriesKey({ exchangeCode, rootSymbol }: StockEntity): string {
  return generateKey(exchangeCode, rootSymbol);
}

export function termOf({ term }: OptionDateRecord): OptionTerm {
  return term === 'W' ? OptionTerm.Weekly : OptionTerm.Monthly;
}

/** The strikes of one expiry, whatever their order, under their terms and roots. */
export function groupRows(rows: readonly ChainRow[]): OptionExpiryData {
  const ordered = rows.toSorted((one, other) => strikeOf(one.entity) - strikeOf(other.entity));
  const data: Partial<Record<OptionTerm, OptionTermData>> = {};
  for (const term of new Set(ordered.map(row => row.term))) {
    data[term] = groupByRoot(ordered.filter(row => row.term === term).map(({ entity }) => entity));
  }
  return { ...data, optionDataObj: ordered.map(({ entity }) => entity) };
}

function groupByRoot(rows: readonly OptionChainRowEntity[]): OptionTermData {
  const series: Record<string, OptionSeries> = {};
  for (const key of new Set(rows.map(({ callObject }) => rootSeriesKey(callObject)))) {
    const optionData = rows.filter(({ callObject }) => rootSeriesKey(callObject) === key);
    series[key] = { optionData, strikePriceList: optionData.map(strikeOf) };
  }
  return series;
}

function strikeOf({ callObject }: OptionChainRowEntity): number {
  return callObject.strikePrice;
}
