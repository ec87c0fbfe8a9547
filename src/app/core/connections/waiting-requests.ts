const LONGEST_WAIT_MS = 30_000;

/** Requests that wait for their line. Whoever asked has given up on the ones that are too old. */
export class WaitingRequests {
  private requests: { readonly write: () => string; readonly since: number }[] = [];

  add(write: () => string, now: number): void {
    this.dropOld(now);
    this.requests.push({ write, since: now });
  }

  /** Hands over what still waits, in the order in which it came. */
  take(now: number): string[] {
    this.dropOld(now);
    return this.requests.splice(0).map(({ write }) => write());
  }

  private dropOld(now: number): void {
    this.requests = this.requests.filter(({ since }) => now - since <= LONGEST_WAIT_MS);
  }
}
