import { ClientChannelIds } from '@protocol/codes/connections';
import { environment } from '@env/environment';

/**
 * What requests to the back ends say of this client, for code without injection. `DeviceInformationService` fills it
 * when it is created.
 */
export class ClientDeviceInfo {
  private static readonly instance = new ClientDeviceInfo();

  /** The page runs inside the phone app. */
  isNativeApp = false;
  channel: ClientChannelIds = ClientChannelIds.Web;
  /** Operating system, as the app around the page names it; empty in a browser. */
  os = '';
  /** Version of the app around the page; empty in a browser. */
  wrapperVersion = '';

  static getInstance(): ClientDeviceInfo {
    return this.instance;
  }

  /** The version that the user reads. */
  deviceClientVersion(): string {
    return environment.appVersion;
  }

  /** The version that the back ends get. */
  get deviceVersionWithWrapperInfo(): string {
    return [environment.appVersion, this.wrapperVersion].filter(version => version).join('/');
  }
}
