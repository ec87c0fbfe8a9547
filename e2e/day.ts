const DAY_MS = 86_400_000;

/**
 * When every journey begins, whatever day it is: expiries, average costs and notices move with the date. At noon it is
 * the same day in every time zone, and the next Friday ends weekly contracts alone.
 */
export const START = Date.UTC(2026, 11, 29, 12);

/** "30-12-2026" for the day after that one: so dates are typed. */
export function typedDay(daysLater: number): string {
  const day = new Date(START + daysLater * DAY_MS).toISOString().slice(0, 10);
  return day.split('-').reverse().join('-');
}

/** Runs in a page before its own scripts: time passes as usual there, but so far ahead. */
export function moveClock(aheadMs: number): void {
  const { now } = Date;
  Date.now = () => now() + aheadMs;
  window.Date = new Proxy(Date, {
    construct: (date, values: unknown[], heir) => {
      return Reflect.construct(date, values.length > 0 ? values : [Date.now()], heir) as Date;
    },
  });
}
