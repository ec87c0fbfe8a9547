import { Injectable, inject } from '@angular/core';
import { replaceableMenuItems } from '@app/config/views/menus';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '../entitlements/entitlement.service';
import { NavigationService } from './navigation.service';
import { ViewAccess } from './view-access.service';

/** Leads to a tab of the page that menus call the portfolio: for some customers that is the analysis. */
@Injectable({ providedIn: 'root' })
export class PortfolioTabs {
  private readonly entitlementService = inject(EntitlementService);
  private readonly navigationService = inject(NavigationService);
  private readonly viewAccess = inject(ViewAccess);

  /** It has tabs that the plain page lacks. */
  hasAnalysis(): boolean {
    return this.analysisUrl() !== undefined;
  }

  open(tab: string): void {
    const parameters = { directlyNavigateTab: tab, navUrl: this.analysisUrl() };
    this.navigationService.navigateToRootView(WidgetTypes.Portfolio, parameters);
  }

  private analysisUrl(): string | undefined {
    const analysis = replaceableMenuItems.find(({ id }) => id === WidgetTypes.Portfolio);
    const url = analysis?.config.url;
    const isGiven = !!url && this.entitlementService.hasEntitlement(analysis.entitlement);
    return isGiven && this.viewAccess.canOpenPage(url) ? url : undefined;
  }
}
