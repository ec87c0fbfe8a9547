import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  Observable,
  asyncScheduler,
  combineLatest,
  filter,
  fromEvent,
  map,
  merge,
  startWith,
  switchMap,
  take,
  tap,
  throttleTime,
  timer,
} from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { UserState } from '@auth/user-state';
import { CLOCK } from '../platform/browser';
import { UserPeers } from './user-peers.service';

const INPUT_EVENTS = ['pointerdown', 'pointermove', 'touchstart', 'wheel', 'keydown'] as const;

/** Notices when the user has not touched the page for some time, nor another one on which he is logged in. */
@Injectable({ providedIn: 'root' })
export class IdleWatch {
  private readonly clock = inject(CLOCK);
  private readonly destroyRef = inject(DestroyRef);
  private readonly document = inject(DOCUMENT);
  private readonly userPeers = inject(UserPeers);
  private readonly userState = UserState.getInstance();

  /** Emits once, when there was no input for the given time; it counts from now on. */
  whenIdle(idleMs: number): Observable<0> {
    const start = this.clock.now();
    const ownInput = this.inputTimes(Math.min(TimeIntervals.OneMinute, idleMs / 2));
    const lastInput = merge(ownInput, this.peerInputTimes()).pipe(startWith(start));
    // The timers of a sleeping machine stand still: whoever comes back to the page is looked at again.
    const shown = fromEvent(this.document, 'visibilitychange').pipe(startWith(null));
    return combineLatest([lastInput, shown]).pipe(
      switchMap(([inputMs]) => timer(Math.max(0, inputMs + idleMs - this.clock.now()))),
      take(1),
      takeUntilDestroyed(this.destroyRef),
    );
  }

  /** Only the first and the last input of a window are looked at. */
  private inputTimes(windowMs: number): Observable<number> {
    const events = INPUT_EVENTS.map(name => fromEvent(this.document, name, { passive: true, capture: true }));
    return merge(...events).pipe(
      map(() => this.clock.now()),
      throttleTime(windowMs, asyncScheduler, { leading: true, trailing: true }),
      tap(() => {
        this.userPeers.input.tell(this.userState.getDeviceOwner() ?? '');
      }),
    );
  }

  /** A window that only shows prices is never touched while the user trades in another. */
  private peerInputTimes(): Observable<number> {
    return this.userPeers.input.heard.pipe(
      filter(owner => owner === this.userState.getDeviceOwner()),
      map(() => this.clock.now()),
    );
  }
}
