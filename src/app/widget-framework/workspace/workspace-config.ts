import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId, LinkColour } from '@app/constants/layouts';

/** The names of the areas, which are also their outlets. */
export const AREAS = ['widget1', 'widget2', 'widget3', 'widget4', 'widget5', 'widget6'] as const;

/** What stands in one area. */
export interface AreaState {
  /** In the order of their tabs. */
  readonly openedTabs: readonly WidgetTypes[];
  readonly activeTab: WidgetTypes;
}

export type AreaStates = Readonly<Record<string, AreaState>>;

/** The linking ids of the widgets of each colour. */
export type LinkedWidgets = Readonly<Partial<Record<LinkColour, readonly string[]>>>;

/** What the user has arranged in a workspace. */
export interface WorkspaceContent {
  readonly layout?: LayoutId;
  readonly widgets: AreaStates;
  readonly linkedWidgets: LinkedWidgets;
}

/**
 * An opened workspace. The tabs of the workstation and the library hold one object, whose two last fields change while
 * the user works; what they hold is replaced, never changed.
 */
export interface WorkspaceConfig {
  readonly id: string;
  readonly layout?: LayoutId;
  readonly config: { readonly name?: string };
  readonly isPredefinedWS?: boolean;
  readonly isLayoutTab?: boolean;
  widgets: AreaStates;
  linkedWidgets: LinkedWidgets;
}

/** An area without a widget offers some to choose from. */
export const EMPTY_AREA: AreaState = { openedTabs: [WidgetTypes.InitWidget], activeTab: WidgetTypes.InitWidget };

/** An area with these tabs; when the wanted one is not among them, the first is shown. */
export function areaWith(openedTabs: readonly WidgetTypes[], wanted?: WidgetTypes): AreaState {
  const [first] = openedTabs;
  if (first === undefined) return EMPTY_AREA;
  return { openedTabs, activeTab: wanted !== undefined && openedTabs.includes(wanted) ? wanted : first };
}

export function linkingId(widgetId: string, outletId: string): string {
  return `${widgetId}~${outletId}`;
}

export function colourOf(linked: LinkedWidgets, id: string): LinkColour | undefined {
  return Object.values(LinkColour).find(colour => linked[colour]?.includes(id));
}

/** Gives a widget a colour and takes it out of every other one; "off" leaves it without any. */
export function withLink(linked: LinkedWidgets, id: string, colour: LinkColour): LinkedWidgets {
  const others = filterLinks(linked, other => other !== id);
  return colour === LinkColour.Off ? others : { ...others, [colour]: [...(others[colour] ?? []), id] };
}

export function filterLinks(linked: LinkedWidgets, isKept: (id: string) => boolean): LinkedWidgets {
  return Object.fromEntries(Object.entries(linked).map(([colour, ids]) => [colour, ids.filter(isKept)]));
}

/** The member of the preference `Workspaces` that holds a workspace. */
export function storedName({ id, isPredefinedWS, config }: WorkspaceConfig): string {
  return isPredefinedWS ? id : (config.name ?? id);
}
