/*
 * Chooses between navigation and a dialog for the trading views it opens. Both openers navigate
 * only on a phone whose configuration knows the widget, and fall back to a dialog otherwise. The
 * list of standing orders takes no such check: its tab is stored first, then the view is navigated
 * to on either kind of device.
 */
import { Injectable, inject } from '@angular/core';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DialogRenderService } from '@app/core/dialogs/dialog-render.service';
import { CommonHelperService } from '@app/core/formatting/common-helper.service';
import { NavigationService } from '@app/core/navigation/navigation.service';
import { ActiveChildTabs } from '@app/core/preferences/active-child-tabs.service';

const REQUESTS_URL = '/secure/trade-requests/requests/';

/** Parameters of a view that a phone opens on top of another. */
const CHILD_VIEW = { hideHeaderBar: false, isChildView: true, isPopupMode: false };

/** Leads to standing orders and treasury bills: as a view on phones, in a dialog elsewhere. */
@Injectable({ providedIn: 'root' })
export class TradeDialogs {
  private readonly activeChildTabs = inject(ActiveChildTabs);
  private readonly commonHelperService = inject(CommonHelperService);
  private readonly dialogRenderService = inject(DialogRenderService);
  private readonly navigationService = inject(NavigationService);

  async openRecurringPayment(
    isMobile: boolean,
    product: { readonly exchangeSymbol: readonly [string, string]; readonly isCommonStock: boolean },
  ): Promise<void> {
    const view = WidgetTypes.RecurringPaymentsCreation;
    // A phone without a configuration for this widget also gets the dialog, so `isMobile` alone
    // doesn't decide.
    if (isMobile && this.commonHelperService.getWidgetConfig(view)) {
      // The pair becomes one string, such as '["NSDQ","ACME"]'. It has to follow the spread of
      // `product` below, or the array would overwrite it.
      const exchangeSymbol = JSON.stringify(product.exchangeSymbol);
      await this.navigationService.navigateToChildView(view, { ...product, exchangeSymbol, ...CHILD_VIEW });
      return;
    }
    this.dialogRenderService.open(view, { ...product, mainTitle: 'NEW_RECURRING_PAYMENT' }, 'message', {
      isForm: true,
    });
  }

  async openTreasuryBills(isMobile: boolean, asChildView: boolean, displayDoNotShowMsg: boolean): Promise<void> {
    const view = WidgetTypes.UsTreasurySavings;
    if (isMobile && this.commonHelperService.getWidgetConfig(view)) {
      // Only the child view is awaited; with a root view the promise resolves without waiting for
      // the navigation.
      if (asChildView) await this.navigationService.navigateToChildView(view, { displayDoNotShowMsg, ...CHILD_VIEW });
      else this.navigationService.navigateToRootView(view, { displayDoNotShowMsg });
      return;
    }
    this.dialogRenderService.open(view, { displayDoNotShowMsg }, 'table');
  }

  /** Opens the customer's requests on the tab that lists the standing orders. */
  showRecurringPayments(isMobile: boolean): void {
    const view = WidgetTypes.TradeRequests;
    this.dialogRenderService.uncoverPage();
    this.activeChildTabs.set(view, WidgetTypes.RecurringPayments); // the view reads it when it opens
    // Nothing is awaited here, so callers can't tell from the return when the view has opened.
    if (isMobile) void this.navigationService.navigateToChildView(view);
    else this.navigationService.openPage(view, undefined, { navUrl: REQUESTS_URL + WidgetTypes.RecurringPayments });
  }
}
