import type { Clock } from './clock';

const DAY_MS = 86_400_000;

/** Calls back as each day begins, in UTC; once for all days that the clock has jumped over. */
export function eachDay(clock: Clock, action: () => void): void {
  clock.after(DAY_MS - (clock.now() % DAY_MS), () => {
    eachDay(clock, action);
    action();
  });
}
