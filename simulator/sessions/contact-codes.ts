import { randomInt, timingSafeEqual } from 'node:crypto';
import type { Clock } from '../clock/clock';
import type { SavedPart } from '../server/environment';

export enum ContactKind {
  Email = 1,
  Mobile = 2,
}

const LIFE_MS = 180_000;
const TRIES = 3;
const DIGITS = 6;

interface SentCode {
  readonly code: string;
  readonly validUntil: number;
  triesLeft: number;
}

/** Addresses and numbers that customers have proved to be theirs by a code that was sent there. */
export class ContactCodes implements SavedPart {
  private readonly sent = new Map<string, SentCode>();
  private readonly confirmed = new Set<string>();

  constructor(private readonly clock: Clock) {}

  /** A new code for this contact; the one before is void. */
  issue(userId: string, kind: ContactKind, contact: string): string {
    const code = String(randomInt(10 ** DIGITS)).padStart(DIGITS, '0');
    const validUntil = this.clock.now() + LIFE_MS;
    const name = nameOf(userId, kind, contact);
    for (const [old, sent] of this.sent) if (sent.validUntil < this.clock.now()) this.sent.delete(old);
    this.sent.delete(name);
    this.sent.set(name, { code, validUntil, triesLeft: TRIES });
    return code;
  }

  /** Confirms the contact to which the last code of this kind was sent, for whoever types the code alone. */
  confirmLatest(userId: string, kind: ContactKind, code: string): boolean {
    const contacts = [...this.sent.keys()].map(name => JSON.parse(name) as [string, ContactKind, string]);
    const last = contacts.findLast(([owner, sentKind]) => owner === userId && sentKind === kind);
    return last !== undefined && this.confirm(userId, kind, last[2], code);
  }

  /** Each code counts once; a wrong or used one changes nothing. */
  confirm(userId: string, kind: ContactKind, contact: string, code: string): boolean {
    const name = nameOf(userId, kind, contact);
    const expected = this.sent.get(name);
    if (!expected || expected.triesLeft <= 0 || this.clock.now() > expected.validUntil) return false;
    expected.triesLeft -= 1;
    if (!isSame(expected.code, code)) return false;
    this.sent.delete(name);
    this.confirmed.add(name);
    return true;
  }

  isConfirmed(userId: string, kind: ContactKind, contact: string): boolean {
    return this.confirmed.has(nameOf(userId, kind, contact));
  }

  snapshot(): unknown {
    return [...this.confirmed];
  }

  restore(data: unknown): void {
    if (!Array.isArray(data)) throw new TypeError('Confirmed contacts are a list');
    this.confirmed.clear();
    for (const name of data) this.confirmed.add(String(name));
  }
}

function nameOf(userId: string, kind: ContactKind, contact: string): string {
  return JSON.stringify([userId, kind, contact.trim().toLowerCase()]);
}

function isSame(expected: string, given: string): boolean {
  const [one, other] = [Buffer.from(expected), Buffer.from(given)];
  return one.length === other.length && timingSafeEqual(one, other);
}
