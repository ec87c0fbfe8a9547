import { randomUUID } from 'node:crypto';
import type { Clock } from '../clock/clock';

const LIFE_MS = 5 * 60_000;

/** Identities that the redirector vouches for: each opens one login, within five minutes. */
export class PartnerIdentities {
  private readonly registered = new Map<string, { readonly userId: string; readonly expires: number }>();

  constructor(private readonly clock: Clock) {}

  registerCivilId(civilId: string, userId: string): void {
    this.register(`civil:${civilId}`, userId);
  }

  /** Gives the single sign-on token for the address of the client. */
  issueToken(userId: string): string {
    const token = randomUUID();
    this.register(`sso:${token}`, userId);
    return token;
  }

  /** The user behind the identity, which is used up by this. */
  redeem(kind: 'civil' | 'sso', value: string): string | undefined {
    const identity = this.registered.get(`${kind}:${value}`);
    this.registered.delete(`${kind}:${value}`);
    return identity && identity.expires > this.clock.now() ? identity.userId : undefined;
  }

  private register(key: string, userId: string): void {
    const now = this.clock.now();
    for (const [old, { expires }] of this.registered) if (expires <= now) this.registered.delete(old);
    this.registered.set(key, { userId, expires: now + LIFE_MS });
  }
}
