/**
 * Keeps what follows from a request back until its answer has left, so that the answer always comes first. Two customers
 * may use the same request id.
 */
export class HeldPushes {
  private readonly waiting = new Map<string, (() => void)[]>();

  /** Call it before the request is carried out; what it gives is to be called when the answer has left or got lost. */
  begin(userId: string | undefined, requestId: string | undefined): () => void {
    if (userId === undefined || requestId === undefined) return () => undefined;
    const name = nameOf(userId, requestId);
    if (!this.waiting.has(name)) this.waiting.set(name, []);
    return () => {
      const pushes = this.waiting.get(name) ?? [];
      this.waiting.delete(name);
      for (const push of pushes) push();
    };
  }

  send(userId: string, requestId: string | undefined, push: () => void): void {
    const waiting = requestId === undefined ? undefined : this.waiting.get(nameOf(userId, requestId));
    if (waiting) waiting.push(push);
    else push();
  }
}

function nameOf(userId: string, requestId: string): string {
  return `${userId} ${requestId}`;
}
