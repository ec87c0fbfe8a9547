/*
 * Puts three panels on managed products into one grid, or a single message in their place when the
 * customer has no wealth portfolio. The choice hangs on the list in the user entity, so the panels
 * are created when the first portfolio appears and destroyed when the list becomes empty. Nothing
 * is handed from here to the panels. On a phone a class on the host turns the grid into a plain
 * column.
 */
import { Component, computed, inject } from '@angular/core';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { injectTexts } from '@app/core/localization/inject-texts';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { NoDataAvailableComponent } from '@app/widget-framework/data-state/no-data-available.component';
import { WealthGrowthComponent } from '../analysis/wealth-growth.component';
import { WealthPortfolioHoldingsComponent } from './wealth-portfolio-holdings.component';
import { WealthPortfolioRiskReturnComponent } from './wealth-portfolio-risk-return.component';

/** The managed products within the portfolio analysis: what is held, what it returns for its risk, and the growth. */
@Component({
  selector: 'app-adv-portfolio-layout-wealth-portfolio',
  imports: [
    NoDataAvailableComponent,
    WealthGrowthComponent,
    WealthPortfolioHoldingsComponent,
    WealthPortfolioRiskReturnComponent,
  ],
  template: `
    @if (hasPortfolios()) {
      <app-wealth-portfolio-grid />
      <app-wealth-portfolio-risk-return />
      <app-store-wealth-portfolio-wealth-growth />
    } @else {
      <app-no-data-available [message]="texts.WEALTH_PORTFOLIO + ': ' + texts.NO_DATA_AVAILABLE" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-rows: minmax(200px, 1fr) 320px;
      grid-template-columns: minmax(0, 3fr) minmax(0, 1fr);
      gap: var(--gap-area);
      overflow: hidden auto;
      background: var(--surface-0);
    }
    app-wealth-portfolio-grid,
    app-no-data-available {
      grid-column: 1 / -1;
      min-width: 0;
      min-height: 0;
      background: var(--surface-1);
    }
    :host(.is-phone) {
      display: flex;
      flex-direction: column;
    }
    :host(.is-phone) > * {
      flex: none;
    }
  `,
  host: { '[class.is-phone]': 'isPhone' },
})
export class AdvPortfolioLayoutWealthPortfolioComponent {
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  /**
   * Taken once when the component is created, so the layout does not switch afterwards.
   */
  protected readonly isPhone = inject(DeviceInformationService).isMobileDevice;
  protected readonly texts = injectTexts();
  /**
   * Counts portfolios and not positions: a customer whose only portfolio is empty still gets the
   * three panels.
   */
  protected readonly hasPortfolios = computed(() => this.userEntity.live().wealthPortfolioDropDownList.length > 0);
}
