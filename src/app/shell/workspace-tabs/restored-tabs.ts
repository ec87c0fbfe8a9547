import { UserSettings } from '@app/config/user-settings';
import { SavedTabs, SavedWorkspaces } from '@app/widget-framework/workspace/saved-workspaces';
import { OfferedTab } from './workspace-catalogue.service';
import { nextNumber, uniqueName } from './workspace-names';
import { WorkspaceTab, getWidgetIdFromTabId, layoutTab, pageTab, symbolKeyOf } from './workspace-tab';

/** The tabs that the user had open, as far as he may still open them, each with what he has arranged in it. */
export function restoreTabs(
  saved: SavedTabs,
  workspaces: SavedWorkspaces,
  offered: readonly OfferedTab[],
): readonly WorkspaceTab[] {
  const pages = [...new Set(saved.predefinedTabs)].flatMap(id => {
    const item = offered.find(entry => String(entry.id) === getWidgetIdFromTabId(id));
    const isWhole = !!item && !!item.allowMultiplePages === !!symbolKeyOf(id);
    return isWhole ? pageTab(item, id, workspaces[id]) : [];
  });
  return [...pages, ...restoreCustomWorkspaces(saved, workspaces)];
}

/** As they stood on this device; tabs from elsewhere come last. */
export function inOrder(tabs: readonly WorkspaceTab[], ids: readonly unknown[]): readonly WorkspaceTab[] {
  const place = ({ id }: WorkspaceTab) => (ids.includes(id) ? ids.indexOf(id) : ids.length);
  return tabs.toSorted((a, b) => place(a) - place(b));
}

/** Older versions could store two workspaces under one name, or give two of them one identifier. */
function restoreCustomWorkspaces(saved: SavedTabs, workspaces: SavedWorkspaces): readonly WorkspaceTab[] {
  const tabs: WorkspaceTab[] = [];
  for (const { layout, name, id } of saved.customWSs) {
    const item = UserSettings.veltaWorkspaceTabItems.customLayouts.find(entry => entry.id === String(layout));
    if (!item) continue;
    const isIdTaken = tabs.some(tab => tab.id === id);
    const number = isIdTaken ? nextNumber([saved.currentWorkspaceId], [...saved.customWSs, ...tabs].map(asNamed)) : 0;
    const names = tabs.map(({ config }) => config.name);
    tabs.push(
      layoutTab(item, { id: isIdTaken ? `${item.id}~${number}` : id, name: uniqueName(name, names) }, workspaces[name]),
    );
  }
  return tabs;
}

function asNamed(workspace: SavedTabs['customWSs'][number] | WorkspaceTab) {
  return { id: workspace.id, config: 'config' in workspace ? workspace.config : { name: workspace.name } };
}
