import { listOf } from '@protocol/json';
import { TradeRecord } from '@protocol/trade/data';

const names = [
  'corporateActionsAsItsReceivedRecordList',
  'corporateActionsOneDayRecordList',
  'corporateActionsOneWeekRecordList',
  'corporateActionsSameDayRecordList',
] as const;

export type UpcomingEvents = Readonly<Record<(typeof names)[number], readonly unknown[]>>;

/** What companies are about to do, by the notice that the user wants; undefined when there is nothing. */
export function readUpcomingEvents(data: TradeRecord): UpcomingEvents | undefined {
  const lists = names.map(name => [name, listOf(data[name])] as const);
  return lists.some(([, list]) => list.length) ? (Object.fromEntries(lists) as UpcomingEvents) : undefined;
}
