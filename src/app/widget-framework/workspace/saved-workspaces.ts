/*
 * Reads the saved workspaces and tabs from their JSON text and takes out widgets that are no
 * longer allowed. The readers check the parsed values member by member and put empty defaults in
 * place of what does not fit, so the rest of the program gets complete objects. The two filters
 * work on what the readers return and build new objects, leaving their argument as it was. Text
 * that can not be parsed is the caller's to handle.
 */
import { isRecord, listOf } from '@protocol/json';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId } from '@app/constants/layouts';
import { AreaState, WorkspaceContent, areaWith, filterLinks } from './workspace-config';

/** The preference `Workspaces`: by identifier, workspaces of the user's own by name. */
export type SavedWorkspaces = Readonly<Record<string, WorkspaceContent>>;

/** The preference `WorkspaceOpenedTabs`. */
export interface SavedTabs {
  /**
   * An identifier may go on after a "|"; withoutTabs judges it by the part before.
   */
  readonly predefinedTabs: readonly string[];
  readonly customWSs: readonly { readonly layout: LayoutId; readonly name: string; readonly id: string }[];
  /**
   * Either one of the predefined identifiers or the name of a workspace of the user's own, as the
   * fallback in withoutTabs shows.
   */
  readonly activeTab: string;
  readonly currentWorkspaceId: number;
}

type IsGone = (widgetId: string) => boolean;

/** Throws when the text is no JSON. Members that are no workspaces are left out. */
export function readSavedWorkspaces(text: string): SavedWorkspaces {
  // Valid JSON that is no object, such as a number, counts as no workspaces and does not throw.
  const members = Object.entries(recordOf(JSON.parse(text)));
  return Object.fromEntries(members.flatMap(([name, value]) => (isRecord(value) ? [[name, readContent(value)]] : [])));
}

/** Throws when the text is no JSON. */
export function readSavedTabs(text: string): SavedTabs {
  const { predefinedTabs, customWSs, activeTab, currentWorkspaceId } = recordOf(JSON.parse(text));
  return {
    predefinedTabs: listOf(predefinedTabs).filter(id => typeof id === 'string'),
    customWSs: listOf(customWSs).filter(isCustomWorkspace),
    activeTab: typeof activeTab === 'string' ? activeTab : '',
    currentWorkspaceId: typeof currentWorkspaceId === 'number' ? currentWorkspaceId : 0,
  };
}

/** Takes widgets that the user may no longer use out of his workspaces. */
export function withoutWidgets(saved: SavedWorkspaces, isGone: IsGone): SavedWorkspaces {
  // A link reads widget~area: "news~widget1" is judged by "news", so it goes together with its
  // tab.
  const clean = ({ layout, widgets, linkedWidgets }: WorkspaceContent): WorkspaceContent => ({
    layout,
    widgets: mapValues(widgets, ({ openedTabs, activeTab }) =>
      areaWith(
        openedTabs.filter(id => !isGone(id)),
        activeTab,
      ),
    ),
    linkedWidgets: filterLinks(linkedWidgets, id => !isGone(id.split('~')[0] ?? '')),
  });
  return mapValues(saved, clean);
}

/** The same for pages that stand in tabs of their own. */
export function withoutTabs(saved: SavedTabs, isGone: IsGone): SavedTabs {
  const isTabGone = (id: string) => isGone(id.split('|')[0] ?? '');
  const predefinedTabs = saved.predefinedTabs.filter(id => !isTabGone(id));
  // The default applies only when no predefined tab is left: then the first workspace of the
  // user's own is next, and without one the default workspace.
  const [nextTab = saved.customWSs[0]?.name ?? WidgetTypes.WorkspaceDefault] = predefinedTabs;
  return { ...saved, predefinedTabs, activeTab: isTabGone(saved.activeTab) ? nextTab : saved.activeTab };
}

function readContent({ layout, widgets, linkedWidgets }: Readonly<Record<string, unknown>>): WorkspaceContent {
  // A layout that LayoutId does not know becomes undefined instead of being passed on.
  return {
    layout: Object.values(LayoutId).find(id => id === layout),
    widgets: mapValues(recordOf(widgets), readArea),
    linkedWidgets: mapValues(recordOf(linkedWidgets), ids => listOf(ids).filter(id => typeof id === 'string')),
  };
}

function readArea(area: unknown): AreaState {
  const { openedTabs, activeTab } = recordOf(area);
  const tabs = listOf(openedTabs).filter(id => typeof id === 'string'); // also those of other versions
  // The set drops repeated tabs and keeps the first place of each: a, b, a becomes a, b. The casts
  // check nothing at run time, so unknown identifiers stay in.
  return areaWith([...new Set(tabs as WidgetTypes[])], activeTab as WidgetTypes | undefined);
}

/**
 * The layout is checked to be a string only, not to be a member of LayoutId.
 */
function isCustomWorkspace(value: unknown): value is SavedTabs['customWSs'][number] {
  return isRecord(value) && ['layout', 'name', 'id'].every(name => typeof value[name] === 'string');
}

function mapValues<From, To>(record: Readonly<Record<string, From>>, change: (value: From) => To): Record<string, To> {
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]));
}

/**
 * Lets the readers destructure null or a plain value without throwing; the members are then
 * undefined.
 */
function recordOf(value: unknown): Readonly<Record<string, unknown>> {
  return isRecord(value) ? value : {};
}
