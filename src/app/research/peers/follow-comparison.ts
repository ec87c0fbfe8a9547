import { inject, untracked } from '@angular/core';
import {
  ComparisonEvent,
  PerformanceRequest,
  UsProfileDataStore,
} from '@app/stores/market-data/profiles/us-profile-data-store';
import { whileInView } from '@app/widget-framework/widget/while-in-view';

type Kind = ComparisonEvent['type'];

/**
 * Asks how companies have done whenever `request` says something new, and takes the answers while the widget is in view:
 * those to pages in the background are not meant. To be called in a constructor.
 */
export function followComparison<Wanted extends Kind>(
  kind: Wanted,
  request: () => PerformanceRequest | undefined,
  take: (answer: Extract<ComparisonEvent, { readonly type: Wanted }>) => void,
): void {
  const store = inject(UsProfileDataStore);
  const isMeant = (event: ComparisonEvent): event is Extract<ComparisonEvent, { readonly type: Wanted }> =>
    event.type === kind;
  whileInView(release => {
    const wanted = request();
    if (!wanted) return;
    const answers = store.$comparisonData.subscribe(event => {
      if (isMeant(event)) take(event);
    });
    release(() => {
      answers.unsubscribe();
    });
    untracked(() => {
      store.requestPerformanceData(wanted, kind);
    });
  });
}
