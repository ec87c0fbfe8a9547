import { Injectable, inject, signal } from '@angular/core';
import { SessionEndService } from '../events/session-end.service';

const GRANTED = 1;

/** What the user may see and use, by view identifier or feature key. Templates that ask follow every change. */
@Injectable({ providedIn: 'root' })
export class EntitlementService {
  private readonly entitlements = signal<ReadonlyMap<string, number>>(new Map());

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clearEntitlements();
    });
  }

  /** There is an entry for the key, whether it grants or refuses. */
  hasEntitlement(key: string): boolean {
    return this.entitlements().has(key);
  }

  isEntitlementAvailable(key: string, _isStoreFeature?: boolean): boolean {
    return this.hasEntitlement(key);
  }

  /** There is an entry for the key, and it grants. */
  isEntitled(key: string, _isStoreFeature?: boolean): boolean {
    return this.entitlements().get(key) === GRANTED;
  }

  /** There is an entry for the key, and it refuses. */
  isRefused(key: string): boolean {
    return this.hasEntitlement(key) && !this.isEntitled(key);
  }

  addEntitlement(key: string, value: number): void {
    this.addEntitlements([[key, value]]);
  }

  /** Takes up a whole list at once; later entries replace earlier ones of the same key. */
  addEntitlements(entries: Iterable<readonly [key: string, value: number]>): void {
    this.entitlements.update(known => new Map([...known, ...entries]));
  }

  clearEntitlements(): void {
    this.entitlements.set(new Map());
  }
}
