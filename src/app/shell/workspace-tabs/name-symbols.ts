import { Signal, effect, inject, untracked } from '@angular/core';
import { readSymbolKeys } from '@protocol/price/symbol-key';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { WorkspaceTab, symbolKeyOf } from './workspace-tab';

/** An option has its name from its reference data, which its page asks for only once it is shown. */
export function nameSymbols(tabs: Signal<readonly WorkspaceTab[]>): void {
  const referenceData = inject(ReferenceDataService);
  effect(onCleanup => {
    const pairs = readSymbolKeys(tabs().map(({ id }) => symbolKeyOf(id) ?? ''));
    const requests = untracked(() => pairs.map(pair => referenceData.whenLoaded(pair, () => undefined)));
    onCleanup(() => {
      for (const request of requests) request.unsubscribe();
    });
  });
}
