import { passwordHash } from '@protocol/trade/password';
import { toHex } from './byte-text';

/** The hash that travels in place of a password; computed off the page's thread. */
export async function hashText(password: string, salt: string): Promise<string> {
  const { algorithm, digest, iterations, lengthBytes } = passwordHash;
  const encoder = new TextEncoder();
  const key = await crypto.subtle.importKey('raw', encoder.encode(password), algorithm, false, ['deriveBits']);
  const parameters = { name: algorithm, hash: digest, iterations, salt: encoder.encode(salt) };
  return toHex(new Uint8Array(await crypto.subtle.deriveBits(parameters, key, lengthBytes * 8)));
}
