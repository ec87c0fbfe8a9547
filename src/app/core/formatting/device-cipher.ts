import { Injectable } from '@angular/core';
import { DBSchema, openDB } from 'idb';
import { fromBase64, toBase64 } from './byte-text';

interface KeySchema extends DBSchema {
  keys: { key: string; value: CryptoKey };
}

const VERSION = 'v1:';
const ALGORITHM = 'AES-GCM';
const VECTOR_BYTES = 12;
const KEY_NAME = 'credentials';

/** Encrypts what stays on this device, with a key that never leaves it: not even the page can read the key. */
@Injectable({ providedIn: 'root' })
export class DeviceCipher {
  private key: Promise<CryptoKey> | undefined;

  async encrypt(text: string): Promise<string> {
    const iv = crypto.getRandomValues(new Uint8Array(VECTOR_BYTES));
    const content = new TextEncoder().encode(text);
    const cipher = await crypto.subtle.encrypt({ name: ALGORITHM, iv }, await this.loadKey(), content);
    return VERSION + toBase64(new Uint8Array([...iv, ...new Uint8Array(cipher)]));
  }

  /** Null for what this device did not write, or wrote with a key that is lost: then there is no such record. */
  async decrypt(record: string): Promise<string | null> {
    if (!record.startsWith(VERSION)) return null;
    const key = await this.loadKey();
    try {
      const bytes = fromBase64(record.slice(VERSION.length));
      const algorithm = { name: ALGORITHM, iv: bytes.slice(0, VECTOR_BYTES) };
      return new TextDecoder().decode(await crypto.subtle.decrypt(algorithm, key, bytes.slice(VECTOR_BYTES)));
    } catch {
      return null;
    }
  }

  private loadKey(): Promise<CryptoKey> {
    const loading = (this.key ??= readOrCreateKey());
    loading.catch(() => (this.key = undefined)); // the next call tries again
    return loading;
  }
}

async function readOrCreateKey(): Promise<CryptoKey> {
  const database = await openDB<KeySchema>('veltaKeys', 1, {
    upgrade: created => void created.createObjectStore('keys'),
  });
  try {
    const fresh = await crypto.subtle.generateKey({ name: ALGORITHM, length: 256 }, false, ['encrypt', 'decrypt']);
    const { store } = database.transaction('keys', 'readwrite');
    const stored = await store.get(KEY_NAME);
    if (!stored) await store.put(fresh, KEY_NAME);
    return stored ?? fresh;
  } finally {
    database.close();
  }
}
