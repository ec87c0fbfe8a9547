import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { DeviceCipher } from '../formatting/device-cipher';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { signalFields } from '../platform/signal-fields';
import { AuthStatus } from '../session/auth-status';
import { AuthService } from '../session/auth.service';
import { BiometricChoiceKey, BiometricChoices } from './biometric-choices.service';
import { DeviceSecureStorageService, StoredCredentials } from './device-secure-storage.service';
import { NATIVE_APP } from './native-bridge';
import { rejectWith } from './reject-with';

const CATEGORY = 'DeviceBiometricService';
const FACE_TYPES: readonly number[] = [2, 4];
const LOGIN_CHOICE = 'biometricPrefSelected';
const TRADING_CHOICE = 'biometricTradingPwPrefSelected';

/** Names of what `deleteLocalStoragekey` forgets in the secure storage; any other name is one of the choices. */
const LOGIN = 'user';
const TRADING_PASSWORD = 'tradingPw';

export interface SavedTradingPassword {
  readonly hashedTradingPassword: string;
  readonly plainTradingPassword: string;
}

const fields = () => ({
  /** What the last check of availability said. */
  isBiometricSupported: false,
  /** The device recognises faces, not fingers. */
  isFaceId: false,
  isEnabledBiometric: false,
  isEnabledTradingPwBiometric: false,
});

/** Lets the user of the phone app show his face or finger in place of typing his passwords. */
@Injectable({ providedIn: 'root' })
export class DeviceBiometricService extends signalFields(fields) {
  /** Emits true when the user wants to confirm trades by biometrics. */
  readonly tradingPwBiometricSelection$ = new Subject<true>();

  private readonly authService = inject(AuthService);
  private readonly choices = inject(BiometricChoices);
  private readonly deviceCipher = inject(DeviceCipher);
  private readonly texts = injectTexts();
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly secureStorage = inject(DeviceSecureStorageService);
  private readonly userState = UserState.getInstance();

  /** Rejects with the last known answer when the device can't say. */
  async isBiometricSupportedDevice(): Promise<boolean> {
    if (!this.nativeApp) return false;
    try {
      const { isAvailable, biometryType } = await this.nativeApp.plugins.NativeBiometric.isAvailable();
      this.isFaceId = FACE_TYPES.includes(biometryType);
      this.isBiometricSupported = isAvailable;
      return isAvailable;
    } catch (error) {
      this.loggerService.logDebug('Error while checking biometric availability', CATEGORY, error);
      return rejectWith(this.isBiometricSupported);
    }
  }

  /** Hands the stored credentials to the login page once the user has shown who he is. */
  async biometricLogin(): Promise<void> {
    const credentials = await this.unlockCredentials().catch((error: unknown) => {
      this.loggerService.logDebug('Face/touch id did not recognized', CATEGORY, error);
      return null;
    });
    if (credentials) Object.assign(this.userState, credentials);
    this.authService.authenticationStatus.next({
      authenticated: false,
      reason: credentials ? this.texts.AUTHENTICATING : '',
      status: credentials ? AuthStatus.BiometricLoginInitiate : AuthStatus.BiometricCancel,
    });
  }

  async saveAuthCredentials(userName: string, password: string): Promise<void> {
    try {
      await this.secureStorage.saveCredentialsToDeviceSecureStorage({
        key: this.userState.baseUrl,
        username: await this.deviceCipher.encrypt(userName),
        password: await this.deviceCipher.encrypt(password),
      });
      this.loggerService.logInfo('Auth credentials saved in device', CATEGORY);
    } catch (error) {
      this.loggerService.logDebug('Biometric password not saved to new login', CATEGORY, error);
    }
  }

  /** Takes a password that was typed and is good for the next login by biometrics; somebody else's login stays as it is. */
  async renewAuthCredentials(userName: string, password: string): Promise<void> {
    const stored = await this.readCredentials(this.userState.baseUrl);
    const owner = stored && (await this.deviceCipher.decrypt(stored.username));
    if (!owner || owner.toLowerCase() === userName.toLowerCase()) await this.saveAuthCredentials(userName, password);
  }

  /** Asks whether to log in by biometrics from now on, with the credentials that the session holds. */
  async showBiometricPreferencePopup(): Promise<void> {
    const isWanted = await this.ask(this.texts.BIOMETRIC_AUTH_CONFIRM);
    if (isWanted === undefined) return;
    await this.saveBiometricPreference(isWanted);
    const { username, password } = this.userState;
    if (isWanted && username && password) await this.saveAuthCredentials(username, password);
  }

  /** The user wants to log in by biometrics, and the credentials for it are here. */
  async checkBiometricPrefSelected(): Promise<boolean> {
    const credentials = await this.readCredentials(this.userState.baseUrl);
    if (!credentials?.username || !credentials.password) return false;
    this.isEnabledBiometric = (await this.readChoice(LOGIN_CHOICE)) ?? false;
    return this.isEnabledBiometric;
  }

  async saveBiometricPreference(isEnabled: boolean): Promise<void> {
    this.isEnabledBiometric = isEnabled;
    await this.storeChoice(LOGIN_CHOICE, isEnabled);
  }

  async checkTradingPwSavedInDevice(): Promise<boolean> {
    return (await this.getSavedTradingPw()) !== undefined;
  }

  async saveTradinPwToMobileStorage(hashedPassword: string, plainPassword: string): Promise<void> {
    const owner = this.userState.getDeviceOwner();
    const record = { key: this.tradingPasswordKey(), username: plainPassword, password: hashedPassword, owner };
    try {
      await this.secureStorage.saveCredentialsToDeviceSecureStorage(record);
      this.loggerService.logInfo('Trading password saved', CATEGORY);
    } catch (error) {
      this.loggerService.logDebug('Trading password is not saved', CATEGORY, error);
    }
  }

  /** To be used after `promptTradingPasswordConfirmation` only. That of another customer is forgotten, with his choice. */
  async getSavedTradingPw(): Promise<SavedTradingPassword | undefined> {
    const saved = await this.readCredentials(this.tradingPasswordKey());
    const isOwn = saved?.owner === this.userState.getDeviceOwner();
    if (saved && !isOwn) await this.clearBiometricPreference(true);
    const { username, password } = saved ?? {};
    const isSaved = isOwn && !!username && !!password;
    this.loggerService.logInfo(isSaved ? 'Trading pw available' : 'Trading pw not available', CATEGORY);
    return isSaved ? { hashedTradingPassword: password, plainTradingPassword: username } : undefined;
  }

  /** True when the user has confirmed by biometrics. */
  async promptTradingPasswordConfirmation(): Promise<boolean> {
    this.userState.isBioTradingPasswordInitiated = true;
    const isConfirmed = (await this.isAvailable()) && (await this.verifyForTrading());
    this.userState.isBioTradingPasswordInitiated = false;
    return isConfirmed;
  }

  /** Asks whether to confirm trades by biometrics from now on. */
  async showTradingPwBiometricPreferencePopup(hashedPassword: string, plainPassword: string): Promise<void> {
    const isWanted = await this.ask(this.texts.BIOMETRIC_TRADING_PW_PREF);
    if (isWanted === undefined) return;
    await this.saveBiometricTradingPwPreference(isWanted);
    if (!isWanted) return;
    await this.saveTradinPwToMobileStorage(hashedPassword, plainPassword);
    this.tradingPwBiometricSelection$.next(true);
  }

  /** The user has answered the question; what he said, `isEnabledTradingPwBiometric` tells. */
  async checkBiometricTradingPwPrefSelected(): Promise<boolean> {
    const choice = await this.readChoice(TRADING_CHOICE);
    this.isEnabledTradingPwBiometric = choice ?? false;
    return choice !== undefined;
  }

  async saveBiometricTradingPwPreference(isEnabled: boolean): Promise<void> {
    this.isEnabledTradingPwBiometric = isEnabled;
    await this.storeChoice(TRADING_CHOICE, isEnabled);
  }

  async deleteLocalStoragekey(name: string): Promise<void> {
    const { baseUrl } = this.userState;
    try {
      if (name === LOGIN) await this.secureStorage.deleteCredentialsFromDeviceStorage(baseUrl);
      else if (name === TRADING_PASSWORD) {
        await this.secureStorage.deleteCredentialsFromDeviceStorage(this.tradingPasswordKey());
      } else await this.choices.remove(name);
      this.loggerService.logInfo('Biometric credentials deleted', CATEGORY);
    } catch (error) {
      this.loggerService.logDebug('Biometric credentials not deleted', CATEGORY, error);
    }
  }

  async clearBiometricPreference(tradingOnly: boolean): Promise<void> {
    const names = tradingOnly ? [] : [LOGIN, LOGIN_CHOICE];
    await Promise.all([...names, TRADING_CHOICE, TRADING_PASSWORD].map(name => this.deleteLocalStoragekey(name)));
  }

  /** Null when the device has no biometrics or holds no credentials, or the user did not pass the check. */
  private async unlockCredentials(): Promise<StoredCredentials | null> {
    this.authService.isFpSupported = await this.isAvailable();
    if (!this.authService.isFpSupported) return null;
    this.authService.isBiometricAuthEnabled = true;
    const stored = await this.readCredentials(this.userState.baseUrl);
    const { LOGIN_WITH_TOUCH_ID } = this.texts;
    if (!stored || !(await this.verify(LOGIN_WITH_TOUCH_ID, 'Error while authenticating using biometric'))) return null;
    const username = await this.deviceCipher.decrypt(stored.username);
    const password = await this.deviceCipher.decrypt(stored.password);
    if (username !== null && password !== null) return { username, password };
    await this.deleteLocalStoragekey(LOGIN);
    return null;
  }

  private isAvailable(): Promise<boolean> {
    return this.isBiometricSupportedDevice().catch(() => false);
  }

  private verifyForTrading(): Promise<boolean> {
    const reason = this.nameDevice(this.texts.BIOMETRIC_TRADING_PW_CONFIRM);
    return this.verify(reason, 'Error while trade pw validation using biometric');
  }

  private async verify(reason: string, failureMessage: string): Promise<boolean> {
    const title = this.texts.BIOMETRIC_AUTH;
    try {
      await this.nativeApp?.plugins.NativeBiometric.verifyIdentity({ reason, title });
      this.loggerService.logInfo('Biometric detected', CATEGORY);
      return true;
    } catch (error) {
      this.loggerService.logDebug(failureMessage, CATEGORY, error);
      return false;
    }
  }

  /** Undefined when the question could not be asked. */
  private async ask(message: string): Promise<boolean | undefined> {
    const title = this.texts.BIOMETRIC_AUTH;
    await this.isAvailable(); // the question names the kind of biometrics
    try {
      return (await this.nativeApp?.plugins.Dialog.confirm({ title, message: this.nameDevice(message) }))?.value;
    } catch (error) {
      this.loggerService.logDebug('The question about biometrics was not shown', CATEGORY, error);
      return undefined;
    }
  }

  private nameDevice(text: string): string {
    const { FACE_ID, FINGERPRINT } = this.texts;
    return text.replace('|BIOMETRIC_TYPE|', this.isFaceId ? FACE_ID : FINGERPRINT);
  }

  private tradingPasswordKey(): string {
    return `${this.userState.baseUrl}/${TRADING_PASSWORD}`;
  }

  private readCredentials(key: string): Promise<StoredCredentials | null> {
    return this.secureStorage.getCredentialsSavedOnDevice(key).catch(() => null);
  }

  /** Rejects with false when the phone's settings can't be read. */
  private async readChoice(key: BiometricChoiceKey): Promise<boolean | undefined> {
    try {
      return await this.choices.read(key);
    } catch (error) {
      this.loggerService.logDebug('Error while accessing storage', CATEGORY, error);
      return rejectWith(false);
    }
  }

  private async storeChoice(key: BiometricChoiceKey, isEnabled: boolean): Promise<void> {
    try {
      await this.choices.store(key, isEnabled);
    } catch (error) {
      this.loggerService.logDebug('Biometric preference not saved', CATEGORY, error);
    }
  }
}
