import { Injectable, inject } from '@angular/core';
import { CacheService } from '@app/core/cache/cache.service';

/** Keeps what a user has set in a widget beyond the widget's life. Several users may share the device. */
@Injectable({ providedIn: 'root' })
export class WidgetStates {
  private readonly cacheService = inject(CacheService);
  /** What this page life has saved: the device answers later, and may refuse to keep it. */
  private readonly saved = new Map<string, unknown>();

  save(owner: string | undefined, key: string, values: unknown): void {
    const token = tokenOf(owner, key);
    this.saved.set(token, values);
    void this.cacheService.put({ token, data: values });
  }

  /** Null when nothing is saved or the device can't be read. */
  async load(owner: string | undefined, key: string): Promise<unknown> {
    const token = tokenOf(owner, key);
    if (this.saved.has(token)) return this.saved.get(token);
    return this.cacheService.find({ token }); // the cache has logged why
  }
}

function tokenOf(owner: string | undefined, key: string): string {
  return owner ? `${owner}|${key}` : key;
}
