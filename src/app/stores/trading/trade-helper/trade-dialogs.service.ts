import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ActiveChildTabs } from '@app/core/preferences/active-child-tabs.service';

const REQUESTS = 'requests';
const MOBILE_REQUESTS = 'requests-mob';
const REQUESTS_URL = '/secure/trade-requests/requests/';

/** Parameters of a view that a phone opens on top of another. */
const CHILD_VIEW = { hideHeaderBar: false, isChildView: true, isPopupMode: false };

/** The tree in which the tabs of the requests stand, such as the table of routes. */
export interface TabRoute {
  readonly path?: string;
  readonly children?: readonly TabRoute[];
}

/** Leads to standing orders and treasury bills: as a view on phones, in a dialog elsewhere. */
@Injectable({ providedIn: 'root' })
export class TradeDialogs {
  private readonly activeChildTabs = inject(ActiveChildTabs);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);
  private readonly notificationService = inject(NotificationService);

  async openRecurringPayment(
    isMobile: boolean,
    product: { readonly exchangeSymbol: readonly [string, string]; readonly isCommonStock: boolean },
  ): Promise<void> {
    const view = WidgetTypes.RecurringPaymentsCreation;
    if (isMobile && this.commonHelperService.getWidgetConfig(view)) {
      const exchangeSymbol = JSON.stringify(product.exchangeSymbol);
      await this.navigationService.navigateToChildView(view, { ...product, exchangeSymbol, ...CHILD_VIEW });
      return;
    }
    this.dialogRenderService.open(view, { ...product, mainTitle: 'CONFIRMATION', widgetHeight: 500 });
  }

  async openTreasuryBills(isMobile: boolean, asChildView: boolean, displayDoNotShowMsg: boolean): Promise<void> {
    const view = WidgetTypes.UsTreasurySavings;
    if (isMobile && this.commonHelperService.getWidgetConfig(view)) {
      if (asChildView) await this.navigationService.navigateToChildView(view, { displayDoNotShowMsg, ...CHILD_VIEW });
      else this.navigationService.navigateToRootView(view, { displayDoNotShowMsg });
      return;
    }
    this.dialogRenderService.open(view, { displayDoNotShowMsg }, 'table');
  }

  /** Opens the customer's requests on their last tab, which lists the standing orders. */
  showRecurringPayments(isMobile: boolean, routes: readonly TabRoute[], isWorkstation: boolean): void {
    const tabs = findRoute(routes, isMobile ? MOBILE_REQUESTS : REQUESTS)?.children ?? [];
    const view = WidgetTypes.TradeRequests;
    this.activeChildTabs.set(view, Math.max(tabs.length - 1, 0)); // the view reads it when it opens
    if (isWorkstation) this.notificationService.notify(NotificationTypes.FaceliftNewWidgetNavigation, { id: view });
    else if (isMobile) void this.navigationService.navigateToChildView(view);
    else this.navigationService.navigateToRootView(view, { navUrl: REQUESTS_URL + WidgetTypes.RecurringPayments });
  }
}

function findRoute(routes: readonly TabRoute[], path: string): TabRoute | undefined {
  for (const route of routes) {
    const found = route.path?.split('/').at(-1) === path ? route : findRoute(route.children ?? [], path);
    if (found) return found;
  }
  return undefined;
}
