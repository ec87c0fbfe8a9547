import { DOCUMENT, Injectable, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { UserState } from '@auth/user-state';
import { DeviceInformationService } from '../device/device-information.service';
import { LoggerService } from '../logging/logger.service';
import { NATIVE_APP } from './native-bridge';
import { OWN_PLUGINS } from './own-plugins';

export enum OrientationMode {
  Portrait = 'portrait',
  Landscape = 'landscape',
}

export type KeyboardEventName = 'keyboardDidShow' | 'keyboardDidHide';

/** Follows how the phone is held, whether it is unfolded, and its keyboard. */
@Injectable({ providedIn: 'root' })
export class PhoneDisplay {
  readonly orientationChanges = new Subject<OrientationMode>();
  readonly keyboardEvents = new Subject<KeyboardEventName>();

  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly ownPlugins = inject(OWN_PLUGINS);
  private readonly mode = signal(OrientationMode.Portrait);
  readonly orientationMode = this.mode.asReadonly();

  constructor() {
    const { classList } = inject(DOCUMENT).body;
    const userState = UserState.getInstance();
    effect(() => {
      const isOpened = this.deviceInformationService.isFoldableDeviceOpened;
      classList.toggle('foldable-open', isOpened && userState.isAuthenticated);
    });
    // Folding changes the size of the window.
    this.deviceInformationService.screenSizeObserver.pipe(takeUntilDestroyed()).subscribe(() => {
      void this.checkFolding();
    });
  }

  listen(): void {
    this.nativeApp?.addListener('orientationChange', ({ type }) => {
      const mode = type.startsWith(OrientationMode.Landscape) ? OrientationMode.Landscape : OrientationMode.Portrait;
      this.mode.set(mode);
      this.orientationChanges.next(mode);
    });
    for (const name of ['keyboardDidShow', 'keyboardDidHide'] as const) {
      this.nativeApp?.addListener(name, () => {
        this.keyboardEvents.next(name);
      });
    }
  }

  /** The page turns with the phone until the result is called; else it stands upright. */
  unlockOrientation(): () => void {
    void this.lockOrientation('any');
    return () => void this.lockOrientation(OrientationMode.Portrait);
  }

  async checkFolding(): Promise<void> {
    if (!this.deviceInformationService.isAndroid) return;
    try {
      const { foldableDeviceOpened } = await this.ownPlugins.CapFoldableDector.checkIffoldableDeviceOpened();
      this.deviceInformationService.isFoldableDeviceOpened = foldableDeviceOpened;
    } catch (error) {
      this.loggerService.logWarning('The phone does not say whether it is unfolded', 'NativeShellService', error);
    }
  }

  private async lockOrientation(orientation: string): Promise<void> {
    try {
      await this.ownPlugins.CapOrientation.lockOrientation(orientation);
    } catch (error) {
      this.loggerService.logWarning('The phone does not let the page turn', 'NativeShellService', error);
    }
  }
}
