/** Places on a page that follow values: what changed is written once a frame, and nothing else. */
export class Places {
  private readonly updates: (() => void)[] = [];
  private frame = 0;

  follow<Value>(read: () => Value, write: (value: Value, former: Value | undefined) => void): void {
    let shown: Value | undefined;
    this.updates.push(() => {
      const value = read();
      if (value === shown) return;
      write(value, shown);
      shown = value;
    });
  }

  /** Writes with the next frame, however often it is called until then. */
  draw(): void {
    this.frame ||= requestAnimationFrame(() => {
      this.frame = 0;
      for (const update of this.updates) update();
    });
  }
}
