import { inject } from '@angular/core';
import { TimeIntervals } from '@app/config/time-intervals';
import { CLOCK } from '@app/core/platform/browser';

/**
 * Requests that nobody has answered and no list holds. The brokerage may be slow rather than without them, so the same
 * one sent again bears the same id: it is carried out once. To be made with a service, as its fields are.
 */
export class MissingRequests {
  private readonly clock = inject(CLOCK);
  private readonly noted = new Map<string, { readonly id: string; readonly at: number }>();

  note(key: string, id: string): void {
    this.noted.set(key, { id, at: this.clock.now() });
  }

  /** The id for the next one, which is used up; after minutes the customer means another one. */
  take(key: string): string | undefined {
    const former = this.noted.get(key);
    this.noted.delete(key);
    return former && this.clock.now() - former.at < TimeIntervals.FiveMinutes ? former.id : undefined;
  }

  clear(): void {
    this.noted.clear();
  }
}
