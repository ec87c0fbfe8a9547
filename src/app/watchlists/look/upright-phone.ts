import { DeviceInformationService } from '@app/core/device/device-information.service';

/** Up to this width in pixels. */
const UPRIGHT_PHONE = 599;

/** A phone held upright: it has room for a few columns, which are always the same. */
export function isUprightPhone(device: DeviceInformationService): boolean {
  return device.isMobileDevice && device.isResolutionBetween(0, UPRIGHT_PHONE);
}
