import { AppMode } from '@app/config/app-mode';
import { UserState } from '@auth/user-state';

/** The workstation and the frame of the other modes differ in their controls and their sheets. */
export function chooseLook(mode: AppMode, { classList }: HTMLElement): void {
  const isWorkstation = mode === AppMode.VELTA;
  UserState.getInstance().enableFaceLift = isWorkstation;
  classList.toggle('velta', isWorkstation);
  classList.toggle('web', !isWorkstation);
}
