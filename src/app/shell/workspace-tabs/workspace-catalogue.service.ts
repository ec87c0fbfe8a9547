import { Injectable, inject, signal } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { ViewConfig, ViewId } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { WorkspaceGroup, WorkspaceGroupItem, WorkspaceTabItem } from '@app/config/views/workspace-tabs';
import { ConfigService } from '@app/core/configuration/config.service';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { PriceEntitlements } from '@app/core/price/login/price-entitlements';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { UserState } from '@auth/user-state';

const OPTIONS_EXCHANGE = 'OPRA';
const OPTION_PAGES: readonly ViewId[] = [WidgetTypes.OptionChain, WidgetTypes.OptionProfile];
const NEWS_AND_ANNOUNCEMENTS = 'newsAnn|ann';

/** An item of the catalogue that the user may open. */
export interface OfferedTab extends WorkspaceTabItem {
  readonly config: ViewConfig & { readonly groupId?: WorkspaceGroup };
}

/** What the user of the workstation may open as a tab. The frame provides it, so that each session has its own. */
@Injectable()
export class WorkspaceCatalogue {
  readonly customLayouts = UserSettings.veltaWorkspaceTabItems.customLayouts;
  readonly predefinedTabs = signal<readonly OfferedTab[]>([]);
  readonly workspaceGroups = signal<readonly WorkspaceGroupItem[]>([]);
  /** The view in the tab that is shown; menus mark its entry. */
  readonly shownView = signal<ViewId | undefined>(undefined);

  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly configService = inject(ConfigService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly priceEntitlements = inject(PriceEntitlements);
  private readonly userState = UserState.getInstance();
  private readonly viewAccess = inject(ViewAccess);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  /** To be called when everything is known that decides about the user's screens. */
  async loadTabConfigs(): Promise<void> {
    const { predefined, workspaceGroups } = UserSettings.veltaWorkspaceTabItems;
    await this.priceEntitlements.arrive(); // they decide which page stands behind a name
    this.componentUtilHelperService.isTradeEnableEntitlementsUpdated();
    const offered = await this.getInstEnabledPredefinedWSs(this.filterTabItemsForEntitlements(predefined));
    this.predefinedTabs.set(offered);
    const groups = new Set(offered.map(({ config }) => config.groupId));
    this.workspaceGroups.set(workspaceGroups.filter(({ id }) => groups.has(id)));
  }

  /** False when the institution's file could not be read, and with it what the user may open. */
  get isComplete(): boolean {
    return Object.keys(this.userState.institutionLayoutConfig).length > 0;
  }

  find(id: string): OfferedTab | undefined {
    return this.predefinedTabs().find(item => String(item.id) === id);
  }

  filterTabItemsForEntitlements(items: readonly WorkspaceTabItem[]): readonly WorkspaceTabItem[] {
    const switchedOn = this.switchedOnItems();
    const isAdmitted = (item: WorkspaceTabItem) => (item.enable ? switchedOn.has(item.id) : this.isEntitled(item));
    return this.customizeTabItems(this.replaceTabItems(items.filter(isAdmitted)).map(item => this.named(item)));
  }

  /** In the order of the institution's file, which also groups them. */
  async getInstEnabledPredefinedWSs(items: readonly WorkspaceTabItem[]): Promise<readonly OfferedTab[]> {
    const entries = await this.widgetLibraryService.getInstitutionConfigsOpenedWorkSpaces();
    return entries
      .filter(({ enabled }) => enabled === 1)
      .flatMap(({ layout, groupId }) =>
        items.filter(({ id }) => String(id) === layout).map(item => ({ ...item, config: { ...item.config, groupId } })),
      );
  }

  /** What a user without tabs of his own starts with. */
  async setInstitutionOpenedTabs(
    items: readonly OfferedTab[],
  ): Promise<{ readonly openedTabs: readonly OfferedTab[]; readonly activeTab: string }> {
    const entries = await this.widgetLibraryService.getInstitutionConfigsOpenedWorkSpaces();
    const itemsOf = (isMeant: (entry: (typeof entries)[number]) => boolean) =>
      entries.filter(isMeant).flatMap(({ layout }) => items.filter(({ id }) => String(id) === layout));
    const activeTab = itemsOf(({ active }) => active === 1).at(-1)?.id ?? '';
    return { openedTabs: itemsOf(({ status }) => status === 1), activeTab };
  }

  private isEntitled({ id, entitlement }: WorkspaceTabItem): boolean {
    if (entitlement && !this.entitlementService.hasEntitlement(entitlement)) return false;
    if (OPTION_PAGES.includes(id)) return this.userState.tradableExchangeList.includes(OPTIONS_EXCHANGE);
    return !this.viewAccess.isRefused(id);
  }

  private switchedOnItems(): ReadonlySet<ViewId> {
    return new Set<ViewId>(this.configService.getDevConfigVal('features', 'alerts') ? ['alerts'] : []);
  }

  /** Entitled users have another page under the same name. */
  private replaceTabItems(items: readonly WorkspaceTabItem[]): readonly WorkspaceTabItem[] {
    const replacements = UserSettings.replaceableTabItems.filter(
      ({ id, entitlement, config }) =>
        id === WidgetTypes.Portfolio &&
        this.entitlementService.hasEntitlement(entitlement) &&
        this.viewAccess.canOpenPage(config.url),
    );
    return items.map(item => {
      const url = replacements.find(({ id }) => id === item.id)?.config.url;
      return url ? { ...item, config: { ...item.config, url } } : item;
    });
  }

  /** Some users get the news without the announcements. */
  private named(item: WorkspaceTabItem): WorkspaceTabItem {
    const isNewsAlone = item.id === WidgetTypes.NewsAnn && this.entitlementService.isRefused(NEWS_AND_ANNOUNCEMENTS);
    return isNewsAlone ? { ...item, config: { ...item.config, tooltip: 'NEWS' } } : item;
  }

  /** Only what this version has. */
  private customizeTabItems(items: readonly WorkspaceTabItem[]): readonly WorkspaceTabItem[] {
    return items.filter(({ id, isPredefinedWS }) => isPredefinedWS ?? this.viewAccess.canOpen(id));
  }
}
