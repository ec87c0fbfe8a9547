import { CorporateActionParticipation, CorporateActionType } from '@protocol/codes/corporate-actions';
import { ListFilterConstant } from '@app/constants/filters';
import { DaySpan, lastDays, nextDays, wireDay } from '@app/widget-framework/shared-controls/day-span';

const SHOWN_DAYS = 7;

export type ListOrder = 'ASC' | 'DSC';

/** By what events are searched. */
export type SymbolSearch = 'exchange' | 'symbol';

/** What the fields of the filter say. */
export interface EventChoice extends DaySpan {
  readonly selectedCAType: CorporateActionParticipation | typeof ListFilterConstant.All;
  readonly selectedCAEvent: string;
  readonly selectedSearchType: SymbolSearch;
  readonly selectedExchangeCode: string;
  readonly selectedSymbolCode: string;
}

/** The same as the list asks for it. */
export interface CorporateActionTerms extends Omit<EventChoice, keyof DaySpan | 'selectedSearchType'> {
  /** Tag of the field that the back end sorts by. */
  readonly sortTag: string;
  readonly sortType: ListOrder;
  readonly fromDate: string;
  readonly toDate: string;
}

/** Those that concern shareholders, in the order in which they are offered. */
export const corporateActionEvents: readonly CorporateActionType[] = [
  CorporateActionType.StockSplit,
  CorporateActionType.ReverseSplit,
  CorporateActionType.CashDividend,
  CorporateActionType.RightIssues,
  CorporateActionType.BonusShares,
  CorporateActionType.Merging,
  CorporateActionType.SpinOff,
  CorporateActionType.StockDividend,
  CorporateActionType.DeListing,
];

/** All of one week: the coming one, or the last one. */
export function firstChoice(historyMode: boolean, now: number): EventChoice {
  const { All } = ListFilterConstant;
  return {
    ...(historyMode ? lastDays : nextDays)(SHOWN_DAYS, now),
    selectedCAType: All,
    selectedCAEvent: All,
    selectedSearchType: 'exchange',
    selectedExchangeCode: All,
    selectedSymbolCode: All,
  };
}

/** By the day until which holders must choose, the latest first. */
export function termsOf({ fromDate, toDate, selectedSearchType: _, ...choice }: EventChoice): CorporateActionTerms {
  return {
    ...choice,
    sortTag: 'CA_KVR_ELEC_DTE',
    sortType: 'DSC',
    fromDate: wireDay(fromDate),
    toDate: wireDay(toDate),
  };
}
