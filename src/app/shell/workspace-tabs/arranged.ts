import { contentOf } from '@app/widget-framework/workspace/starting-content';
import { LayoutConfig } from '@app/widget-framework/workspace/layout-file';
import { WorkspaceContent } from '@app/widget-framework/workspace/workspace-config';
import { WorkspaceTab, isWorkspace } from './workspace-tab';

type Given = Pick<LayoutConfig, 'componentsInEachWidget' | 'widgetsInEachWorkSpace'>;

/** The user has changed the workspace: opened anew it would not look the same. */
export function isArranged(tab: WorkspaceTab, given: Given): boolean {
  if (!isWorkspace(tab) || !Object.keys(tab.widgets).length) return false;
  const fresh = contentOf({ ...tab, widgets: {}, linkedWidgets: {} }, {}, given);
  return arrangement(tab) !== arrangement(fresh);
}

/** Which tab of an area is in front is no loss. */
function arrangement({ widgets, linkedWidgets }: WorkspaceContent): string {
  const areas = Object.entries(widgets).map(([outlet, { openedTabs }]) => [outlet, openedTabs]);
  const links = Object.entries(linkedWidgets).filter(([, ids]) => ids?.length);
  return JSON.stringify([areas, links]);
}
