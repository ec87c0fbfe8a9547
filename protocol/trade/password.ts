/** How a password is hashed before it travels: PBKDF2 over UTF-8 texts, written as lower-case hex digits. */
export const passwordHash = {
  algorithm: 'PBKDF2',
  /** As Web Crypto names it; Node's own functions call it "sha512". */
  digest: 'SHA-512',
  iterations: 10_000,
  lengthBytes: 64,
} as const;
