const DEFAULT_WINDOW_MS = 3000;

/** Remembers which orders were let through, to stop one that is sent twice by mistake. */
export class DuplicateOrders {
  private readonly orderTimeMap = new Map<string, number>();

  /**
   * Notes the order and gives undefined, or gives the milliseconds since the same one was let through. A refused order
   * doesn't lengthen the wait.
   */
  findRecent(orderKey: string, now: number, windowMs: number = DEFAULT_WINDOW_MS): number | undefined {
    const age = now - (this.orderTimeMap.get(orderKey) ?? -Infinity);
    const isRecent = age <= (Number.isFinite(windowMs) ? windowMs : DEFAULT_WINDOW_MS);
    if (isRecent && age >= 0) return age; // a negative one means that the device's clock was set back
    this.orderTimeMap.set(orderKey, now);
    return undefined;
  }

  /** There is no such order at the brokerage, so the next one is no repetition. */
  forget(orderKey: string): void {
    this.orderTimeMap.delete(orderKey);
  }

  clear(): void {
    this.orderTimeMap.clear();
  }
}
