import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { viewList } from '@app/config/views/view-list';
import { WidgetTypes } from '@app/config/views/widget-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { TranslationKey } from '@app/core/localization/translations';
import { NavigationService, ViewParameters } from '@app/core/navigation/navigation.service';
import { PortfolioTabs } from '@app/core/navigation/portfolio-tabs.service';
import { BuilderPath, builderPages } from './builder-pages';
import { InvestmentDataService } from './investment-data.service';

export interface BuilderStep {
  readonly id: number;
  readonly label: TranslationKey;
}

export const builderSteps: readonly BuilderStep[] = [
  { id: 1, label: 'CHOOSE_PORTFOLIO' },
  { id: 2, label: 'EXPECTED_PERFORMANCE' },
  { id: 3, label: 'INVEST' },
];

/** Leads through the pages of the builder. */
@Injectable({ providedIn: 'root' })
export class BuilderSteps {
  private readonly deviceInformationService = inject(DeviceInformationService);
  private readonly investmentDataStore = inject(InvestmentDataService);
  private readonly navigationService = inject(NavigationService);
  private readonly portfolioTabs = inject(PortfolioTabs);
  private readonly router = inject(Router);

  /** Who leads to a page asks first: this version may not have it. */
  canOpen(path: BuilderPath): boolean {
    return builderPages.some(page => page.path === path);
  }

  open(path: BuilderPath, parameters: ViewParameters = {}): void {
    const { url } = viewList[WidgetTypes.PortfolioBuilder];
    const target = { ...parameters, navUrl: path ? `${url ?? ''}/${path}` : (url ?? '') };
    // The way back of a phone leads to the list in which he has chosen one of his own.
    if (path === 'own' && this.deviceInformationService.isMobileDevice) {
      void this.navigationService.navigateToChildView(WidgetTypes.PortfolioBuilder, target);
    } else {
      this.navigationService.navigateToRootView(WidgetTypes.PortfolioBuilder, target);
    }
  }

  /** Where those are listed that he has built. */
  showPortfolios(): void {
    this.portfolioTabs.open('investment-portfolio-builder-list');
  }

  /** A step that was completed before, as it was. */
  openAgain(id: number): void {
    const { origin } = this.investmentDataStore;
    if (!origin) this.open('');
    else if (id === 1) void this.router.navigateByUrl(origin.address);
    else this.open(id === 2 ? `${origin.kind}/expected-performance` : 'details');
  }
}
