/** Keeps what follows from a request back until its answer has left, so that the answer always comes first. */
export class HeldPushes {
  private readonly waiting = new Map<string, (() => void)[]>();

  /** Call it before the request is carried out. */
  begin(requestId: string): void {
    if (!this.waiting.has(requestId)) this.waiting.set(requestId, []);
  }

  /** The answer has left or got lost. */
  end(requestId: string): void {
    const pushes = this.waiting.get(requestId) ?? [];
    this.waiting.delete(requestId);
    for (const push of pushes) push();
  }

  send(requestId: string | undefined, push: () => void): void {
    const waiting = requestId === undefined ? undefined : this.waiting.get(requestId);
    if (waiting) waiting.push(push);
    else push();
  }
}
