const DAY_MS = 86_400_000;
const MINUTE_MS = 60_000;

/** Rule by which a zone's clocks go forward for the summer. */
export type DaylightRule = 'NONE' | 'US' | 'EU';

export interface TimeZone {
  readonly id: string;
  /** Minutes ahead of UTC in winter. */
  readonly offsetMin: number;
  readonly daylight: DaylightRule;
}

/** First and last day of summer time, as moments of local midnight written in UTC. */
export interface DaylightPeriod {
  readonly start: number;
  readonly end: number;
}

/** The `count`th Sunday of a month; 0 stands for the last one. */
function sunday(year: number, month: number, count: number): number {
  // The last Sunday is the one before the first of the next month.
  const first = Date.UTC(year, count === 0 ? month + 1 : month, 1);
  const untilSunday = (7 - new Date(first).getUTCDay()) % 7;
  const weeks = count - 1;
  return first + (untilSunday + weeks * 7) * DAY_MS;
}

const periods = new Map<string, DaylightPeriod | undefined>();

export function daylightPeriod({ daylight }: TimeZone, year: number): DaylightPeriod | undefined {
  const name = `${daylight} ${year}`;
  if (!periods.has(name)) periods.set(name, findPeriod(daylight, year));
  return periods.get(name);
}

function findPeriod(rule: DaylightRule, year: number): DaylightPeriod | undefined {
  switch (rule) {
    case 'US':
      return { start: sunday(year, 2, 2), end: sunday(year, 10, 1) };
    case 'EU':
      return { start: sunday(year, 2, 0), end: sunday(year, 9, 0) };
    case 'NONE':
      return undefined;
  }
}

/** Minutes ahead of UTC at that moment; the change counts from midnight of its day. */
export function zoneOffset(zone: TimeZone, time: number): number {
  if (zone.daylight === 'NONE') return zone.offsetMin;
  const local = time + zone.offsetMin * MINUTE_MS;
  const summer = daylightPeriod(zone, new Date(local).getUTCFullYear());
  return summer && local >= summer.start && local < summer.end ? zone.offsetMin + 60 : zone.offsetMin;
}
