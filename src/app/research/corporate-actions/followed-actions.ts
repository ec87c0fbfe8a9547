/*
 * Follows the corporate actions of the shown company and hands out the part a caller asks for,
 * with a state and a retry to match. The store's answer passes through followAnswer into a
 * computed list that is filtered and then reversed, and the state is derived from whether that
 * list has entries.
 */
import { Signal, computed, inject } from '@angular/core';
import { CorporateActionType } from '@protocol/codes/corporate-actions';
import { CorporateActionMark } from '@app/stores/market-data/corporate-actions/corporate-action-entity';
import { CorporateActionsDataStore } from '@app/stores/market-data/corporate-actions/corporate-actions-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { followAnswer, stateOfPart } from '@app/widget-framework/widget/follow-answer';

/**
 * A type that is not in this set counts as 'others', so a further kind of dividend has to be added
 * here to appear among the dividends.
 */
const dividendTypes: ReadonlySet<CorporateActionType> = new Set([
  CorporateActionType.CashDividend,
  CorporateActionType.FundDividend,
  CorporateActionType.StockDividend,
]);

type Part = 'dividends' | 'others' | 'all';

interface FollowedActions {
  /** The latest first. */
  readonly actions: Signal<readonly CorporateActionMark[]>;
  /**
   * Speaks for the chosen part and not for the whole answer: a company with splits alone has no
   * entries for 'dividends'.
   */
  readonly state: Signal<DataState>;
  readonly retry: () => void;
}

/** Corporate actions of the company that the widget shows. To be called in a field initialiser. */
export function followCorporateActions(part: Part): FollowedActions {
  const company = followAnswer(inject(CorporateActionsDataStore).symbols, pair => pair);
  // Compares two booleans: a cash dividend gives true === true for 'dividends' and is kept, but
  // true === false for 'others' and is left out.
  const isMeant = ({ type }: CorporateActionMark) =>
    part === 'all' || dividendTypes.has(type) === (part === 'dividends');
  // reverse works in place, and filter has made a new array before it, so the list in the store
  // keeps its order. The latest comes first as long as the store lists the oldest first.
  const actions = computed(() => (company.item()?.corprateActions ?? []).filter(isMeant).reverse());
  return { actions, state: stateOfPart(company, () => actions().length > 0), retry: company.retry };
}
