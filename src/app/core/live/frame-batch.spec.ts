/*
 * Checks that changes are gathered and told once a frame, or by timer while the page is hidden.
 * Frames are drawn by hand and timers are faked, so a flush happens only when a test triggers it.
 * The effect in the first test needs its own tick, as waking a signal only marks it for running.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { effect } from '@angular/core';
import { FRAMES } from '../platform/browser';
import { FrameBatch } from './frame-batch';
import { LiveEntity } from './live-entity';

class Quote extends LiveEntity {
  price = 0;
}

/** Draws a frame when the test says so. */
class FakeFrames {
  draw: (() => void) | undefined;
  next = (draw: () => void) => {
    this.draw = draw;
    // Cancelling clears the callback, so an undefined draw shows that no frame is pending.
    return () => (this.draw = undefined);
  };
}

describe('FrameBatch', () => {
  const frames = new FakeFrames();
  let batch: FrameBatch;
  let flushes: LiveEntity[][];

  function hidePage(hidden: boolean): void {
    // The property must change before the event, because the batch reads it while handling the
    // event.
    vi.spyOn(TestBed.inject(DOCUMENT), 'hidden', 'get').mockReturnValue(hidden);
    TestBed.inject(DOCUMENT).dispatchEvent(new Event('visibilitychange'));
  }

  beforeEach(() => {
    vi.useFakeTimers();
    TestBed.configureTestingModule({ providers: [{ provide: FRAMES, useValue: frames }] });
    batch = TestBed.inject(FrameBatch);
    flushes = [];
    batch.flushed.subscribe(changed => flushes.push([...changed]));
  });

  afterEach(() => {
    vi.restoreAllMocks();
    vi.useRealTimers();
  });

  it('wakes the readers of an entity once a frame, however often it changed', () => {
    const quote = new Quote();
    const shown: number[] = [];
    TestBed.runInInjectionContext(() => {
      effect(() => {
        shown.push(quote.live().price);
      });
    });
    // This first run reads the signal and so subscribes the effect; without it there would be
    // nothing to wake.
    TestBed.tick();
    // The loop adds the quote at prices 1 to 4 and leaves it at 5, the value the frame then shows.
    for (quote.price = 1; quote.price < 5; quote.price++) batch.add(quote);
    TestBed.tick();
    expect(shown).toEqual([0]);

    frames.draw?.();
    TestBed.tick();
    expect(shown).toEqual([0, 5]);
    expect(flushes).toEqual([[quote]]);
  });

  it('leaves what changes during a flush to the next frame', () => {
    const [first, second] = [new Quote(), new Quote()];
    const follow = batch.flushed.subscribe(() => {
      batch.add(second);
    });
    batch.add(first);
    frames.draw?.();
    // Otherwise the next flush would add the second quote yet again.
    follow.unsubscribe();
    frames.draw?.();
    expect(flushes).toEqual([[first], [second]]);
  });

  it('goes on once a second while the page is hidden, and at the next frame when it is back', () => {
    const quote = new Quote();
    batch.add(quote);
    hidePage(true);
    expect(frames.draw).toBeUndefined();
    vi.advanceTimersByTime(1000);
    expect(flushes).toHaveLength(1);

    batch.add(quote);
    hidePage(false);
    frames.draw?.();
    // A timer left over from the hidden time would cause a third flush here.
    vi.advanceTimersByTime(5000);
    expect(flushes).toHaveLength(2);
  });
});
