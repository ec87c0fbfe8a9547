import { BuildParams } from '../configuration/app-config';
import { ClientDeviceInfo } from '../device/client-device-info';

/** Which version runs where. */
export interface AppVersionRecord {
  readonly username: string;
  readonly corvane_channel: number;
  readonly os: string;
  /** Milliseconds since the epoch. */
  readonly login_time: number;
  readonly version_number: string;
  readonly institution_id: string;
  readonly customization: string;
  readonly build_product: string;
  readonly connectedEnv: string;
}

export interface LoginFacts {
  readonly loginTime: number;
  readonly institutionId: string;
  readonly connectedEnv: string;
}

export function createAppVersionRecord(
  { username }: { readonly username?: string | null },
  device: ClientDeviceInfo,
  { customisation = '', buildFlavour = '' }: BuildParams,
  { loginTime, institutionId, connectedEnv }: LoginFacts,
): AppVersionRecord {
  return {
    username: username ?? '',
    corvane_channel: device.channel,
    os: device.os || 'Web',
    login_time: loginTime,
    version_number: device.deviceClientVersion(),
    institution_id: institutionId,
    customization: customisation,
    build_product: buildFlavour,
    connectedEnv,
  };
}
