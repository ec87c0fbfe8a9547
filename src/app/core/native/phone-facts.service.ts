import { Injectable, inject } from '@angular/core';
import { UserState } from '@auth/user-state';
import { DeviceInformationService } from '../device/device-information.service';
import { LoggerService } from '../logging/logger.service';
import { NATIVE_APP } from './native-bridge';
import { NativeDeviceInfo } from './native-plugins';

/** The device and the app on it, as the app tells them. */
export interface PhoneFactsRecord extends Omit<NativeDeviceInfo, 'platform'> {
  readonly platform: NativeDeviceInfo['platform'] | 'web';
  readonly version: string;
  readonly build: string;
}

const BROWSER: PhoneFactsRecord = {
  platform: 'web',
  model: '',
  operatingSystem: '',
  osVersion: '',
  version: '',
  build: '',
};

/** Knows which phone and which version of the app the page runs in. */
@Injectable({ providedIn: 'root' })
export class PhoneFacts {
  private facts = BROWSER;

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly userState = UserState.getInstance();

  /** Never rejects: an app that does not know itself can be used all the same. */
  async load(): Promise<void> {
    if (!this.nativeApp) return;
    const { App, CapDetectAndroidTablet, Device } = this.nativeApp.plugins;
    try {
      const [device, app, { identifier }] = await Promise.all([Device.getInfo(), App.getInfo(), Device.getId()]);
      this.facts = { ...device, ...app };
      this.userState.userDeviceName = device.osVersion;
      this.userState.userDeviceId = identifier;
      const isAndroid = device.platform === 'android';
      this.report(isAndroid && (await CapDetectAndroidTablet.isAndroidTablet()).isTablet);
    } catch (error) {
      this.loggerService.logWarning('The phone does not say what it is', 'NativeShellService', error);
    }
  }

  /** Tells everyone else, and with them the back ends. An Android phone says itself whether it is a tablet. */
  report(isAndroidTablet: boolean): void {
    const { platform, model, operatingSystem, osVersion, version, build } = this.facts;
    if (platform === 'web' && !this.deviceInformationService.isDesktopWrapper) return;
    const isAndroid = platform === 'android';
    this.deviceInformationService.wrapperInfoUpdate({
      os: operatingSystem,
      osVersion,
      model,
      wrapperVersion: isAndroid ? version : [version, build].filter(part => part).join('.'),
      isTabletDevice: isAndroid ? isAndroidTablet : platform === 'ios' && !model.includes('iPhone'),
    });
  }
}
