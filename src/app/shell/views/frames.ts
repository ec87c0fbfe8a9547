import { inject } from '@angular/core';
import { AppMode } from '@app/config/app-mode';
import { ConfigService } from '@app/core/configuration/config.service';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { ViewLoader } from '@app/core/navigation/view-loaders';

interface Frames {
  /** For desktop browsers in the mode "velta". */
  readonly workstation: ViewLoader;
  /** For the other modes, tablets and phones. */
  readonly classic: ViewLoader;
}

/** What stands around the pages of a logged-in user. */
export const frames: Frames = {
  workstation: () =>
    import('../workstation/workstation-layout.component').then(file => file.WorkstationLayoutComponent),
  classic: () => import('../main-layout/main-layout.component').then(file => file.MainLayoutComponent),
};

export const loadPages = () => import('./view-routes').then(file => file.viewRoutes);

/** Phones and tablets have the frame of the other modes. */
export function isWorkstation(): boolean {
  const { isMobileDevice, isTabletDevice } = inject(DeviceInformationService);
  return inject(ConfigService).appMode === AppMode.VELTA && !isMobileDevice && !isTabletDevice;
}

/** For a login that has begun: what it leads to is loaded while the back end answers. The router tells of a failure. */
export function injectPagesAhead(): () => void {
  const loadFrame = isWorkstation() ? frames.workstation : frames.classic;
  return () => void Promise.allSettled([loadFrame(), loadPages()]);
}
