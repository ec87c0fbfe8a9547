/*
 * Lists the holdings of the selected cash account in the selected currency, with their total. Both
 * come from one computed value, so the rows and the total belong to the same account and currency.
 * The total is a template that is placed once, in the header on larger screens and above the table
 * on a phone. The button for the columns has no logic of its own but calls the table directly.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed } from '@angular/core';
import { isBond } from '@app/stores/market-data/quotes/instrument-kind';
import { HoldingRow } from '@app/stores/trading/portfolio/holding-rows.service';
import { IconButtonComponent } from '@app/widget-framework/shared-controls/icon-button.component';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { AdvancedPortfolioWidgetBaseDirective } from '../advanced/advanced-portfolio-widget-base.directive';
import { HoldingsTableComponent } from './holdings-table.component';
import { HoldingsTotalComponent } from './holdings-total.component';

/** Everything that is held through a cash account, managed products too. */
@Component({
  selector: 'app-adv-portfolio-holdings-list',
  imports: [HoldingsTableComponent, HoldingsTotalComponent, IconButtonComponent, NgTemplateOutlet, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        <h2 class="widget-title">{{ texts.HOLDING_LIST }}</h2>
        @if (!isMobileDevice) {
          <ng-container [ngTemplateOutlet]="total" />
        }
        <button
          appIconButton="columns-3 icon--small"
          [aria-label]="texts.COLUMN_SETTINGS"
          (click)="table.chooseColumns()"
        ></button>
      </widget-header>
      <widget-body>
        @if (isMobileDevice) {
          <ng-container [ngTemplateOutlet]="total" />
        }
        <app-holdings-table
          #table
          [class.is-whole]="isMobileDevice"
          [rows]="rows()"
          [decimals]="decimals()"
          [hasOwnDecimals]="hasOwnDecimals()"
          [portfolio]="portfolio()"
          [isWhole]="isMobileDevice"
          [isInAnalysis]="true"
        />
      </widget-body>
    </widget-holder>

    <ng-template #total>
      <app-holdings-total
        [total]="holdings().holdingTotalEntry"
        [currency]="selectedCurrency()"
        [decimals]="decimals()"
      />
    </ng-template>
  `,
  styles: `
    widget-body {
      display: flex;
      flex-direction: column;
    }
    app-holdings-table {
      flex: 1;
      min-height: 0;
    }
    .is-whole {
      flex: none;
      height: auto;
    }
  `,
})
export class AdvPortfolioHoldingsListComponent extends AdvancedPortfolioWidgetBaseDirective {
  /**
   * It is computed anew when the selected account or the selected currency changes.
   */
  protected readonly holdings = computed(() =>
    this.portfolioDataStore.getCashAccountHoldings(this.selectedCashAcc(), this.selectedCurrency()),
  );
  /** Bonds are the last group. */
  protected readonly rows = computed(() => {
    // The list may be missing, and then the table gets no rows.
    const rows = this.holdings().holdingList ?? [];
    // Two passes keep the order inside each group: bond A, share B, bond C, share D becomes B, D,
    // A, C. The list from the store is left as it is, since filter makes new ones.
    return [...rows.filter(row => !isBondRow(row)), ...rows.filter(isBondRow)];
  });
}

/**
 * A holding whose stock isn't known counts as no bond and so stays in the first group.
 */
function isBondRow({ holding: { stockObject: stock } }: HoldingRow): boolean {
  return !!stock && isBond(stock);
}
