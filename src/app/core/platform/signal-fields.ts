import { signal } from '@angular/core';

/**
 * A base class with one accessor over a signal for each member of the record: written under its plain name from
 * anywhere, and followed by every template and computation that reads it.
 */
export function signalFields<T extends object>(initialValues: () => T): new () => T {
  class SignalFields {
    constructor() {
      for (const [name, initialValue] of Object.entries(initialValues())) {
        const state = signal<unknown>(initialValue);
        const write = (value: unknown): void => {
          state.set(value);
        };
        Object.defineProperty(this, name, { get: state, set: write, enumerable: true });
      }
    }
  }
  return SignalFields as new () => T;
}
