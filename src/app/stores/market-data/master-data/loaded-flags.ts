import { computed, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** The sets of reference data without which the application isn't ready. */
export interface MasterDataLoaded {
  /** System segments. */
  readonly SD: boolean;
  /** Ticker definitions. */
  readonly TD: boolean;
  /** Global market summary. */
  readonly GMS: boolean;
}

const nothing: MasterDataLoaded = { SD: false, TD: false, GMS: false };

/** The loaded flags, as signals and as a stream. */
export class LoadedFlags {
  readonly changes = new BehaviorSubject(nothing);

  private readonly state = signal(nothing);
  readonly isSystemDataLoaded = computed(() => this.state().SD);
  readonly isTickerDataLoaded = computed(() => this.state().TD);
  readonly isMarketSummaryLoaded = computed(() => this.state().GMS);

  update(flags: Partial<MasterDataLoaded>): void {
    const current = this.changes.value;
    const next = { ...current, ...flags };
    if (next.SD === current.SD && next.TD === current.TD && next.GMS === current.GMS) return;
    this.state.set(next);
    this.changes.next(next);
  }

  reset(): void {
    this.update(nothing);
  }
}
