import { Signal, computed, inject, linkedSignal, untracked } from '@angular/core';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { LiveEntity } from '@app/core/live/live-entity';
import { AnswerState, AskedOnce } from '@app/stores/market-data/asked-once';
import { DataState, emptyState } from '../data-state/data-state';
import { HostWidgetDirective } from './host-widget.directive';
import { whileInView } from './while-in-view';

/** What is known of the symbol that the widget shows: never that of another one. */
export interface Followed<Entity> {
  /** Undefined until its data are there. Redraws whoever calls it, so a `computed()` takes values from it. */
  readonly item: () => Entity | undefined;
  /** For cards and `<app-data-state>`. */
  readonly state: Signal<DataState>;
  readonly retry: () => void;
}

interface Answer<Entity> {
  readonly state: AnswerState | 'noSymbol';
  readonly entity: Entity | undefined;
}

/**
 * Asks for something that is there once for each symbol, and follows it for the symbol of the widget. To be called in a
 * field initialiser.
 */
export function followAnswer<Topic, Entity extends LiveEntity>(
  answers: AskedOnce<Topic, Entity>,
  topicOf: (pair: SymbolPair) => Topic,
): Followed<Entity> {
  const host = inject(HostWidgetDirective, { optional: true });
  const symbol = computed(() => host?.widget?.exgStock, { equal: isSameSymbol });
  const topic = computed(() => {
    const pair = symbol();
    return pair && topicOf(pair);
  });
  const ask = (wanted = untracked(topic)) => {
    if (wanted) answers.get(wanted);
  };
  whileInView(() => {
    ask(topic());
  });
  // another customer or language begins anew
  whileInView(() => {
    const wanted = topic();
    if (wanted && answers.stateOf(wanted) === 'awaited') ask(wanted);
  });
  // what has grown old stays until its answer is there
  const shown = linkedSignal<Answer<Entity>, Answer<Entity>>({
    source: () => {
      const wanted = topic();
      const state = wanted ? answers.stateOf(wanted) : 'noSymbol';
      return { state, entity: wanted && answers.find(wanted) };
    },
    computation: (answer, previous) => {
      const former = previous?.value;
      const isRenewed = answer.state === 'awaited' && former?.state === 'there' && answer.entity === former.entity;
      return isRenewed ? former : answer;
    },
  });
  const item = () => {
    const { state, entity } = shown();
    return state === 'there' ? entity?.live() : undefined;
  };
  return {
    item,
    state: computed(() => shown().state),
    retry: () => {
      ask();
    },
  };
}

/** Of one of the things that came together: symbols differ in what is known of them. */
export function stateOfPart(followed: Followed<unknown>, isThere: () => boolean): Signal<DataState> {
  return computed(() => (isThere() ? followed.state() : emptyState(followed.state())));
}
