import { computed, signal } from '@angular/core';

/** All of something, or some of it by code. */
export class PartialChoice {
  readonly isCustomized = signal(false);
  readonly selectedCodes = signal<readonly string[]>([]);

  /** None stands for all. */
  readonly codes = computed(() => (this.isCustomized() ? this.selectedCodes() : []));
  /** Whoever wants to choose and has not chosen yet doesn't mean all. */
  readonly isMissing = computed(() => this.isCustomized() && this.selectedCodes().length === 0);

  toggle(code: string, isSelected: boolean): void {
    this.selectedCodes.update(codes => [...codes.filter(other => other !== code), ...(isSelected ? [code] : [])]);
  }
}
