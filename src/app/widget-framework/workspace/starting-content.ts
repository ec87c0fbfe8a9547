import { LayoutId } from '@app/constants/layouts';
import { layoutIdOf, outletSizesOf } from './arrangements';
import { LayoutConfig, componentsOf } from './layout-file';
import { SavedWorkspaces } from './saved-workspaces';
import { AreaState, WorkspaceConfig, WorkspaceContent, areaWith, storedName } from './workspace-config';

type Given = Pick<LayoutConfig, 'componentsInEachWidget' | 'widgetsInEachWorkSpace'>;

/** What a workspace shows: as the user has left it, else as the institution has arranged it, else choosers. */
export function contentOf(
  workspace: WorkspaceConfig,
  saved: SavedWorkspaces,
  given: Given,
): Required<WorkspaceContent> {
  const arranged = given.widgetsInEachWorkSpace?.[workspace.id];
  const layout: LayoutId = workspace.layout ?? arranged?.layout ?? layoutIdOf(workspace.id);
  const own = Object.keys(workspace.widgets).length ? workspace : saved[storedName(workspace)];
  const widgets = Object.keys(outletSizesOf(layout)).map(outlet => {
    return [outlet, own?.widgets[outlet] ?? givenArea(given, `${workspace.id}|${outlet}`)] as const;
  });
  // A workspace that was saved before it was laid out has no links; one whose links were taken off keeps their colours.
  const hasOwnLinks = !!own && Object.keys(own.linkedWidgets).length > 0;
  const linkedWidgets = hasOwnLinks ? own.linkedWidgets : (arranged?.linkedWidgets ?? {});
  return { layout, widgets: Object.fromEntries(widgets), linkedWidgets };
}

function givenArea({ componentsInEachWidget = {} }: Given, key: string): AreaState {
  const components = componentsOf(componentsInEachWidget, key);
  const active = components.find(component => component.active === 1);
  return areaWith(
    components.map(component => component.widgetId),
    active?.widgetId,
  );
}
