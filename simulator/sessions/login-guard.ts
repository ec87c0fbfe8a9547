/*
 * Counts failures per name in memory, and refuses a name from the fifth on until a minute has
 * passed since the last one. Old entries are dropped whenever a new failure is recorded.
 */
import type { Clock } from '../clock/clock';

const WRONG_LOGINS = 5;
const LOCK_MS = 60_000;

/** Locks a login name for a minute after too many wrong passwords, known or not. */
export class LoginGuard {
  private readonly failures = new Map<string, { count: number; last: number }>();

  constructor(private readonly clock: Clock) {}

  isLocked(name: string): boolean {
    return (this.failures.get(name)?.count ?? 0) >= WRONG_LOGINS && !this.isOver(name);
  }

  failed(name: string): void {
    this.forgetOld();
    const count = this.failures.get(name)?.count ?? 0;
    this.failures.set(name, { count: count + 1, last: this.clock.now() });
  }

  succeeded(name: string): void {
    this.failures.delete(name);
  }

  private isOver(name: string): boolean {
    const last = this.failures.get(name)?.last ?? 0;
    // The absolute value also ends a lock when the clock was set back by a minute or more.
    return Math.abs(this.clock.now() - last) >= LOCK_MS;
  }

  private forgetOld(): void {
    for (const name of this.failures.keys()) if (this.isOver(name)) this.failures.delete(name);
  }
}
