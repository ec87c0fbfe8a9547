/*
 * Derives a signal from the trade connection's status and silence; call it where Angular allows
 * injection.
 */
import { Signal, computed, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { ConnectionStatus } from '@app/constants/connections';
import { DataService } from './data.service';

/** Whether orders can leave. */
export function injectTradeLine(): Signal<boolean> {
  const dataService = inject(DataService);
  return computed(() => {
    const line = dataService.connection(Channels.Trade);
    // A channel without a connection yields true, not false.
    return !line || (line.status === ConnectionStatus.Connected && !line.isSilent);
  });
}
