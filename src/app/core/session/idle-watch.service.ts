import { DOCUMENT, Injectable, inject } from '@angular/core';
import {
  Observable,
  asyncScheduler,
  combineLatest,
  fromEvent,
  map,
  merge,
  startWith,
  switchMap,
  take,
  throttleTime,
  timer,
} from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { CLOCK } from '../platform/browser';

const INPUT_EVENTS = ['pointerdown', 'pointermove', 'touchstart', 'wheel', 'keydown'] as const;

/** Notices when the user has not touched the page for some time. */
@Injectable({ providedIn: 'root' })
export class IdleWatch {
  private readonly clock = inject(CLOCK);
  private readonly document = inject(DOCUMENT);

  /** Emits once, when there was no input for the given time; it counts from now on. */
  whenIdle(idleMs: number): Observable<0> {
    const start = this.clock.now();
    const lastInput = this.inputTimes(Math.min(TimeIntervals.OneMinute, idleMs / 2)).pipe(startWith(start));
    // The timers of a sleeping machine stand still: whoever comes back to the page is looked at again.
    const shown = fromEvent(this.document, 'visibilitychange').pipe(startWith(null));
    return combineLatest([lastInput, shown]).pipe(
      switchMap(([inputMs]) => timer(Math.max(0, inputMs + idleMs - this.clock.now()))),
      take(1),
    );
  }

  /** Only the first and the last input of a window are looked at. */
  private inputTimes(windowMs: number): Observable<number> {
    const events = INPUT_EVENTS.map(name => fromEvent(this.document, name, { passive: true, capture: true }));
    return merge(...events).pipe(
      map(() => this.clock.now()),
      throttleTime(windowMs, asyncScheduler, { leading: true, trailing: true }),
    );
  }
}
