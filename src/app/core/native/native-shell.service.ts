import { Injectable, Injector, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Observable, firstValueFrom, map, merge, timer } from 'rxjs';
import { TimeIntervals } from '@app/config/time-intervals';
import { Environment } from '@env/environment.model';
import { ConfigService } from '../configuration/config.service';
import { DeviceInformationService } from '../device/device-information.service';
import { LoggerService } from '../logging/logger.service';
import { LOCATION } from '../platform/browser';
import { PageActions } from '../platform/page-actions.service';
import { AppForeground, AppState } from './app-foreground.service';
import { AppReview } from './app-review.service';
import { BackButton } from './back-button.service';
import { DeepLinks } from './deep-links.service';
import { DeviceBiometricService } from './device-biometric.service';
import { DeviceSecureStorageService, StoredCredentials } from './device-secure-storage.service';
import { NATIVE_APP } from './native-bridge';
import { NetworkWatch } from './network-watch.service';
import { OWN_PLUGINS } from './own-plugins';
import { PhoneDisplay } from './phone-display.service';
import { PhoneFacts } from './phone-facts.service';
import { FileWriteResult, PhoneFiles } from './phone-files.service';
import { PushMessages, PushNotificationType } from './push-messages.service';
import { StorePage, StoreVersion, VersionParts } from './store-version.service';

const CATEGORY = 'NativeShellService';

/** An application on the phone, and the store that has it. */
export interface PhoneApplication {
  /** Address that the application answers to. */
  readonly target: string;
  readonly url: string;
}

export interface ApplicationTarget {
  readonly iOS: PhoneApplication;
  readonly android: PhoneApplication;
  /** Where the application runs in a browser. */
  readonly baseUrl: string;
}

export interface RememberedCredentials extends StoredCredentials {
  /** The same as the key. */
  readonly token?: string;
}

/** What the application asks of the phone app around it. In a browser most of it does nothing. */
@Injectable({ providedIn: 'root' })
export class NativeShellService {
  /** The login page offers biometrics, and the user has chosen them. */
  isBiometricActive = false;

  private readonly appForeground = inject(AppForeground);
  private readonly appReview = inject(AppReview);
  private readonly backButton = inject(BackButton);
  private readonly configService = inject(ConfigService);
  private readonly deepLinks = inject(DeepLinks);
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly deviceSecureStorageService = inject(DeviceSecureStorageService);
  private readonly injector = inject(Injector);
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly networkWatch = inject(NetworkWatch);
  private readonly ownPlugins = inject(OWN_PLUGINS);
  private readonly pageActions = inject(PageActions);
  private readonly phoneDisplay = inject(PhoneDisplay);
  private readonly phoneFacts = inject(PhoneFacts);
  private readonly phoneFiles = inject(PhoneFiles);
  private readonly pushMessages = inject(PushMessages);
  private readonly storeVersion = inject(StoreVersion);

  private prepared: Promise<void> | undefined;

  readonly appBackgroundForegroundChange$ = this.appForeground.changes.asObservable();
  readonly orientationChanges$ = this.phoneDisplay.orientationChanges.asObservable();
  /** Names of the events of the phone's keyboard. */
  readonly keyBoard = this.phoneDisplay.keyboardEvents.asObservable();
  /** The keyboard of a phone covers the lower part of the page. */
  readonly isKeyboardOpen = toSignal(this.keyBoard.pipe(map(name => name === 'keyboardDidShow')), {
    initialValue: false,
  });

  get orientationMode() {
    return this.phoneDisplay.orientationMode();
  }

  /** Resolves when the phone is known. It starts listening to the app at once, and only the first time. */
  init(): Promise<void> {
    return (this.prepared ??= this.prepare());
  }

  /** Opens another application of ours: on the phone itself, or its store; elsewhere in the browser. */
  async openApplication({ iOS, android, baseUrl }: ApplicationTarget): Promise<void> {
    if (!this.nativeApp) {
      this.pageActions.openInNewTab(this.configService.getDeploymentUrl({ prodUrl: baseUrl }));
      return;
    }
    const { target, url } = this.deviceInformationService.isAndroid ? android : iOS;
    if (!(await this.openOnPhone(target))) this.pageActions.openInNewTab(url);
  }

  /** Opens a web page outside the application; it may also be named by its path beside the application. */
  async openUrlInBrowser(address: string): Promise<void> {
    const url = address ? (URL.parse(address, this.location.origin)?.href ?? '') : '';
    if (!/^https?:/.test(url)) this.loggerService.logWarning('Only web addresses are opened outside', CATEGORY);
    else if (this.nativeApp) await this.nativeApp.plugins.Browser.open({ url });
    else this.pageActions.openInNewTab(url);
  }

  /** Gives the address of the written file, or says what went wrong; `data` is a data address. */
  fileWrite(path: string, data: string): Promise<FileWriteResult> {
    return this.phoneFiles.write(path, data);
  }

  openSavedFile(address: string): Promise<void> {
    return this.phoneFiles.open(address);
  }

  showAppRatingPopup(): Promise<void> {
    return this.appReview.askWhenDue();
  }

  listenForDeepLinkRoutes(): void {
    this.deepLinks.listen();
  }

  subscribeForPushNotification(): Promise<void> {
    return this.pushMessages.subscribe();
  }

  setLoginRedirection(type: PushNotificationType): void {
    this.pushMessages.setLoginRedirection(type);
  }

  handleBackButtonPress(): void {
    this.backButton.listen();
  }

  checkCurrentAndLiveVersions(latest: VersionParts, installed: VersionParts, store: StorePage): void {
    this.storeVersion.compare(latest, installed, store);
  }

  showVersionPopup(store: StorePage): Promise<void> {
    return this.storeVersion.showPopup(store);
  }

  updateWrapperInfo(isAndroidTablet: boolean): void {
    this.phoneFacts.report(isAndroidTablet);
  }

  /** Watches the network of a phone; the page that is shown without one asks again, and is told at once. */
  checkAppOnline(_isDisconnectionPage: boolean): void {
    this.networkWatch.start();
  }

  /** Real accounts are not to be photographed; everywhere else pictures help to report faults. */
  async changeScreenCaptureRestriction(connectingEnv: Environment['connectingEnv']): Promise<void> {
    if (!this.deviceInformationService.isAndroid) return;
    const { ScreenCaptureSwitch } = this.ownPlugins;
    const isForbidden = connectingEnv === 'PROD';
    try {
      await (isForbidden ? ScreenCaptureSwitch.disableScreenCapture() : ScreenCaptureSwitch.enableScreenCapture());
    } catch (error) {
      this.loggerService.logWarning('The phone did not change its rule for screen pictures', CATEGORY, error);
    }
  }

  listenAppBackgroundForegroundChange(): Observable<AppState> {
    return this.appBackgroundForegroundChange$;
  }

  /** Keeps the credentials that the user wants to be remembered; they come encrypted. */
  async saveCapCredentials(key: string, { username, password }: RememberedCredentials): Promise<void> {
    try {
      await this.deviceSecureStorageService.saveCredentialsToDeviceSecureStorage({ key, username, password });
    } catch (error) {
      this.loggerService.logWarning('The phone did not store the credentials', CATEGORY, error);
    }
  }

  getCapCredentials(key: string): Promise<StoredCredentials | undefined> {
    return this.deviceSecureStorageService.getCredentialsSavedOnDevice(key).catch(() => undefined);
  }

  saveAuthCredentials(userName: string, password: string): Promise<void> {
    return this.injector.get(DeviceBiometricService).saveAuthCredentials(userName, password);
  }

  deleteLocalStoragekey(name: string): Promise<void> {
    return this.injector.get(DeviceBiometricService).deleteLocalStoragekey(name);
  }

  private async prepare(): Promise<void> {
    if (!this.nativeApp) return;
    this.appForeground.listen();
    this.phoneDisplay.listen();
    this.listenForDeepLinkRoutes();
    this.handleBackButtonPress();
    void this.subscribeForPushNotification();
    // A phone that does not answer must not keep the user from the login.
    await firstValueFrom(merge(this.askPhone(), timer(TimeIntervals.ThreeSeconds)));
  }

  private async askPhone(): Promise<void> {
    await Promise.all([this.phoneFacts.load(), this.phoneDisplay.checkFolding()]);
    void this.storeVersion.check();
    // Screens read the answer later; a failure has been logged.
    await this.injector
      .get(DeviceBiometricService)
      .isBiometricSupportedDevice()
      .catch(() => false);
  }

  private async openOnPhone(url: string): Promise<boolean> {
    if (!this.nativeApp) return false;
    const { AppLauncher } = this.nativeApp.plugins;
    try {
      const { value } = await AppLauncher.canOpenUrl({ url });
      if (value) await AppLauncher.openUrl({ url });
      return value;
    } catch (error) {
      this.loggerService.logWarning('The application could not be opened', CATEGORY, error);
      return false;
    }
  }
}
