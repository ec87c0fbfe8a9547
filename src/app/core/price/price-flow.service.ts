import { DOCUMENT, Injectable, computed, effect, inject } from '@angular/core';
import { Channels } from '@protocol/codes/connections';
import { BrowserNetwork } from '../connections/browser-network';
import { DataService } from '../connections/data.service';

/** Whether prices arrive. While they don't, the whole page shows them in grey. */
@Injectable({ providedIn: 'root' })
export class PriceFlow {
  private readonly dataService = inject(DataService);
  private readonly network = inject(BrowserNetwork);

  /** The price line of a logged-in user is lost, or stands still; until data flow on it again. */
  readonly hasStopped = computed(() => {
    const connection = this.dataService.connection(Channels.Price);
    return !!connection?.isLoggedIn && (connection.isSilent || !this.network.isOnline());
  });

  constructor() {
    const { documentElement } = inject(DOCUMENT);
    effect(() => {
      documentElement.toggleAttribute('data-prices-stopped', this.hasStopped());
    });
  }
}
