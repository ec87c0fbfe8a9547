import type { Access, Listener } from './listener';

const nobody: ReadonlySet<Listener> = new Set();

/** Who listens to which items. A repeated subscription and the release of an unknown item change nothing. */
export class Subscriptions {
  private readonly listenersByItem = new Map<string, Set<Listener>>();

  add(listener: Listener, item: string): void {
    const listeners = this.listenersByItem.get(item);
    if (listeners) listeners.add(listener);
    else this.listenersByItem.set(item, new Set([listener]));
  }

  remove(listener: Listener, item: string): void {
    const listeners = this.listenersByItem.get(item);
    if (listeners?.delete(listener) && listeners.size === 0) this.listenersByItem.delete(item);
  }

  forget(listener: Listener): void {
    for (const item of [...this.listenersByItem.keys()]) this.remove(listener, item);
  }

  of(item: string): ReadonlySet<Listener> {
    return this.listenersByItem.get(item) ?? nobody;
  }

  get items(): Iterable<string> {
    return this.listenersByItem.keys();
  }

  get isEmpty(): boolean {
    return this.listenersByItem.size === 0;
  }
}

/** Who hears of an item at once, and who not before it is public. */
export class TimedSubscriptions {
  readonly live = new Subscriptions();
  readonly late = new Subscriptions();

  add(listener: Listener, item: string, access: Access): void {
    (access === 'live' ? this.live : this.late).add(listener, item);
  }

  remove(listener: Listener, items: readonly string[]): void {
    for (const item of items) {
      this.live.remove(listener, item);
      this.late.remove(listener, item);
    }
  }

  forget(listener: Listener): void {
    this.live.forget(listener);
    this.late.forget(listener);
  }
}

/** Sends one text once to everybody who listens to any of the items. */
export function sendToAll(groups: readonly ReadonlySet<Listener>[], text: string, type: number): void {
  const taken = groups.filter(group => group.size > 0);
  const listeners = taken.length > 1 ? new Set(taken.flatMap(group => [...group])) : taken[0];
  listeners?.forEach(listener => listener.send(text, type));
}
