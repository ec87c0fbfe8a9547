import { Clock, Timer } from './clock';

/** Real time as the clock follows it; tests pass their own. */
export interface RealTime {
  now(): number;
  /** Calls back once after that many real milliseconds; the result takes the call back. */
  after(delayMs: number, action: () => void): () => void;
}

interface PendingTimer extends Timer {
  due: number;
  readonly order: number;
  readonly intervalMs: number | undefined;
  readonly action: () => void;
}

/** So long may a running clock keep the program busy before others get their turn. */
const LONGEST_TURN_MS = 50;

/** Real timers are asked for at most this far ahead: a longer wait is split. */
const LONGEST_WAIT_MS = 60_000;

export const systemTime: RealTime = {
  now: () => Date.now(),
  after: (delayMs, action) => {
    const handle = setTimeout(action, delayMs);
    return () => {
      clearTimeout(handle);
    };
  },
};

/**
 * Time that stands still until `advance()` moves it or `run()` lets it follow real time. Timers fire in the order of
 * their times, and while one fires the clock shows its time.
 */
export class VirtualClock implements Clock {
  private readonly timers = new Set<PendingTimer>();
  /** The next one stands last. Cancelled ones stay until their turn comes. */
  private ordered: PendingTimer[] = [];
  private created = 0;
  private time: number;
  private speed = 1;
  private real: RealTime | undefined;
  private realAnchor = 0;
  private timeAnchor = 0;
  private cancelWait: (() => void) | undefined;
  private isFiring = false;

  /** While the clock runs by itself `failed` hears of timers that throw; without it nobody catches them. */
  constructor(
    start: number,
    private readonly failed?: (error: unknown) => void,
  ) {
    this.time = start;
  }

  get isRunning(): boolean {
    return this.real !== undefined;
  }

  now(): number {
    if (!this.isFiring) this.time = Math.max(this.time, this.runningTime());
    return this.time;
  }

  after(delayMs: number, action: () => void): Timer {
    return this.add(delayMs, undefined, action);
  }

  every(intervalMs: number, action: () => void): Timer {
    if (!(intervalMs > 0)) throw new RangeError('An interval must be above 0');
    return this.add(intervalMs, intervalMs, action);
  }

  /** Moves the time on and fires everything that becomes due on the way, each at its own time. */
  advance(durationMs: number): void {
    this.fireUntil(this.now() + durationMs);
    this.anchor();
  }

  /** Follows real time from here on, `speed` times as fast. */
  run(speed = 1, real: RealTime = systemTime): void {
    this.now();
    this.real = real;
    this.speed = speed;
    this.anchor();
  }

  /** Holds the time; `run()` goes on from there. */
  stop(): void {
    this.now();
    this.real = undefined;
    this.cancelWait?.();
  }

  /**
   * Jumps without living through the time between. Forwards, what has become due fires once, at the new time;
   * backwards, pending timers keep the delay that they had left.
   */
  shift(durationMs: number): void {
    const target = this.now() + durationMs;
    if (durationMs < 0) {
      for (const timer of this.timers) timer.due += durationMs;
      this.ordered = this.ordered.filter(timer => this.timers.has(timer));
    }
    this.time = target;
    this.anchor();
    if (durationMs > 0) this.fireUntil(target);
    this.anchor();
  }

  set(time: number): void {
    this.shift(time - this.now());
  }

  private add(delayMs: number, intervalMs: number | undefined, action: () => void): Timer {
    const timer: PendingTimer = {
      due: this.now() + Math.max(0, delayMs),
      order: this.created++,
      intervalMs,
      action,
      cancel: () => this.timers.delete(timer),
    };
    this.timers.add(timer);
    this.enqueue(timer);
    if (!this.isFiring) this.wait();
    return timer;
  }

  /** Puts the timer in its place: most timers are due soon, so hardly any have to move for it. */
  private enqueue(timer: PendingTimer): void {
    let [low, high] = [0, this.ordered.length];
    while (low < high) {
      const middle = (low + high) >> 1;
      const other = this.ordered[middle];
      if (other && isLater(other, timer)) low = middle + 1;
      else high = middle;
    }
    this.ordered.splice(low, 0, timer);
  }

  private next(): PendingTimer | undefined {
    for (let timer = this.ordered.at(-1); timer; timer = this.ordered.at(-1)) {
      if (this.timers.has(timer)) return timer;
      this.ordered.pop();
    }
    return undefined;
  }

  /** Gives false when it was interrupted before everything had fired. */
  private fireUntil(target: number, isInterrupted = (): boolean => false): boolean {
    if (this.isFiring) throw new Error('A timer must not move the clock');
    this.isFiring = true;
    try {
      for (let timer = this.next(); timer && timer.due <= target; timer = this.next()) {
        if (isInterrupted()) return false;
        this.fire(timer);
      }
    } finally {
      this.isFiring = false;
    }
    this.time = Math.max(this.time, target);
    return true;
  }

  private fire(timer: PendingTimer): void {
    this.ordered.pop();
    this.time = Math.max(this.time, timer.due);
    if (timer.intervalMs === undefined) {
      this.timers.delete(timer);
    } else {
      // After a jump the rhythm goes on from here; what was missed is not made up for.
      const next = timer.due + timer.intervalMs;
      timer.due = next > this.time ? next : this.time + timer.intervalMs;
      this.enqueue(timer);
    }
    timer.action();
  }

  private runningTime(): number {
    return this.real ? this.timeAnchor + (this.real.now() - this.realAnchor) * this.speed : this.time;
  }

  private anchor(): void {
    this.realAnchor = this.real?.now() ?? 0;
    this.timeAnchor = this.time;
    this.wait();
  }

  /** Asks real time for a call when the next timer is due. */
  private wait(): void {
    this.cancelWait?.();
    this.cancelWait = undefined;
    const timer = this.real && this.speed > 0 ? this.next() : undefined;
    if (!this.real || !timer) return;
    const delayMs = Math.max(0, (timer.due - this.now()) / this.speed);
    this.cancelWait = this.real.after(Math.min(delayMs, LONGEST_WAIT_MS), () => {
      this.wake();
    });
  }

  /** When there is more to do than fits into the time, the clock goes slower instead of running after it. */
  private wake(): void {
    const { real } = this;
    const end = (real?.now() ?? 0) + LONGEST_TURN_MS;
    try {
      const isDone = this.fireUntil(this.runningTime(), () => real !== undefined && real.now() > end);
      if (!isDone) this.anchor();
    } catch (error) {
      if (!this.failed) throw error;
      this.failed(error);
    } finally {
      this.wait();
    }
  }
}

/** Timers that are due together fire in the order of their creation. */
function isLater(one: PendingTimer, other: PendingTimer): boolean {
  return one.due > other.due || (one.due === other.due && one.order > other.order);
}
