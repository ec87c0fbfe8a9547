/** Reads "YYYYMMDDHHmmss", also without its time; the result is undefined for anything else. */
export function readMoment(value: unknown): number | undefined {
  const digits = typeof value === 'string' ? /^(\d{4})(\d\d)(\d\d)(?:(\d\d)(\d\d)(\d\d))?$/.exec(value) : null;
  if (!digits) return undefined;
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = digits
    .slice(1)
    .map(part => Number(part ?? 0));
  return Date.UTC(year, month - 1, day, hour, minute, second);
}

/** The period that a request names by `SD` and `ED`; a side without a date is open. */
export function readPeriod(parameters: Readonly<Record<string, unknown>> | undefined): (time: number) => boolean {
  const start = readMoment(parameters?.['SD']) ?? -Infinity;
  const end = readMoment(parameters?.['ED']) ?? Infinity;
  return time => time >= start && time <= end;
}
