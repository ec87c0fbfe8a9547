import { WritableSignal, signal } from '@angular/core';

/** Something updated in place that templates can watch. */
export abstract class LiveEntity {
  /** Made by the first reader: most entities are never shown. '#' keeps it out of copies of the entity. */
  #revision?: WritableSignal<number>;

  /** Returns the entity and redraws the calling template whenever it has changed. */
  live(): this {
    this.#revision ??= signal(0);
    this.#revision();
    return this;
  }

  /** Wakes the readers; `FrameBatch` calls it once a frame for every entity that changed. */
  wake(): void {
    this.#revision?.update(count => count + 1);
  }
}
