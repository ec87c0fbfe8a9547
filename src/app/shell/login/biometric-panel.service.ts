import { Injectable, computed, inject, signal } from '@angular/core';
import { Subscription, filter } from 'rxjs';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { AppState } from '@app/core/native/app-foreground.service';
import { DeviceBiometricService } from '@app/core/native/device-biometric.service';
import { StoredCredentials } from '@app/core/native/device-secure-storage.service';
import { NativeShellService } from '@app/core/native/native-shell.service';
import { RememberedCredentials } from '@app/core/native/remembered-credentials.service';

/** Knows whether the phone app offers to log in by face or finger, and whether the user wants to right now. */
@Injectable({ providedIn: 'root' })
export class BiometricPanel {
  private readonly biometricService = inject(DeviceBiometricService);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeShellService = inject(NativeShellService);
  private readonly rememberedCredentials = inject(RememberedCredentials);

  /** The user once chose biometrics on this device, and it has them. */
  readonly biometricMode = signal(false);
  readonly biometricModeSelectedIfAvailable = signal(true);
  readonly isShown = computed(() => this.biometricMode() && this.biometricModeSelectedIfAvailable());

  get isFaceId(): boolean {
    return this.biometricService.isFaceId;
  }

  /** Looks at the device now and each time the app is in front again; `refreshed` is called after every look. */
  followForeground(refreshed: () => void): Subscription {
    if (!this.deviceInformationService.isNativeApp) return Subscription.EMPTY;
    void this.refresh();
    return this.nativeShellService
      .listenAppBackgroundForegroundChange()
      .pipe(filter(state => state === AppState.Foreground))
      .subscribe(() => void this.refresh().then(refreshed));
  }

  switchLoginMode(toBiometric: boolean): void {
    this.biometricModeSelectedIfAvailable.set(toBiometric);
    this.nativeShellService.isBiometricActive = this.isShown();
  }

  /** The outcome arrives as a status of the login. */
  async login(typed: StoredCredentials): Promise<void> {
    const remembered = await this.rememberedCredentials.load().catch(() => null);
    const isOwn = remembered?.username === typed.username && remembered.password === typed.password;
    if (isOwn && typed.username && typed.password) {
      await this.nativeShellService.saveAuthCredentials(typed.username, typed.password);
    }
    await this.biometricService.biometricLogin();
  }

  /** What can't be asked stays as it was. */
  private async refresh(): Promise<void> {
    try {
      const answers = [
        this.biometricService.checkBiometricPrefSelected(),
        this.biometricService.isBiometricSupportedDevice(),
      ];
      this.biometricMode.set((await Promise.all(answers)).every(Boolean));
    } catch (error) {
      this.loggerService.logDebug('The device did not say whether it has biometrics', 'BackgroundToForeground', error);
      return;
    }
    if (this.biometricMode()) {
      this.loggerService.logInfo(
        'Biometric preference is selected and biometric is supported',
        'BackgroundToForeground',
      );
    }
    this.nativeShellService.isBiometricActive = this.isShown();
  }
}
