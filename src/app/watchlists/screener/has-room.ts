import { inject } from '@angular/core';
import { ScreenSize } from '@app/constants/screens';
import { DeviceInformationService } from '@app/core/device/device-information.service';

/** Criteria and results stand on one page where there is room for both; elsewhere the results have a page of their own. */
export function injectHasRoom(): () => boolean {
  const device = inject(DeviceInformationService);
  return () => !device.isMobileDevice && device.screenSize >= ScreenSize.MdScreen;
}
