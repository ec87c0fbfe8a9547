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
