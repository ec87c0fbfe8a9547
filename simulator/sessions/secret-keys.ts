import { createHash, randomBytes } from 'node:crypto';
import type { Clock } from '../clock/clock';

interface Entry<T> {
  readonly owner: T;
  readonly expires: number;
}

/** With fewer keys than this nobody looks for expired ones. */
const SMALL = 1000;

/** Random texts that open something, kept as hashes: whoever reads the memory or a file of them can't use them. */
export class SecretKeys<T> {
  private readonly entries = new Map<string, Entry<T>>();
  private sweepAt = SMALL;

  constructor(private readonly clock: Clock) {}

  issue(owner: T, lifeMs = Infinity): string {
    if (this.entries.size >= this.sweepAt) this.forgetExpired();
    const key = randomBytes(24).toString('base64url');
    this.entries.set(hash(key), { owner, expires: this.clock.now() + lifeMs });
    return key;
  }

  find(key: string): T | undefined {
    const entry = this.entries.get(hash(key));
    return entry && entry.expires > this.clock.now() ? entry.owner : undefined;
  }

  /** Lets a key live no longer than this. */
  shorten(key: string, lifeMs: number): void {
    const entry = this.entries.get(hash(key));
    const expires = this.clock.now() + lifeMs;
    if (entry && entry.expires > expires) this.entries.set(hash(key), { ...entry, expires });
  }

  revoke(owner: T): void {
    for (const [key, entry] of this.entries) if (entry.owner === owner) this.entries.delete(key);
  }

  private forgetExpired(): void {
    const now = this.clock.now();
    for (const [key, { expires }] of this.entries) if (expires <= now) this.entries.delete(key);
    this.sweepAt = Math.max(SMALL, 2 * this.entries.size);
  }
}

function hash(key: string): string {
  return createHash('sha256').update(key).digest('base64');
}
