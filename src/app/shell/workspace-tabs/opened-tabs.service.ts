import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { LayoutTabItem, veltaWorkspaceTabItems } from '@app/config/views/workspace-tabs';
import { WidgetTypes } from '@app/config/views/widget-types';
import { LayoutId } from '@app/constants/layouts';
import { SessionEndService } from '@app/core/events/session-end.service';
import { SavedTabs } from '@app/widget-framework/workspace/saved-workspaces';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';
import { inOrder, restoreTabs } from './restored-tabs';
import { TabPreferences } from './tab-preferences.service';
import { OfferedTab, WorkspaceCatalogue } from './workspace-catalogue.service';
import { defaultName, isFreeName, nextNumber } from './workspace-names';
import {
  WorkspaceTab,
  activeTabName,
  getWidgetIdFromTabId,
  isWorkspace,
  layoutTab,
  pageTab,
  tabIdOf,
  takeArrangement,
} from './workspace-tab';

const catalogueIds = veltaWorkspaceTabItems.predefined.map(({ id }) => id);

/** The tabs of the strip, and what the user's preferences keep of them. */
@Injectable()
export class OpenedTabs {
  readonly tabs = signal<readonly WorkspaceTab[]>([]);
  readonly openedOtherTabs = computed(() => this.tabs().filter(tab => !tab.isLayoutTab));
  readonly openedCustomTabs = computed(() => this.tabs().filter(tab => tab.isLayoutTab));

  /** Before the user's own tabs have been read as a whole, a save would replace them. */
  canSave = false;

  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly tabPreferences = inject(TabPreferences);
  private readonly userState = UserState.getInstance();
  private readonly widgetLibraryService = inject(WidgetLibraryService);
  /** Number of the last workspace that the user has made. */
  private currentWorkspaceId = 0;
  /** Where tabs have gone on to with another symbol, by their former identifiers. */
  private readonly movedTo = new Map<string, string>();

  constructor() {
    inject(SessionEndService)
      .ended.pipe(takeUntilDestroyed())
      .subscribe(() => {
        this.canSave = false;
      });
  }

  /** Opens what the user had open, else what his institution has chosen. Returns the tab to begin with. */
  async finalizeOpenedTabs(): Promise<WorkspaceTab | undefined> {
    const canSave = (await this.tabPreferences.arrive()) && this.catalogue.isComplete;
    const offered = this.catalogue.predefinedTabs();
    const workspaces = this.tabPreferences.readWorkspaces();
    const saved = this.tabPreferences.readTabs();
    const order = await this.tabPreferences.readOrder();
    const own = saved ? inOrder(restoreTabs(saved, workspaces, offered), order) : [];
    const start = await this.catalogue.setInstitutionOpenedTabs(offered);
    const given = (start.openedTabs.length ? start.openedTabs : [this.defaultWorkspace()]).map(item =>
      pageTab(item, this.newTabId(item), workspaces[item.id]),
    );
    const tabs = own.length ? own : given;
    const activeTab = own.length ? saved?.activeTab : start.activeTab;
    this.currentWorkspaceId = saved?.currentWorkspaceId ?? 0;
    this.canSave = canSave;
    this.tabs.set(tabs);
    for (const tab of tabs) this.register(tab);
    return tabs.find(tab => activeTabName(tab) === activeTab) ?? tabs[0];
  }

  newTabId(item: OfferedTab, symbol?: SymbolKey): string {
    const { exchangeCode = '', symbolCode = '' } = this.userState.defaultSymbol ?? {};
    return tabIdOf(item, symbol ?? symbolKey(exchangeCode, symbolCode));
  }

  /** A tab that is open already is never added twice. */
  openPage(item: OfferedTab, symbol?: SymbolKey): WorkspaceTab {
    const id = this.newTabId(item, symbol);
    return this.tabs().find(tab => tab.id === id) ?? this.add(pageTab(item, id));
  }

  createWorkspace(item: LayoutTabItem): WorkspaceTab {
    const counters = [this.currentWorkspaceId, this.tabPreferences.readTabs()?.currentWorkspaceId ?? 0];
    this.currentWorkspaceId = nextNumber(counters, this.openedCustomTabs());
    const id = `${item.id}~${this.currentWorkspaceId}`;
    return this.add(layoutTab(item, { id, name: defaultName(this.currentWorkspaceId) }));
  }

  /** The page of the tab goes on with another symbol. The tab that had the symbol before, if any, takes its place. */
  moveToSymbol(tab: WorkspaceTab, symbol: SymbolKey): WorkspaceTab {
    const id = `${getWidgetIdFromTabId(tab.id)}|${symbol}`;
    if (id === tab.id) return tab;
    const other = this.tabs().find(opened => opened.id === id);
    const moved = other ?? { ...tab, id };
    if (!other) this.movedTo.set(tab.id, id);
    this.movedTo.delete(id);
    this.tabs.update(tabs => tabs.flatMap(opened => (opened === tab ? (other ? [] : moved) : opened)));
    return moved;
  }

  /** The tab that has gone on from the symbol takes it back. Without one the symbol gets a tab of its own. */
  returnTo(item: OfferedTab, symbol: SymbolKey): WorkspaceTab {
    let id = tabIdOf(item, symbol);
    for (let next = this.movedTo.get(id); next; next = this.movedTo.get(id)) id = next;
    const tab = this.tabs().find(opened => opened.id === id);
    return tab ? this.moveToSymbol(tab, symbol) : this.openPage(item, symbol);
  }

  remove(tab: WorkspaceTab): void {
    this.tabs.update(tabs => tabs.filter(other => other !== tab));
    this.unregister(tab);
    if (this.canSave) this.tabPreferences.forget(tab.id);
  }

  /** False when another workspace is kept under the name. */
  rename(tab: WorkspaceTab, name: string): boolean {
    const others = this.openedCustomTabs().filter(other => other !== tab);
    if (!isFreeName(name, [...catalogueIds, ...others.map(({ config }) => config.name)])) return false;
    tab.config.name = name; // the widgets of the workspace hold the same object
    this.tabs.update(tabs => [...tabs]);
    return true;
  }

  /** Takes over what the user has done to his tabs in another page. The one that is shown here stays. */
  follow(shown: WorkspaceTab | undefined): void {
    const saved = this.canSave ? this.tabPreferences.readTabs() : undefined;
    if (!saved) return;
    const theirs = restoreTabs(saved, this.tabPreferences.readWorkspaces(), this.catalogue.predefinedTabs());
    const kept = this.tabs().filter(tab => tab === shown || theirs.some(({ id }) => id === tab.id));
    const added = theirs.filter(({ id }) => !kept.some(tab => tab.id === id));
    for (const tab of kept) {
      takeArrangement(
        tab,
        theirs.find(({ id }) => id === tab.id),
      );
    }
    for (const tab of this.tabs()) if (!kept.includes(tab)) this.unregister(tab);
    this.tabs.set([...kept, ...added]);
    for (const tab of added) this.register(tab);
    this.widgetLibraryService.rearranged.next();
  }

  saveOpenedWSTabsToPreferences(activeTab: WorkspaceTab | undefined): void {
    if (!this.canSave) return;
    const tabs: SavedTabs = {
      predefinedTabs: this.openedOtherTabs().map(({ id }) => id),
      customWSs: this.openedCustomTabs().map(({ id, layout, config }) => {
        return { layout: layout ?? LayoutId.LayoutOne, name: config.name ?? id, id };
      }),
      activeTab: activeTab ? activeTabName(activeTab) : '',
      currentWorkspaceId: this.currentWorkspaceId,
    };
    this.tabPreferences.writeTabs(
      tabs,
      this.tabs().map(({ id }) => id),
    );
  }

  saveWorkspaces(): void {
    if (this.canSave) this.widgetLibraryService.saveActiveWSConfigsToPreferences(true);
  }

  private add(tab: WorkspaceTab): WorkspaceTab {
    this.tabs.update(tabs => [...tabs, tab]);
    this.register(tab);
    return tab;
  }

  /** The library saves the arrangement of the workspaces that it knows as opened. */
  private register(tab: WorkspaceTab): void {
    if (this.canSave && isWorkspace(tab)) {
      this.widgetLibraryService.updateOpenedCustomWorkspaces(tab.id, tab, true);
    }
  }

  private unregister(tab: WorkspaceTab): void {
    if (isWorkspace(tab)) this.widgetLibraryService.updateOpenedCustomWorkspaces(tab.id, tab, false);
  }

  private defaultWorkspace(): OfferedTab {
    const item = veltaWorkspaceTabItems.predefined.find(({ id }) => id === WidgetTypes.WorkspaceDefault);
    if (!item) throw new Error('The catalogue has no default workspace');
    return item;
  }
}
