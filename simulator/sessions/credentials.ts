import { createHmac, pbkdf2Sync, randomBytes, timingSafeEqual } from 'node:crypto';
import { passwordHash } from '@protocol/trade/password';

/** What is kept of a password: a salted hash of the hash that clients send. */
export interface StoredPassword {
  readonly salt: string;
  readonly hash: string;
}

/** The hash that a client sends for a typed password. */
export function clientHash(password: string, salt: string): string {
  return pbkdf2Sync(password, salt, passwordHash.iterations, passwordHash.lengthBytes, 'sha512').toString('hex');
}

export function storePassword(sentHash: string): StoredPassword {
  const salt = randomBytes(16).toString('hex');
  return { salt, hash: saltedHash(sentHash, salt) };
}

/** Takes the same time for every wrong password. */
export function matchesPassword(stored: StoredPassword, sentHash: string): boolean {
  const expected = Buffer.from(stored.hash, 'hex');
  const given = Buffer.from(saltedHash(sentHash, stored.salt), 'hex');
  return expected.length === given.length && timingSafeEqual(expected, given);
}

function saltedHash(sentHash: string, salt: string): string {
  return createHmac('sha256', salt).update(sentHash).digest('hex');
}
