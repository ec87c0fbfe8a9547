import { SignalRecord, SignalsSection, TopStocksSection } from '@protocol/price/research-records';
import { SymbolIdentity } from '@protocol/price/records';
import { percentOf } from '@protocol/price/written-values';

export type SignalListName = Exclude<keyof SignalsSection, 'totalSignalCount'>;
export type TopStockListName = keyof TopStocksSection;

/** One entry of a ranking. */
export interface TopStockItem extends SymbolIdentity {
  /** A text where it is shown in per cent. */
  value: number | string;
  stockLabel: string;
  stockDescription: string;
}

/** A symbol with the indicators that spoke for buying and selling in the last session and in the one before. */
export interface SignalItem extends TopStockItem, Omit<SignalRecord, 'value'> {
  buyIndicatorsLastSessionArray: readonly string[];
  sellIndicatorsLastSessionArray: readonly string[];
  buyIndicatorsPrevSessionArray: readonly string[];
  sellIndicatorsPrevSessionArray: readonly string[];
  totalSignalCount: number;
}

export type TopStockLists = Record<TopStockListName, readonly TopStockItem[]>;
export type SignalLists = Record<SignalListName, readonly SignalItem[]>;
/** Whether each list has entries. */
export type AvailableData = Readonly<Record<TopStockListName | SignalListName, boolean>>;

export const createTopStockLists = (): TopStockLists => ({
  topPERatio: [],
  topGainers: [],
  topPBRatio: [],
  topLosers: [],
  topDivendYield: [],
  topActiveByVolume: [],
  topUpsidePotential: [],
  topActiveByTurnover: [],
});

export const createSignalLists = (): SignalLists => ({
  recentDailyBullishSignals: [],
  recentDailyBearishSignals: [],
  recentHourlyBullishSignals: [],
  recentHourlyBearishSignals: [],
});

export const topStockNames = Object.keys(createTopStockLists()) as readonly TopStockListName[];
export const signalNames = Object.keys(createSignalLists()) as readonly SignalListName[];

/** Their values come as fractions. */
export const percentageLists: ReadonlySet<TopStockListName> = new Set([
  'topGainers',
  'topLosers',
  'topDivendYield',
  'topUpsidePotential',
]);

/** 0.0523 reads "5.23": the digits that binary fractions add are cut off. */
export function percentageText(fraction: number | string): string {
  return String(percentOf(Number(fraction)));
}
