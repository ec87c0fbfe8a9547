import { signal } from '@angular/core';

/** Gives the object one accessor over a signal for each member of the record. */
export function defineSignalFields(target: object, initialValues: object): void {
  for (const [name, initialValue] of Object.entries(initialValues)) {
    const state = signal<unknown>(initialValue);
    const write = (value: unknown): void => {
      state.set(value);
    };
    Object.defineProperty(target, name, { get: state, set: write, enumerable: true });
  }
}

/**
 * A base class with such accessors: written under their plain names from anywhere, and followed by every template and
 * computation that reads them.
 */
export function signalFields<T extends object>(initialValues: () => T): new () => T {
  class SignalFields {
    constructor() {
      defineSignalFields(this, initialValues());
    }
  }
  return SignalFields as new () => T;
}
