import { Subject, filter, firstValueFrom, map, merge } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { PreferenceNode, preferenceNodes } from '@protocol/services/search-services';

const ANSWER_LIMIT_MS = TimeIntervals.TenSeconds;
const MOST_REPEATS = 3;

/** Hands the nodes to the line; false when there is none. */
export type SendNodes = (names: readonly PreferenceNode[]) => boolean;

interface Save {
  /** Failed tries so far, by node. */
  readonly nodes: ReadonlyMap<PreferenceNode, number>;
  readonly limit: ReturnType<typeof setTimeout>;
}

/** Holds changed nodes until the server has said that it stored them. One save is under way at a time. */
export class PreferenceOutbox {
  /** Emits how each save has ended. */
  readonly outcomes = new Subject<boolean>();

  private readonly cleared = new Subject<void>();
  private readonly waiting = new Map<PreferenceNode, number>();
  private underWay: Save | null = null;
  private isNextWanted = false;

  constructor(private readonly sendNodes: SendNodes) {}

  /** What the server has not confirmed yet. */
  get unsaved(): readonly PreferenceNode[] {
    return [...new Set([...(this.underWay?.nodes.keys() ?? []), ...this.waiting.keys()])];
  }

  add(names: readonly PreferenceNode[]): void {
    for (const name of names) this.waiting.set(name, 0);
  }

  /** The server has a newer copy of the node. */
  drop(name: PreferenceNode): void {
    this.waiting.delete(name);
  }

  /** Sends what waits, at the latest when the save that is under way has been confirmed. */
  flush(): void {
    if (this.underWay) {
      this.isNextWanted = true;
      return;
    }
    const due = preferenceNodes.filter(name => (this.waiting.get(name) ?? Infinity) <= MOST_REPEATS);
    const nodes = new Map(due.map(name => [name, this.waiting.get(name) ?? 0]));
    if (nodes.size === 0 || !this.sendNodes([...nodes.keys()])) return;
    for (const name of nodes.keys()) this.waiting.delete(name);
    const limit = setTimeout(() => {
      this.settle(false);
    }, ANSWER_LIMIT_MS);
    this.underWay = { nodes, limit };
  }

  /** For a page that may never see an answer: what waits goes out even behind a save that is under way. */
  flushAtOnce(): void {
    if (this.underWay && this.waiting.size) this.sendNodes([...this.waiting.keys()]);
    else this.flush();
  }

  /** Sends everything, also what has failed too often. Resolves with true when the server has it all. */
  drain(): Promise<boolean> {
    this.revive();
    this.flush();
    if (!this.underWay) return Promise.resolve(this.waiting.size === 0);
    const outcome = this.outcomes.pipe(
      filter(() => !this.underWay),
      map(() => this.waiting.size === 0),
    );
    return firstValueFrom(merge(outcome, this.cleared.pipe(map(() => false))));
  }

  /** Takes the answer to the save that is under way. What failed goes out again with the next flush. */
  settle(isStored: boolean): void {
    if (!this.underWay) return;
    const { nodes, limit } = this.underWay;
    const isNextWanted = this.isNextWanted && isStored;
    clearTimeout(limit);
    this.underWay = null;
    this.isNextWanted = false;
    if (!isStored) {
      for (const [name, failures] of nodes) this.waiting.set(name, this.waiting.get(name) ?? failures + 1);
    }
    if (isNextWanted) this.flush();
    this.outcomes.next(isStored);
  }

  /** Lets nodes go out again that have failed too often. */
  revive(): void {
    this.add([...this.waiting.keys()]);
  }

  clear(): void {
    clearTimeout(this.underWay?.limit);
    this.underWay = null;
    this.isNextWanted = false;
    this.waiting.clear();
    this.cleared.next();
  }
}
