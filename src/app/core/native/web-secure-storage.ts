/*
 * Keeps texts in the cache service, encrypted before they are put there and decrypted after they
 * are read. Reading, writing and removing meet on the same record because all three build its
 * token and category with the one helper below.
 */
import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { DeviceCipher } from '../formatting/device-cipher';
import { KeyValueStorage } from './native-plugins';

/** Stands in for the phone's secure storage in a browser: entries are encrypted with a key that nobody can read. */
@Injectable({ providedIn: 'root' })
export class WebSecureStorage implements KeyValueStorage {
  private readonly cacheService = inject(CacheService);
  private readonly deviceCipher = inject(DeviceCipher);

  async get({ key }: { readonly key: string }): Promise<{ value: string | null }> {
    const record = await firstValueFrom(this.cacheService.get<string>(entryOf(key)));
    // Null alone counts as missing and never reaches the cipher.
    return { value: record === null ? null : await this.deviceCipher.decrypt(record) };
  }

  async set({ key, value }: { readonly key: string; readonly value: string }): Promise<void> {
    const data = await this.deviceCipher.encrypt(value);
    // A falsy result of the cache becomes a rejection, so that no caller takes a lost value for a
    // stored one.
    if (!(await this.cacheService.put({ ...entryOf(key), data }))) throw new Error('The browser stored nothing');
  }

  async remove({ key }: { readonly key: string }): Promise<void> {
    await this.cacheService.remove(entryOf(key));
  }
}

function entryOf(key: string) {
  // The key "pin" becomes the token "secureStorage|pin"; with another prefix, entries stored
  // earlier would no longer be found.
  return { token: `secureStorage|${key}`, category: CacheCategory.Persistant };
}
