import { Signal, computed, inject, untracked } from '@angular/core';
import { SymbolPair, isSameSymbol } from '@protocol/price/symbol-key';
import { AskedOnce } from '@app/stores/market-data/asked-once';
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
  return follow(inject(UsProfileDataStore).shares, pair => pair);
}

/** The facts about such a company. */
export function followCompany(): Followed<CompanyProfileEntity> {
  return follow(inject(UsProfileDataStore).companies, pair => pair);
}

/** Statements, earnings and key figures of any share. */
export function followFundamentals(): Followed<FundamentalsEntity> {
  return follow(inject(FdPagesDataStore).pages, pair => ({ pair }));
}

/** All cards of a company share one request. */
function follow<Topic, Entity extends LiveEntity>(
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
  const state = computed((): DataState => {
    const wanted = topic();
    return wanted ? answers.stateOf(wanted) : 'none';
  });
  const item = () => {
    const wanted = topic();
    return wanted && state() === 'there' ? answers.find(wanted)?.live() : undefined;
  };
  return {
    item,
    state,
    retry: () => {
      ask();
    },
  };
}
