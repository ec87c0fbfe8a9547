import { TimeIntervals } from '@app/config/time-intervals';

/** Most rows that one request may ask for. */
const MOST_ROWS = 1000;
const LEAST_ROWS = 200;
const WINDOW_SECONDS = 3 * TimeIntervals.SecondPerYear;
const LAST = 'E';
const MORE = 'M';

/** Times in seconds since the epoch. */
export interface HistoryWindow {
  /** Number of the window, from the most recent one on, and whether it is the last. */
  readonly token: string;
  readonly start?: number;
  readonly end: number;
  readonly rows: number;
}

/** A long history is asked for in windows of three years, back from its end. */
export function historyWindows(rows: number, from: number, to: number): readonly HistoryWindow[] {
  if (rows <= MOST_ROWS) return [{ token: `1_${LAST}`, end: to, rows: Math.max(rows, LEAST_ROWS) }];
  const windows: HistoryWindow[] = [];
  for (let end = to, isLast = false; !isLast; end -= WINDOW_SECONDS) {
    const start = end - WINDOW_SECONDS;
    isLast = !(start > from);
    windows.push({ token: `${windows.length + 1}_${isLast ? LAST : MORE}`, start, end, rows: MOST_ROWS });
  }
  return windows;
}

export function readWindowToken(token: string): { readonly number: number; readonly isLast: boolean } {
  const [number, marker] = token.split('_');
  return { number: Number(number), isLast: marker === LAST };
}
