/*
 * Leaves only the tabs that the customer's entitlements allow, and can begin with a tab saved
 * under TradeRequests. The saved tab is read in onInit and waits in savedUrl until refreshTabs of
 * the base page has filtered the tabs here and asks takeRequestedUrl which one to open.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { WidgetTypes } from '@app/config/views/widget-types';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { ActiveChildTabs } from '@app/core/preferences/active-child-tabs.service';
import { CarouselComponent } from './carousel.component';
import { TabBarComponent } from './tab-bar.component';
import { TabItem } from './tab-item';
import { TabLead } from './tab-lead';
import { TabPageComponent } from './tab-page.component';
import { UnknownSymbolComponent } from './unknown-symbol.component';

/** The page of the customer's requests: his entitlements decide on the tabs. */
@Component({
  selector: 'app-entitled-tab-page',
  imports: [CarouselComponent, RouterOutlet, TabBarComponent, UnknownSymbolComponent],
  templateUrl: './tab-page.component.html',
  styleUrl: './tab-page.component.scss',
  providers: [{ provide: TabLead, useExisting: EntitledTabPageComponent }],
})
export class EntitledTabPageComponent extends TabPageComponent {
  private readonly activeChildTabs = inject(ActiveChildTabs);
  private readonly entitlementService = inject(EntitlementService);
  private savedUrl: string | undefined;

  /**
   * The filter must hand on the very same objects, because refreshTabs looks them up with
   * includes.
   */
  override getEntitledTabs(tabs: readonly TabItem[]): Promise<readonly TabItem[]> {
    return Promise.resolve(tabs.filter(tab => this.isTabEnabled(tab)));
  }

  isTabEnabled({ entitlement, url, enable = true }: TabItem): boolean {
    const view = this.navigationService.navWidgetStack.at(-1)?.childView.id;
    // The first key that hasEntitlement confirms decides alone, even when it refuses. For view 7
    // and url 'orders' the first is '7|orders', unless the tab brings its own entitlement; with
    // neither confirmed, enable counts.
    const keys = [entitlement ?? (view && `${view}|${url}`), `${WidgetTypes.RequestsRibbonTab}|${url}`];
    const key = keys.find(name => name && this.entitlementService.hasEntitlement(name));
    return key ? this.entitlementService.isEntitled(key) : enable;
  }

  /** The address of a tab, or a number that counts the routes below the page. It holds once. */
  switchToSavedTab(): void {
    const view = WidgetTypes.TradeRequests;
    const saved = this.activeChildTabs.get(view);
    if (!saved) return;
    // Used up before the checks below, so it is gone even where this page cannot take it. A saved
    // 2 means the path of the third child route.
    this.activeChildTabs.set(view, 0);
    if (!(this.enableFaceLift || this.isMobileDevice) || this.widgetId !== String(view)) return;
    this.savedUrl = typeof saved === 'string' ? saved : this.route.routeConfig?.children?.[saved]?.path;
  }

  protected override onInit(): void {
    this.switchToSavedTab();
  }

  protected override takeRequestedUrl(): string | undefined {
    // The address goes before the saved tab, which is dropped either way.
    const url = super.takeRequestedUrl() ?? this.savedUrl;
    this.savedUrl = undefined;
    return url;
  }
}
