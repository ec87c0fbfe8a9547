import { Injectable, inject } from '@angular/core';
import { NATIVE_APP } from './native-bridge';

export type BiometricChoiceKey = 'biometricPrefSelected' | 'biometricTradingPwPrefSelected';

/** What the user has answered when he was asked to use biometrics; kept in the plain settings of the phone. */
@Injectable({ providedIn: 'root' })
export class BiometricChoices {
  private readonly settings = inject(NATIVE_APP)?.plugins.Preferences;

  /** Undefined when he has not been asked yet. */
  async read(key: BiometricChoiceKey): Promise<boolean | undefined> {
    const record = await this.settings?.get({ key });
    if (!record?.value) return undefined;
    const { biometricEnabled } = JSON.parse(record.value) as { readonly biometricEnabled?: unknown };
    return biometricEnabled === true;
  }

  async store(key: BiometricChoiceKey, biometricEnabled: boolean): Promise<void> {
    await this.settings?.set({ key, value: JSON.stringify({ biometricEnabled }) });
  }

  async remove(key: string): Promise<void> {
    await this.settings?.remove({ key });
  }
}
