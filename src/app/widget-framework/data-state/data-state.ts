import { AnswerState } from '@app/stores/market-data/asked-once';

/** Where data stands that a screen has asked for: a word of `AskedOnce.stateOf()`, or an answer of the trade back end. */
export type DataState =
  | AnswerState
  /** Nothing was asked for: the customer has to choose a symbol first. */
  | 'noSymbol'
  | { readonly kind: 'answered' }
  /** The reason is a text for the customer. */
  | { readonly kind: 'refused' | 'silent'; readonly reason: string };

export type ShownState = AnswerState | 'noSymbol' | 'late';

const shownKinds = { answered: 'there', refused: 'failed', silent: 'late' } as const;

export function shownState(state: DataState): ShownState {
  return typeof state === 'string' ? state : shownKinds[state.kind];
}

/** Of something that is empty: once its answer is there, there is none. */
export function emptyState(state: DataState): DataState {
  return shownState(state) === 'there' ? 'none' : state;
}
