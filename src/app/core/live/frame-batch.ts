import { DOCUMENT, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, fromEvent } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { FRAMES } from '../platform/browser';
import { LiveEntity } from './live-entity';

/**
 * Gathers the entities that changed and tells their readers once a frame, or once a second while the page is hidden:
 * browsers draw no frames then, and totals must stay right.
 */
@Injectable({ providedIn: 'root' })
export class FrameBatch {
  /** Emits the entities that changed since the last time, after templates have been told. */
  readonly flushed = new Subject<ReadonlySet<LiveEntity>>();

  private readonly document = inject(DOCUMENT);
  private readonly frames = inject(FRAMES);
  private changed = new Set<LiveEntity>();
  private cancel: (() => void) | undefined;

  constructor() {
    fromEvent(this.document, 'visibilitychange')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (this.cancel) this.schedule();
      });
  }

  add(entity: LiveEntity): void {
    this.changed.add(entity);
    if (!this.cancel) this.schedule();
  }

  private schedule(): void {
    this.cancel?.();
    const flush = () => {
      this.flush();
    };
    if (this.document.hidden) {
      const timer = setTimeout(flush, TimeIntervals.OneSecond);
      this.cancel = () => {
        clearTimeout(timer);
      };
    } else {
      this.cancel = this.frames.next(flush);
    }
  }

  /** What changes while readers are told belongs to the next frame. */
  private flush(): void {
    const { changed } = this;
    this.changed = new Set();
    this.cancel = undefined;
    for (const entity of changed) entity.wake();
    this.flushed.next(changed);
  }
}
