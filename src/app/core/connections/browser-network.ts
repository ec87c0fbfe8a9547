/*
 * Keeps the browser's own view of its network as a signal and announces each return. The start
 * value comes from the navigator, later ones from the online and offline events.
 */
import { Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, fromEvent, map, merge } from 'rxjs';
import { NAVIGATOR, WINDOW_EVENTS } from '../platform/browser';

/** Whether the browser has a network at all. */
@Injectable({ providedIn: 'root' })
export class BrowserNetwork {
  private readonly online = signal(inject(NAVIGATOR).onLine);

  readonly isOnline = this.online.asReadonly();
  /** Emits each time the browser is back online. */
  readonly returned = new Subject<void>();

  constructor() {
    const events = inject(WINDOW_EVENTS);
    merge(fromEvent(events, 'online').pipe(map(() => true)), fromEvent(events, 'offline').pipe(map(() => false)))
      .pipe(takeUntilDestroyed())
      .subscribe(isOnline => {
        // The signal changes before the announcement, so whoever reacts to returned already reads
        // isOnline as true.
        this.online.set(isOnline);
        if (isOnline) this.returned.next();
      });
  }
}
