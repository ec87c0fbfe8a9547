import { WebPlugin } from './web-plugin';

/** A page is always the newest there is. */
export class VersionCheckerWeb extends WebPlugin {
  getAppDetails(): Promise<{ readonly liveVersion: string; readonly url: string }> {
    return Promise.resolve({ liveVersion: '', url: '' });
  }

  getCurrentVersionCode(): Promise<{ readonly currentVersion: string }> {
    return Promise.resolve({ currentVersion: '' });
  }

  killApp(): void {}
}
