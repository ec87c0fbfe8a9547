import { inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, merge } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { AcceptedLogins } from '@app/core/connections/accepted-logins';
import { BrowserNetwork } from '@app/core/connections/browser-network';
import { AnswerState } from '@app/stores/market-data/asked-once';

/** Asks again for what has failed as soon as there is a line. To be called in a constructor. */
export function retryWithLine(state: () => AnswerState, retry: () => void): void {
  const logins = inject(AcceptedLogins).channels.pipe(filter(channel => channel === Channels.PriceMeta));
  merge(inject(BrowserNetwork).returned, logins)
    .pipe(takeUntilDestroyed())
    .subscribe(() => {
      if (untracked(state) === 'failed') retry();
    });
}
