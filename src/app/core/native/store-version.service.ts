import { Injectable, inject } from '@angular/core';
import { injectDialogs } from '../dialogs/inject-dialogs';
import { injectTexts } from '../localization/inject-texts';
import { LoggerService } from '../logging/logger.service';
import { LOCATION } from '../platform/browser';
import { NATIVE_APP } from './native-bridge';
import { OWN_PLUGINS } from './own-plugins';

const CATEGORY = 'NativeShellService';

/** The parts of a version, the major one first. */
export type VersionParts = readonly (string | number)[];

export interface StorePage {
  readonly url: string;
}

/** Sends users of a phone app that is too old to its store. */
@Injectable({ providedIn: 'root' })
export class StoreVersion {
  private readonly dialogs = injectDialogs();
  private readonly texts = injectTexts();
  private readonly location = inject(LOCATION);
  private readonly loggerService = inject(LoggerService);
  private readonly nativeApp = inject(NATIVE_APP);
  private readonly ownPlugins = inject(OWN_PLUGINS);

  /** Compares what is installed with what the store has. */
  async check(): Promise<void> {
    const { VersionChecker } = this.ownPlugins;
    try {
      const { liveVersion, url } = await VersionChecker.getAppDetails();
      const { currentVersion } = await VersionChecker.getCurrentVersionCode();
      this.compare(liveVersion.split('.'), currentVersion.split('.'), { url });
    } catch (error) {
      this.loggerService.logWarning('The version in the store is not known', CATEGORY, error);
    }
  }

  /** Only the major and the minor part count. */
  compare(latest: VersionParts, installed: VersionParts, store: StorePage): void {
    const [latestMajor = 0, latestMinor = 0] = latest.map(Number);
    const [major = 0, minor = 0] = installed.map(Number);
    const isMajorNew = latestMajor > major;
    if (isMajorNew || (latestMajor === major && latestMinor > minor)) {
      const part = isMajorNew ? 'major' : 'minor';
      this.loggerService.logInfo(`User does not have the latest version - ${part} version mismatch`, CATEGORY);
      void this.showPopup(store);
    } else this.loggerService.logInfo('User has the latest version', CATEGORY);
  }

  /** Leaves the user nothing but the way to the store. */
  async showPopup({ url }: StorePage): Promise<void> {
    if (!this.nativeApp) return;
    const { VERSION_UPDATE, VERSION_UPDATE_LATEST_MSG, USE_NEWER_VERSION } = this.texts;
    const message = { title: VERSION_UPDATE, content: VERSION_UPDATE_LATEST_MSG, btnLabel1: USE_NEWER_VERSION };
    const dialogs = await this.dialogs();
    if (await dialogs.ask(message, 'message', { mustAnswer: true })) this.location.assign(url); // a logout closes the message too
  }
}
