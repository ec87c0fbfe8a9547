import type { Clock, Timer } from '../../clock/clock';

/** Work that repeats only while somebody needs it, so that time can pass quickly over an idle brokerage. */
export class PeriodicWork {
  private timer: Timer | undefined;

  constructor(
    private readonly clock: Clock,
    private readonly intervalMs: number,
    private readonly work: () => void,
    private readonly isNeeded: () => boolean,
  ) {}

  get isRunning(): boolean {
    return this.timer !== undefined;
  }

  /** Begins, unless it runs already; it ends by itself. */
  start(): void {
    this.timer ??= this.clock.every(this.intervalMs, () => {
      if (this.isNeeded()) return this.work();
      this.timer?.cancel();
      this.timer = undefined;
    });
  }
}
