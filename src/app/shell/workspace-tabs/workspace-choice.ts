/*
 * Carries what passes between the tab strip and the window in which the user picks a workspace.
 * The strip opens it under manageWorkspace with a WorkspaceOffer and gets a WorkspaceChoice back.
 */
import { LayoutTabItem, WorkspaceGroupItem } from '@app/config/views/workspace-tabs';
import { OfferedTab } from './workspace-catalogue.service';

/** What the window shows from which the user opens workspaces. */
export interface WorkspaceOffer {
  readonly workspaceGroups: readonly WorkspaceGroupItem[];
  readonly workspaces: readonly OfferedTab[];
  readonly customLayouts: readonly LayoutTabItem[];
  readonly openedWorkspaces: readonly { readonly id: string }[];
}

/** What it is closed with. */
export type WorkspaceChoice =
  | { readonly isCustomlayout: true; readonly item: LayoutTabItem }
  | { readonly isCustomlayout: false; readonly item: OfferedTab };

/**
 * Merged into the dialogs' own list of windows.
 */
declare module '@app/core/dialogs/window-types' {
  interface WindowTypes {
    manageWorkspace: { readonly data: WorkspaceOffer; readonly result: WorkspaceChoice };
  }
}
