import { Observable, map, takeWhile, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';

/** Tells after each second how many were left at its beginning, and completes with the last one. */
export function countDown(seconds: number): Observable<number> {
  return timer(TimeIntervals.OneSecond, TimeIntervals.OneSecond).pipe(
    map(passed => seconds - passed),
    takeWhile(left => left > 1, true),
  );
}
