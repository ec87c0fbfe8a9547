/** A timer that has not fired yet. */
export interface Timer {
  cancel(): void;
}

/** The only source of time in the brokerage: tests stop it, shift it and let it run fast. */
export interface Clock {
  /** Milliseconds since 1970, virtual. */
  now(): number;
  after(delayMs: number, action: () => void): Timer;
  every(intervalMs: number, action: () => void): Timer;
}
