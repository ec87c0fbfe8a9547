import { SignalRecord, SignalsSection, TopStocksSection } from '@protocol/price/research-records';
import { SymbolIdentity } from '@protocol/price/records';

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

const noTopStocks: readonly TopStockItem[] = [];
const noSignals: readonly SignalItem[] = [];

export const emptyTopStockLists = {
  topPERatio: noTopStocks,
  topGainers: noTopStocks,
  topPBRatio: noTopStocks,
  topLosers: noTopStocks,
  topDivendYield: noTopStocks,
  topActiveByVolume: noTopStocks,
  topUpsidePotential: noTopStocks,
  topActiveByTurnover: noTopStocks,
} satisfies Record<TopStockListName, readonly TopStockItem[]>;

export const emptySignalLists = {
  recentDailyBullishSignals: noSignals,
  recentDailyBearishSignals: noSignals,
  recentHourlyBullishSignals: noSignals,
  recentHourlyBearishSignals: noSignals,
} satisfies Record<SignalListName, readonly SignalItem[]>;

export const topStockNames = Object.keys(emptyTopStockLists) as readonly TopStockListName[];
export const signalNames = Object.keys(emptySignalLists) as readonly SignalListName[];

/** Whether each list has entries. */
export type AvailableData = Readonly<Record<TopStockListName | SignalListName, boolean>>;

export function availability(isAvailable: (name: TopStockListName | SignalListName) => boolean): AvailableData {
  return Object.fromEntries([...topStockNames, ...signalNames].map(name => [name, isAvailable(name)])) as AvailableData;
}

/** Their values come as fractions. */
export const percentageLists: ReadonlySet<TopStockListName> = new Set([
  'topGainers',
  'topLosers',
  'topUpsidePotential',
]);

/** 0.0523 reads "5.23": the digits that binary fractions add are cut off. */
export function percentageText(fraction: number | string): string {
  return String(Number((100 * Number(fraction)).toPrecision(12)));
}
