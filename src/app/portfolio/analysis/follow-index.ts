import { Signal, computed, inject, untracked } from '@angular/core';
import { DayValueRecord } from '@protocol/price/records';
import { symbolKey } from '@protocol/price/symbol-key';
import { AnswerState } from '@app/stores/market-data/asked-once';
import { Benchmarks, IndexPeriod } from '@app/stores/market-data/benchmarks/benchmarks.service';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { whileInView } from '@app/widget-framework/widget/while-in-view';
import { AnalysisChoice } from './analysis-choice';

export interface FollowedIndex {
  /** Its returns since the beginning of the period, in per cent by day number. */
  readonly days: Signal<readonly DayValueRecord[]>;
  readonly state: Signal<AnswerState>;
  readonly load: () => void;
}

interface ComparedIndex extends Pick<AnalysisChoice, 'benchmark'> {
  readonly period: () => IndexPeriod['period'];
}

/** How the chosen index did over a period. To be called in a field initialiser. */
export function followIndex({ benchmark, period }: ComparedIndex): FollowedIndex {
  const { indices } = inject(Benchmarks);
  const topic = computed(() => ({ index: symbolKey(...benchmark()), period: period() }));
  const load = () => {
    indices.get(untracked(topic));
  };
  followSymbols(() => [benchmark()], { feeds: () => [] });
  whileInView(() => {
    topic();
    load();
  });
  const state = computed(() => indices.stateOf(topic()));
  const days = computed(() => (state() === 'failed' ? undefined : indices.find(topic())?.live().days) ?? []);
  return {
    days,
    state: computed(() => (days().length ? 'there' : state())), // older returns stay until newer ones have come
    load,
  };
}
