import { Injectable, inject, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { VeltaWidget, veltaWidgets } from '@app/config/views/velta-widgets';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LinkColour } from '@app/constants/layouts';
import { ConfigService } from '@app/core/configuration/config.service';
import { SymbolReference } from '@app/core/events/notification-payloads';
import { getTypeBasedOnTCLLevel } from '@app/core/formatting/instrument-type';
import { LoggerService } from '@app/core/logging/logger.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { ComponentsInEachWidget, LayoutConfig, WorkspaceEntry, layoutFiles, orderTicketType } from './layout-file';
import {
  SavedTabs,
  SavedWorkspaces,
  readSavedTabs,
  readSavedWorkspaces,
  withoutTabs,
  withoutWidgets,
} from './saved-workspaces';
import { OPTIONS_EXCHANGE } from './widget-choice';
import { LinkedWidgets, WorkspaceConfig, colourOf, linkingId, storedName, withLink } from './workspace-config';

const CATEGORY = 'WidgetLibraryService';
const OPTION_WIDGETS: readonly string[] = [WidgetTypes.OptionChain];
const widgetsById = new Map<string, VeltaWidget>(veltaWidgets.map(widget => [widget.id, widget]));

/** The widgets of the workstation, the opened workspaces and how their widgets are linked. */
@Injectable({ providedIn: 'root' })
export class WidgetLibraryService {
  workSpaces: NonNullable<LayoutConfig['workSpaces']> = {};
  widgetsInEachWorkSpace: NonNullable<LayoutConfig['widgetsInEachWorkSpace']> = {};
  componentsInEachWidget: ComponentsInEachWidget = {};
  /** The opened workspaces by the identifiers of their tabs. */
  readonly openedCustomWorkspaces = new Map<string, WorkspaceConfig>();
  /** Emits when the arrangement of opened workspaces was replaced by what the user has done in another page. */
  readonly rearranged = new Subject<void>();

  private readonly configService = inject(ConfigService);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly jsonFiles = inject(JsonFiles);
  private readonly loggerService = inject(LoggerService);
  private readonly preferenceService = inject(PreferenceService);
  private readonly userState = UserState.getInstance();

  /** It stays one object while it changes, so every write counts. */
  private readonly active = signal<WorkspaceConfig | undefined>(undefined, { equal: () => false });

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.openedCustomWorkspaces.clear();
      this.active.set(undefined);
    });
  }

  /** Every widget that an area can hold, and the chooser of an empty one. */
  get getWidgetsList(): readonly VeltaWidget[] {
    return veltaWidgets;
  }

  get getActiveWorkspaceConfig(): WorkspaceConfig | undefined {
    return this.active();
  }

  set setActiveWorkspaceConfig(workspace: WorkspaceConfig) {
    if (this.openedCustomWorkspaces.has(workspace.id)) this.openedCustomWorkspaces.set(workspace.id, workspace);
    this.active.set(workspace);
  }

  get getLinkedWidgets(): LinkedWidgets {
    return this.active()?.linkedWidgets ?? {};
  }

  /** To be called once at start, in the workstation only. */
  async init(): Promise<void> {
    const layoutConfig = await this.loadLayoutConfigForCustomization();
    this.userState.institutionLayoutConfig = { ...layoutConfig };
    this.workSpaces = layoutConfig.workSpaces ?? {};
    this.widgetsInEachWorkSpace = layoutConfig.widgetsInEachWorkSpace ?? {};
    this.takeComponents(layoutConfig);
  }

  /** The file of the institution, else the default one; empty when neither can be read, and then read again next time. */
  async loadLayoutConfigForCustomization(): Promise<LayoutConfig> {
    const customisation = await this.configService.getConfigVal('buildParams', 'customisation');
    let reason: unknown;
    for (const address of layoutFiles(customisation ?? '')) {
      try {
        const content = await this.jsonFiles.read(address);
        if (typeof content === 'object' && content) return content;
      } catch (error) {
        reason = error;
      }
    }
    this.loggerService.logError('No layout of the workstation can be read', CATEGORY, reason);
    return {};
  }

  /** The order ticket that the workspaces of the institution use. */
  async getInstEnabledOrderTicketType(): Promise<WidgetTypes> {
    if (!Object.keys(this.componentsInEachWidget).length) {
      this.takeComponents(await this.loadLayoutConfigForCustomization());
    }
    return orderTicketType(this.componentsInEachWidget);
  }

  /** What the institution offers; `status` and `active` say what a user without tabs of his own starts with. */
  async getInstitutionConfigsOpenedWorkSpaces(): Promise<readonly WorkspaceEntry[]> {
    if (!Object.keys(this.workSpaces).length) await this.init();
    return Object.values(this.workSpaces);
  }

  getWidgetConfigsById(widgetId: string): VeltaWidget | undefined {
    return widgetsById.get(widgetId);
  }

  /** Whether the widget accepts the symbol. */
  isAssetClassCompatibleforWidget(widgetId: string, { exchangeCode, symbolCode }: SymbolReference): boolean {
    const { invalidAssetClasses, validTclTypes } = this.getWidgetConfigsById(widgetId) ?? {};
    const stock = this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]);
    if (invalidAssetClasses?.includes(stock.assetClass)) return false;
    return !validTclTypes || validTclTypes.includes(getTypeBasedOnTCLLevel(stock, true));
  }

  /** Tells that a workspace was opened, or closed. */
  updateOpenedCustomWorkspaces(id: string, workspace: WorkspaceConfig, isOpened: boolean): void {
    if (isOpened) this.openedCustomWorkspaces.set(id, workspace);
    else this.openedCustomWorkspaces.delete(id);
  }

  /** Takes up and keeps what has changed in a workspace. */
  updateCustomWSConfigs(workspace: WorkspaceConfig): void {
    if (this.active()?.id === workspace.id) this.active.set(workspace);
    if (!this.openedCustomWorkspaces.has(workspace.id)) return;
    this.openedCustomWorkspaces.set(workspace.id, workspace);
    this.saveActiveWSConfigsToPreferences(false);
  }

  /** Writes every opened workspace: one that was closed is forgotten. */
  saveActiveWSConfigsToPreferences(isSentNow: boolean): void {
    const members = [...this.openedCustomWorkspaces.values()].map(workspace => {
      const { layout, widgets, linkedWidgets } = workspace;
      return [storedName(workspace), { layout, widgets, linkedWidgets }] as const;
    });
    this.preferenceService.setStringPref(Preferences.Workspaces, JSON.stringify(Object.fromEntries(members)));
    this.preferenceService.savePreferences(isSentNow);
  }

  generateWidgetLinkingId(widgetId: string, outletId: string): string {
    return linkingId(widgetId, outletId);
  }

  updateLinkedWidgets(colour: LinkColour, widgetId: string, outletId: string): void {
    const workspace = this.active();
    if (!workspace) return;
    workspace.linkedWidgets = withLink(workspace.linkedWidgets, linkingId(widgetId, outletId), colour);
    this.active.set(workspace);
  }

  getWidgetLinkedClourID(widgetId: string, outletId: string): LinkColour | undefined {
    return colourOf(this.getLinkedWidgets, linkingId(widgetId, outletId));
  }

  widgetLinkExist(widgetId: string, outletId: string): boolean {
    return this.getWidgetLinkedClourID(widgetId, outletId) !== undefined;
  }

  /** The user may no longer use the widget. Nothing is known of that until his exchanges are. */
  checkWidgetRemoveCondition(widgetId: string): boolean {
    const { tradableExchangeList } = this.userState;
    const isKnown = tradableExchangeList.length > 0;
    return OPTION_WIDGETS.includes(widgetId) && isKnown && !tradableExchangeList.includes(OPTIONS_EXCHANGE);
  }

  /** The preference `WorkspaceOpenedTabs` without those of the widgets that the user has lost. Throws on bad JSON. */
  removeWorkspaceOpenedTabs(text: string, widgetIds: readonly string[]): SavedTabs {
    return withoutTabs(readSavedTabs(text), this.isRemoved(widgetIds));
  }

  /** The same for the preference `Workspaces`. */
  removeWidgetsFromWorkspaceOpenedTabs(text: string, widgetIds: readonly string[]): SavedWorkspaces {
    return withoutWidgets(readSavedWorkspaces(text), this.isRemoved(widgetIds));
  }

  private isRemoved(widgetIds: readonly string[]): (widgetId: string) => boolean {
    const removed = new Set(widgetIds.filter(id => this.checkWidgetRemoveCondition(id)));
    return id => removed.has(id);
  }

  private takeComponents({ componentsInEachWidget = {} }: LayoutConfig): void {
    this.componentsInEachWidget = componentsInEachWidget;
    this.userState.componentsInEachWidget = componentsInEachWidget;
  }
}
