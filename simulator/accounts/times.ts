import { timeZones } from '../seed/time-zones';

const DAY_MS = 86_400_000;
/** Customers live by the clocks of the Gulf Exchange, which know no summer time. */
const AHEAD_MS = timeZones.kuwait.offsetMin * 60_000;

/** "YYYYMMDDHHmmss" in UTC, as both protocols write times. */
export function wireTime(time: number): string {
  return new Date(time).toISOString().replace(/\D/g, '').slice(0, 14);
}

/** "YYYYMMDD" in UTC. */
export function wireDate(time: number): string {
  return wireTime(time).slice(0, 8);
}

/** The customers' day on which that moment falls, as its midnight in UTC; a day that is written so stays itself. */
export function customerDay(time: number): number {
  return Math.floor((time + AHEAD_MS) / DAY_MS) * DAY_MS;
}

/** "YYYY-MM-DD" of the customers' day. */
export function isoDate(time: number): string {
  return new Date(customerDay(time)).toISOString().slice(0, 10);
}
