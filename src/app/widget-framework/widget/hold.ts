import { Subscription, TeardownLogic } from 'rxjs';

/** What is held for a while and let go together, again and again. */
export class Hold {
  #held = new Subscription();

  add(release: TeardownLogic): void {
    this.#held.add(release);
  }

  release(): void {
    const held = this.#held;
    this.#held = new Subscription();
    held.unsubscribe();
  }
}
