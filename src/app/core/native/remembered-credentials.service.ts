import { Injectable, inject } from '@angular/core';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheService } from '@app/core/cache/cache.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { DeviceCipher } from '@app/core/formatting/device-cipher';
import { DeviceSecureStorageService, StoredCredentials } from '@app/core/native/device-secure-storage.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { UserState } from '@auth/user-state';

/** Keeps one login for each environment on the device, encrypted, for users who want to be remembered. */
@Injectable({ providedIn: 'root' })
export class RememberedCredentials {
  private readonly cacheService = inject(CacheService);
  private readonly deviceCipher = inject(DeviceCipher);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly deviceSecureStorageService = inject(DeviceSecureStorageService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly userState = UserState.getInstance();

  private get key(): string {
    const { customisation, isDemoMode } = this.userState;
    return `${customisation}~loginCredentials${isDemoMode ? 'Demo' : 'Prod'}`;
  }

  private get hasSecureStorage(): boolean {
    const { isNativeApp, isTouchDevice } = this.deviceInformationService;
    return isNativeApp && isTouchDevice;
  }

  /** Null when there is none for the environment that is chosen now, or it can't be read any more. */
  async load(): Promise<StoredCredentials | null> {
    const { key } = this;
    const record = await this.read(key);
    if (!record) return null;
    const [username, password] = await Promise.all(
      [record.username, record.password].map(text => this.deviceCipher.decrypt(text)),
    );
    return typeof username === 'string' && typeof password === 'string' ? { username, password } : null;
  }

  async save(credentials: StoredCredentials): Promise<void> {
    const { key } = this;
    const [username = '', password = ''] = await Promise.all(
      [credentials.username, credentials.password].map(text => this.deviceCipher.encrypt(text)),
    );
    if (this.hasSecureStorage)
      await this.nativeShellService.saveCapCredentials(key, { username, password, token: key });
    await this.cacheService.put({ ...entryOf(key), data: { username, password } });
  }

  async remove(): Promise<void> {
    const { key } = this;
    await this.cacheService.remove(entryOf(key));
    if (this.hasSecureStorage) await this.deviceSecureStorageService.deleteCredentialsFromDeviceStorage(key);
  }

  private async read(key: string): Promise<StoredCredentials | null> {
    const record = await this.cacheService.find<StoredCredentials>(entryOf(key));
    if (record || !this.hasSecureStorage) return record;
    return (await this.nativeShellService.getCapCredentials(key)) ?? null;
  }
}

function entryOf(token: string) {
  return { token, category: CacheCategory.Persistant };
}
