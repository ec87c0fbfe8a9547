import { CipherEncoding, writeBytes } from './byte-text';

const BLOCK_BYTES = 16;

/**
 * AES in ECB mode with PKCS#7 padding, as a partner asks for it. Web Crypto has no such mode, but the first block of CBC
 * with a zero vector is the same.
 */
export async function encryptEcb(text: string, keyText: string, encoding: CipherEncoding): Promise<string> {
  const encoder = new TextEncoder();
  const key = await crypto.subtle.importKey('raw', encoder.encode(keyText), 'AES-CBC', false, ['encrypt']);
  const algorithm = { name: 'AES-CBC', iv: new Uint8Array(BLOCK_BYTES) };
  const blocks = splitBlocks(padded(encoder.encode(text)));
  const ciphers = await Promise.all(blocks.map(block => crypto.subtle.encrypt(algorithm, key, block)));
  const bytes = ciphers.flatMap(cipher => [...new Uint8Array(cipher, 0, BLOCK_BYTES)]);
  return writeBytes(Uint8Array.from(bytes), encoding);
}

function padded(bytes: Uint8Array): Uint8Array<ArrayBuffer> {
  const missing = BLOCK_BYTES - (bytes.length % BLOCK_BYTES);
  const result = new Uint8Array(bytes.length + missing).fill(missing);
  result.set(bytes);
  return result;
}

function splitBlocks(bytes: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer>[] {
  const count = bytes.length / BLOCK_BYTES;
  return Array.from({ length: count }, (_, index) => bytes.slice(index * BLOCK_BYTES, (index + 1) * BLOCK_BYTES));
}
