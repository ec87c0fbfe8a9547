import { Injectable, computed, inject } from '@angular/core';
import { Entitlements } from '@protocol/codes/accounts';
import { EntitlementService } from '@app/core/entitlements/entitlement.service';
import { PortfolioTabs } from '@app/core/navigation/portfolio-tabs.service';

/** Where the customer finds the bills that he has bought: a tab of the portfolio, which not everybody has. */
@Injectable({ providedIn: 'root' })
export class HeldBills {
  private readonly entitlementService = inject(EntitlementService);
  private readonly portfolioTabs = inject(PortfolioTabs);

  readonly areListed = computed(
    () => this.entitlementService.isEntitled(Entitlements.SAVINGS) && this.portfolioTabs.hasAnalysis(),
  );

  show(): void {
    this.portfolioTabs.open('treasury');
  }
}
