/*
 * Builds the ribbon by filtering copies of the configured desktop menu through entitlements, store
 * rules, view access and the workspace catalogue. The constructor hands the copies to a helper for
 * the institution's groups, and `load` later supplies the type of order ticket. Both arrive
 * through signals, so the computed menu follows them without further calls.
 */
import { Injectable, computed, inject, signal } from '@angular/core';
import { UserSettings } from '@app/config/user-settings';
import { MenuItem } from '@app/config/views/menu-item';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { ViewAccess } from '@app/core/navigation/view-access.service';
import { StoreMenu } from '@app/stores/trading/trade-helper/store-menu.service';
import { ComponentUtilHelperService } from '@app/widget-framework/component-util/component-util-helper.service';
import { WidgetLibraryService } from '@app/widget-framework/workspace/widget-library.service';
import { WorkspaceCatalogue } from '../workspace-tabs/workspace-catalogue.service';
import { ShownRibbonTab, copyTab, shownTab } from './ribbon-content';

/** The ribbon as the user gets it: only with what he may open and this version has. */
@Injectable()
export class Ribbon {
  private readonly catalogue = inject(WorkspaceCatalogue);
  private readonly componentUtilHelperService = inject(ComponentUtilHelperService);
  private readonly entitlementService = inject(EntitlementService);
  private readonly storeMenu = inject(StoreMenu);
  private readonly viewAccess = inject(ViewAccess);
  private readonly widgetLibraryService = inject(WidgetLibraryService);

  /**
   * Assigning `menuItems` on a copy writes that copy's own signal, so the computed menu runs again
   * while the tabs in UserSettings keep their groups.
   */
  private readonly tabs = UserSettings.desktopMenuItems.map(copyTab);
  private readonly ticket = signal<WidgetTypes | undefined>(undefined);

  /** Until then it stands empty, so that nothing in it moves afterwards. */
  readonly isLoaded = computed(() => this.ticket() !== undefined && this.catalogue.predefinedTabs().length > 0);
  /** The ticket that the institution has chosen is there. */
  readonly hasTicket = computed(() => {
    const ticket = this.ticket();
    return ticket !== undefined && this.viewAccess.canOpen(ticket);
  });
  readonly menuItems = computed((): readonly ShownRibbonTab[] => {
    if (!this.isLoaded()) return [];
    return this.tabs.flatMap(tab => {
      const shown = shownTab(tab, item => this.isOffered(item));
      if (!shown) return [];
      const groups = shown.groups.map(items => items.map(item => this.storeMenu.marked(item)));
      return { ...shown, groups, enabledNewChip: groups.flat().some(item => item.enabledNewChip) };
    });
  });

  constructor() {
    inject(CommonHelperService).getCustomizationSpecificDesktopMenuItems(this.tabs);
  }

  /** To be called when everything is known that decides about the user's screens. */
  async load(): Promise<void> {
    // An undefined answer leaves `isLoaded` false, and the ribbon stays empty.
    this.ticket.set(await this.widgetLibraryService.getInstEnabledOrderTicketType());
  }

  /** Whether something real opens. */
  isOffered({ id, entitlement, isDialog, openAsPopup, isExternalRoute, menuItemLink }: MenuItem): boolean {
    // The entitlement and the store can each rule an item out whatever way it opens; the cases
    // below are exclusive, and the first that fits decides.
    if (entitlement && !this.entitlementService.hasEntitlement(entitlement)) return false;
    if (!this.storeMenu.isOffered(id)) return false;
    // A link needs an address but no view of its own, so neither view access nor the catalogue is
    // asked.
    if (isExternalRoute) return !!menuItemLink;
    if (isDialog) return this.viewAccess.canOpen(id) && this.componentUtilHelperService.hasPaymentPartner();
    // A pop-up needs only access to its view, while a page must also be found in the catalogue of
    // workspaces.
    return openAsPopup ? this.viewAccess.canOpen(id) : this.catalogue.find(id) !== undefined;
  }
}
