import { WorkspaceGroup } from '@app/config/views/workspace-tabs';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId } from '@app/constants/layouts';
import { LinkedWidgets } from './workspace-config';

/** A workspace that the institution offers. */
export interface WorkspaceEntry {
  /** Identifier of an item of the workspace tabs. */
  readonly layout: string;
  /** 1: offered. */
  readonly enabled?: number;
  readonly groupId?: WorkspaceGroup;
  /** 1: open for a user without tabs of his own. */
  readonly status?: number;
  /** 1: shown first. */
  readonly active?: number;
}

export interface ComponentEntry {
  readonly widgetId: WidgetTypes;
  /** 1: the tab that is shown. */
  readonly active?: number;
}

export type ComponentsInEachWidget = Readonly<Record<string, Readonly<Record<string, ComponentEntry>>>>;

/** What an institution publishes about its workstation. */
export interface LayoutConfig {
  readonly workSpaces?: Readonly<Record<string, WorkspaceEntry>>;
  /** By predefined workspace. */
  readonly widgetsInEachWorkSpace?: Readonly<
    Record<string, { readonly layout?: LayoutId; readonly linkedWidgets?: LinkedWidgets }>
  >;
  /** By workspace, "|" and area: the widgets in the order of their tabs. */
  readonly componentsInEachWidget?: ComponentsInEachWidget;
}

const FOLDER = 'shared-remote-resources/velta-layout-config';

/** Where the file of an institution stands, and the one that serves when it has none. */
export function layoutFiles(customisation: string): readonly string[] {
  const institution = customisation.split('.').at(-1)?.toLowerCase() ?? '';
  return [institution, 'default'].filter(Boolean).map(name => `${FOLDER}/${name}-layout-config.json`);
}

export function componentsOf(components: ComponentsInEachWidget, key: string): readonly ComponentEntry[] {
  return Object.values(components[key] ?? {});
}

/** The order ticket that the workspaces of the institution use. */
export function orderTicketType(components: ComponentsInEachWidget): WidgetTypes {
  const used = new Set(
    Object.keys(components).flatMap(key => componentsOf(components, key).map(entry => entry.widgetId)),
  );
  const tickets = [WidgetTypes.AdvOrderTicket, WidgetTypes.LiteOrderTicket];
  return tickets.find(ticket => used.has(ticket)) ?? WidgetTypes.OrderTicket;
}
