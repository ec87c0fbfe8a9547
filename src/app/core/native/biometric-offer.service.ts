import { Injectable, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { BiometricChoices } from './biometric-choices.service';
import { DeviceBiometricService } from './device-biometric.service';
import { NATIVE_APP } from './native-bridge';

/**
 * Asks a user of the phone app once, after he has logged in by password, whether he wants to use biometrics. Whoever does
 * is logged in by them with the password that was good last.
 */
@Injectable({ providedIn: 'root' })
export class BiometricOffer {
  private readonly biometricService = inject(DeviceBiometricService);
  private readonly choices = inject(BiometricChoices);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly userState = UserState.getInstance();

  async make(password: string): Promise<void> {
    if (!this.nativeApp) return;
    const isWanted = await this.choices.read('biometricPrefSelected');
    const { username } = this.userState;
    if (isWanted && username) await this.biometricService.renewAuthCredentials(username, password);
    if (isWanted !== undefined) return;
    if (!(await this.biometricService.isBiometricSupportedDevice())) return;
    this.userState.password = password;
    await this.biometricService.showBiometricPreferencePopup();
    this.userState.password = null;
  }
}
