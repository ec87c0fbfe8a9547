/*
 * Ties a widget to the overview data that the store holds: it triggers the request and returns
 * signals for the data and its state, with load for asking again. It calls inject, so it needs an
 * injection context, such as a field initialiser.
 */
import { Signal, computed, inject, untracked } from '@angular/core';
import { StoreOverviewDataKind } from '@app/constants/investment-store';
import { livePreference } from '@app/core/preferences/live-preference';
import { Preferences } from '@app/core/preferences/preferences';
import { StoreMasterData, StoreMasterDataStore } from '@app/stores/store-lists/store-master-data-store';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

interface FollowedOverview {
  readonly data: Signal<StoreMasterData>;
  readonly state: Signal<DataState>;
  readonly load: () => void;
}

/** Asks for the figures of the overview while the widget around is in view, and anew when another index is chosen. */
export function followOverview(): FollowedOverview {
  const store = inject(StoreMasterDataStore);
  const exchange = livePreference(Preferences.PortfolioPerformanceBenchmarkExchange);
  const symbol = livePreference(Preferences.PortfolioPerformanceBenchmarkSymbol);
  const load = () => {
    store.requestOverviewData(StoreOverviewDataKind.AllData);
  };
  whileInView(() => {
    // Both values are read only to be tracked. The request itself runs untracked, so that signals
    // it reads can't set it off again.
    exchange();
    symbol();
    untracked(load);
  });
  return {
    data: computed(() => store.masterData),
    state: computed(() => store.parts.stateOf('overview')),
    load,
  };
}
