import { Injectable, inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { CacheService } from '@app/core/cache/cache.service';
import { CLOCK } from '@app/core/platform/browser';

const NOTE = { token: 'PartnerLink' };
const VALID_MS = TimeIntervals.MinutesToHour * TimeIntervals.OneMinute;

/**
 * Whether this customer has begun on this device to link his accounts. Anybody can send him an address that ends a
 * linking, and his money would leave for a stranger's account then.
 */
@Injectable({ providedIn: 'root' })
export class BegunLink {
  private readonly cacheService = inject(CacheService);
  private readonly clock = inject(CLOCK);

  /** False when the device doesn't keep it. */
  note(): Promise<boolean> {
    return this.cacheService.put({ ...NOTE, data: this.clock.now() });
  }

  /** Counts once, and for an hour. */
  async take(): Promise<boolean> {
    const begunAt = await this.cacheService.find<number>(NOTE);
    await this.cacheService.remove(NOTE);
    return begunAt !== null && this.clock.now() - begunAt < VALID_MS;
  }
}
