import { DOCUMENT, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Observable, fromEvent, pairwise } from 'rxjs';
import { ScreenSize } from '@app/constants/screens';
import { NAVIGATOR } from '../platform/browser';
import { DESKTOP_BRIDGE, NATIVE_BRIDGE } from '../platform/host-bridges';
import { clientChannel } from './client-channel';
import { ClientDeviceInfo } from './client-device-info';
import { readDevice } from './read-device';
import { isPhoneSize, screenSizeOf } from './screen-size';

/** Facts of the phone app or the desktop wrapper around the page. */
export interface WrapperInfo {
  readonly os: string;
  readonly osVersion: string;
  readonly model: string;
  readonly wrapperVersion: string;
  readonly isTabletDevice: boolean;
}

export interface DeviceData {
  readonly platform: string;
  readonly isNativeApp: boolean;
  readonly isMobileDevice: boolean;
  readonly isFoldableDeviceOpened: boolean;
  /** Where push messages for this device go; the phone app sets it. */
  pushToken: string;
}

/** A page less high is a laptop's at twice its size, say: the frame must leave some of it to the content. */
const LEAST_HEIGHT = 560;

/** Tells what kind of device and window the application runs on. Templates that ask follow every change. */
@Injectable({ providedIn: 'root' })
export class DeviceInformationService {
  private readonly navigator = inject(NAVIGATOR);
  private readonly window = inject(DOCUMENT).defaultView;
  private readonly device = readDevice(this.navigator);

  readonly isNativeApp = inject(NATIVE_BRIDGE) !== undefined;
  readonly isDesktopWrapper = inject(DESKTOP_BRIDGE) !== undefined;
  readonly isAndroid = this.device.isAndroid;
  readonly isIOS = this.device.isIOS;
  readonly deviceData = this.createDeviceData();

  private readonly width = signal(this.window?.innerWidth ?? 0);
  private readonly height = signal(this.window?.innerHeight ?? 0);
  private readonly wrapperInfo = signal<WrapperInfo | null>(null);
  private readonly foldableOpened = signal(false);
  private readonly sidenavMinimised = signal(false);
  private readonly size = computed(() => screenSizeOf(this.width()));

  /** Pairs of the former and the new size class. */
  readonly screenSizeObserver: Observable<[ScreenSize, ScreenSize]> = toObservable(this.size).pipe(pairwise());
  readonly sideNavStateObserver: Observable<boolean> = toObservable(this.sidenavMinimised);

  constructor() {
    this.describeClient();
    if (!this.window) return;
    fromEvent(this.window, 'resize')
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.width.set(this.window?.innerWidth ?? 0);
        this.height.set(this.window?.innerHeight ?? 0);
      });
  }

  /** The application shows its phone layout. */
  get isMobileDevice(): boolean {
    return !this.isTabletDevice && (this.device.isPhone || isPhoneSize(this.size()));
  }

  get isTabletDevice(): boolean {
    return this.wrapperInfo()?.isTabletDevice ?? this.device.isTablet;
  }

  /** Fingers use it, not a pointer. */
  get isTouchDevice(): boolean {
    return this.isMobileDevice || this.isTabletDevice;
  }

  /** The same as `isTabletDevice` under its older name. */
  get isTablet(): boolean {
    return this.isTabletDevice;
  }

  get isFoldableDeviceOpened(): boolean {
    return this.foldableOpened();
  }

  set isFoldableDeviceOpened(opened: boolean) {
    this.foldableOpened.set(opened);
  }

  get isSidenavMinimised(): boolean {
    return this.sidenavMinimised();
  }

  get screenSize(): ScreenSize {
    return this.size();
  }

  /** What isn't needed all the time is folded away there. */
  get isLowScreen(): boolean {
    return this.height() < LEAST_HEIGHT;
  }

  /** Bounds in pixels; both belong to the range. */
  isResolutionBetween(min: number, max: number): boolean {
    return this.width() >= min && this.width() <= max;
  }

  updateSideNavState(minimised: boolean): void {
    this.sidenavMinimised.set(minimised);
  }

  wrapperInfoUpdate(info: WrapperInfo): void {
    this.wrapperInfo.set(info);
    this.describeClient();
  }

  private describeClient(): void {
    const info = this.wrapperInfo();
    const { isNativeApp, isDesktopWrapper, isAndroid } = this;
    Object.assign(ClientDeviceInfo.getInstance(), {
      isNativeApp,
      os: info?.os ?? '',
      wrapperVersion: info?.wrapperVersion ?? '',
      channel: clientChannel({
        isNativeApp,
        isDesktopWrapper,
        isAndroid,
        isPhone: this.device.isPhone,
        isTablet: this.isTabletDevice,
      }),
    });
  }

  private createDeviceData(): DeviceData {
    const data = { platform: this.navigator.platform, isNativeApp: this.isNativeApp, pushToken: '' };
    return Object.defineProperties(data, {
      isMobileDevice: { get: () => this.isMobileDevice, enumerable: true },
      isFoldableDeviceOpened: { get: () => this.isFoldableDeviceOpened, enumerable: true },
    }) as DeviceData;
  }
}
