import { Signal, computed, inject, linkedSignal, untracked } from '@angular/core';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { AnswerState, AskedOnce } from '@app/stores/market-data/asked-once';
import { FdPagesDataStore } from '@app/stores/market-data/fundamentals/fd-pages-data-store';
import { FundamentalsEntity } from '@app/stores/market-data/fundamentals/fundamentals-entity';
import { CompanyProfileEntity } from '@app/stores/market-data/profiles/company-profile-entity';
import { UsProfileDataStore } from '@app/stores/market-data/profiles/us-profile-data-store';
import { UsStockProfileEntity } from '@app/stores/market-data/profiles/us-stock-profile-entity';
import { LiveEntity } from '@app/core/live/live-entity';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { HostWidgetDirective } from '@app/widget-framework/widget/host-widget.directive';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

/** What is known of the company whose symbol the widget shows: never that of another one. */
export interface Followed<Entity> {
  /** Undefined until its data are there. Redraws whoever calls it, so a `computed()` takes values from it. */
  readonly item: () => Entity | undefined;
  /** For cards and `<app-data-state>`. */
  readonly state: Signal<DataState>;
  readonly retry: () => void;
}

/** What analysts, news and indicators say of a share of the United States. To be called in a field initialiser. */
export function followProfile(): Followed<UsStockProfileEntity> {
  return followAnswer(inject(UsProfileDataStore).shares, pair => pair);
}

/** The facts about such a company. */
export function followCompany(): Followed<CompanyProfileEntity> {
  return followAnswer(inject(UsProfileDataStore).companies, pair => pair);
}

/** Statements, earnings and key figures of any share. */
export function followFundamentals(): Followed<FundamentalsEntity> {
  return followAnswer(inject(FdPagesDataStore).pages, pair => ({ pair }));
}

interface Answer<Entity> {
  readonly state: AnswerState;
  readonly entity: Entity | undefined;
}

/** The same for anything else that is asked for once by symbol. */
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
      const state = wanted ? answers.stateOf(wanted) : 'none';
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
