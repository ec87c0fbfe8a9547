interface Step<T> {
  readonly time: number;
  readonly values: Partial<T>;
}

const STEP_MS = 1000;

/** Figures as they stood some time ago: changes go in at once and come out late, joined to one step a second. */
export class DelayLine<T extends object> {
  private readonly steps: Step<T>[] = [];
  private readonly unsent = new Set<keyof T>();

  /** `shown` is the state before the first step. */
  constructor(
    readonly shown: T,
    steps: readonly Step<T>[] = [],
  ) {
    this.steps.push(...steps);
  }

  record(time: number, figures: Readonly<T>, changed: readonly (keyof T)[]): void {
    const last = this.steps.at(-1);
    const values: Partial<T> = last && time - last.time < STEP_MS ? last.values : {};
    for (const name of changed) values[name] = figures[name];
    if (values !== last?.values) this.steps.push({ time, values });
  }

  /** Brings `shown` up to the given moment. */
  advance(until: number): void {
    if ((this.steps[0]?.time ?? Infinity) > until) return;
    const due = this.steps.findIndex(step => step.time > until);
    for (const { values } of this.steps.splice(0, due < 0 ? this.steps.length : due)) {
      Object.assign(this.shown, values);
      for (const name in values) this.unsent.add(name);
    }
  }

  /** What changed in `shown` since the last call. */
  takeChanges(): readonly (keyof T)[] {
    const changes = [...this.unsent];
    this.unsent.clear();
    return changes;
  }
}
