import { inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { merge } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { BrowserNetwork } from '@app/core/connections/browser-network';
import { AnswerState } from '@app/stores/market-data/asked-once';

/** Asks again for what has failed as soon as there is a line. To be called in a constructor. */
export function retryWithLine(state: () => AnswerState, retry: () => void): void {
  merge(inject(BrowserNetwork).returned, inject(AcceptedLogins).on(Channels.PriceMeta))
    .pipe(takeUntilDestroyed())
    .subscribe(() => {
      if (untracked(state) === 'failed') retry();
    });
}
