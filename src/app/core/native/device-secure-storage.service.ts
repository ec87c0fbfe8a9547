import { Injectable, Injector, inject } from '@angular/core';
import { parseRecord } from '@protocol/json';
import { NATIVE_APP } from './native-bridge';
import { KeyValueStorage } from './native-plugins';
import { rejectWith } from './reject-with';

export interface StoredCredentials {
  readonly username: string;
  readonly password: string;
  /** The customer whom they belong to, where others may use them on the same phone. */
  readonly owner?: string | undefined;
}

/** Keeps credentials where only this app on this device can read them. */
@Injectable({ providedIn: 'root' })
export class DeviceSecureStorageService {
  private readonly injector = inject(Injector);
  private readonly nativeApp = inject(NATIVE_APP);

  async saveCredentialsToDeviceSecureStorage(record: StoredCredentials & { readonly key: string }): Promise<true> {
    const { key, username, password, owner } = record;
    const storage = await this.loadStorage();
    await storage.set({ key, value: JSON.stringify({ username, password, owner }) });
    return true;
  }

  /** Rejects without a reason when there are none. */
  async getCredentialsSavedOnDevice(key: string): Promise<StoredCredentials> {
    const storage = await this.loadStorage();
    const { value } = await storage.get({ key });
    return readCredentials(value) ?? rejectWith();
  }

  async deleteCredentialsFromDeviceStorage(key: string): Promise<true> {
    const storage = await this.loadStorage();
    await storage.remove({ key });
    return true;
  }

  private async loadStorage(): Promise<KeyValueStorage> {
    if (this.nativeApp) return this.nativeApp.plugins.SecureStoragePlugin;
    const { WebSecureStorage } = await import('./web-secure-storage');
    return this.injector.get(WebSecureStorage);
  }
}

/** Nobody else writes here: what can't be read is the rest of a broken write. */
function readCredentials(text: string | null): StoredCredentials | null {
  const { username, password, owner }: Partial<Record<string, unknown>> = parseRecord(text ?? '') ?? {};
  if (typeof username !== 'string' || typeof password !== 'string') return null;
  return { username, password, ...(typeof owner === 'string' && { owner }) };
}
