/** "YYYYMMDDHHmmss" in UTC, as both protocols write times. */
export function wireTime(time: number): string {
  return new Date(time).toISOString().replace(/\D/g, '').slice(0, 14);
}

/** "YYYYMMDD" in UTC. */
export function wireDate(time: number): string {
  return wireTime(time).slice(0, 8);
}

/** "YYYY-MM-DD" in UTC. */
export function isoDate(time: number): string {
  return new Date(time).toISOString().slice(0, 10);
}
