import { inject } from '@angular/core';
import { NAVIGATOR } from '@app/core/platform/browser';

/**
 * Lets the customer's windows do one after the other what moves his money, so that each finds what the others have done.
 * The name stands for what must not happen at once.
 */
export function injectTurns(name: string): <T>(work: () => Promise<T>) => Promise<T> {
  const navigator: Partial<Navigator> = inject(NAVIGATOR);
  return work => navigator.locks?.request(name, work) ?? work();
}
