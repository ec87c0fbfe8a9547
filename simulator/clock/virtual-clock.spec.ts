import { RealTime, VirtualClock } from './virtual-clock';

/** Real time that the test moves by hand. */
class HandTime implements RealTime {
  private time = 0;
  private readonly waits = new Map<object, { due: number; action: () => void }>();

  now(): number {
    return this.time;
  }

  after(delayMs: number, action: () => void): () => void {
    const key = {};
    this.waits.set(key, { due: this.time + delayMs, action });
    return () => this.waits.delete(key);
  }

  pass(durationMs: number): void {
    this.time += durationMs;
    // Goes through a copy, so a wait that an action asks for is left to a later `pass()`.
    for (const [key, wait] of [...this.waits]) {
      if (wait.due > this.time) continue;
      this.waits.delete(key);
      wait.action();
    }
  }
}

describe('VirtualClock', () => {
  it('fires timers in the order of their times and shows each its own time', () => {
    const clock = new VirtualClock(1000);
    const fired: string[] = [];
    const log = (name: string) => () => void fired.push(`${name}@${clock.now()}`);
    clock.after(30, log('late'));
    clock.every(20, log('rhythm'));
    clock.after(10, () => {
      log('first')();
      // Due at 1015: while a timer fires the clock shows that timer's time, 1010, and not the 1045
      // it is heading for.
      clock.after(5, log('inner'));
    });
    clock.after(12, log('cancelled')).cancel();
    clock.advance(45);
    expect(fired).toEqual(['first@1010', 'inner@1015', 'rhythm@1020', 'late@1030', 'rhythm@1040']);
    expect(clock.now()).toBe(1045);
  });

  it('fires a repeated timer once after a jump and keeps remaining delays when set back', () => {
    const clock = new VirtualClock(0);
    let count = 0;
    clock.every(10, () => count++);
    // The timer due at 10 fires once at 1000 and is next due at 1010. Going back to 500 moves that
    // to 510, which the last 10 ms reach.
    clock.shift(1000);
    expect(count).toBe(1);
    clock.set(500);
    clock.advance(10);
    expect(count).toBe(2);
  });

  it('goes slower rather than keep everyone waiting when there is too much to do', () => {
    const real = new HandTime();
    const clock = new VirtualClock(0);
    let fired = 0;
    clock.every(1, () => {
      fired++;
      // Each firing costs 1 ms of real time, so the work itself uses up the clock's turn.
      real.pass(1);
    });
    clock.run(1_000_000, real);
    // One real millisecond asks for a million firings. The turn ends once more than 50 ms have
    // gone by, after 51 of them, and the clock stays near 51.
    real.pass(1);
    expect(fired).toBeGreaterThan(10);
    expect(fired).toBeLessThan(100);
    expect(clock.now()).toBeLessThan(1_000_000);
  });

  it('runs on after a timer that fails, and tells of it', () => {
    const real = new HandTime();
    const failures: unknown[] = [];
    const clock = new VirtualClock(0, error => failures.push(error));
    const fired: string[] = [];
    clock.after(1, () => {
      throw new Error('broken');
    });
    clock.after(2, () => fired.push('next'));
    clock.run(1, real);
    real.pass(1);
    // The failure ends the first wake-up, and the clock then asks for another at 2, so a second
    // step is needed.
    real.pass(1);
    expect(failures).toHaveLength(1);
    expect(fired).toEqual(['next']);
  });

  it('follows real time at its speed until it is stopped', () => {
    const real = new HandTime();
    const clock = new VirtualClock(0);
    const fired: number[] = [];
    clock.every(100, () => fired.push(clock.now()));
    clock.run(10, real);
    real.pass(10);
    // Real time is now 25, so the clock goes to 250; the timer due at 200 still sees 200.
    real.pass(15);
    expect(fired).toEqual([100, 200]);
    expect(clock.now()).toBe(250);
    clock.stop();
    real.pass(1000);
    expect(clock.now()).toBe(250);
  });
});
