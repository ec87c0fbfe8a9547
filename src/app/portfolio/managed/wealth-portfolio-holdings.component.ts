import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, linkedSignal } from '@angular/core';
import { AccountCategory } from '@protocol/codes/accounts';
import { SymbolPair } from '@protocol/price/symbol-key';
import { Preferences } from '@app/core/preferences/preferences';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { HoldingRow, HoldingRows } from '@app/stores/trading/portfolio/holding-rows.service';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { WealthPortfolioDataStore } from '@app/stores/trading/wealth/wealth-portfolio-data-store';
import { OwnerOptions, listRowHeight } from '@app/widget-framework/grid/grid-inputs';
import { GridComponent } from '@app/widget-framework/grid/grid.component';
import { SelectFieldComponent } from '@app/widget-framework/shared-controls/select-field.component';
import { BaseWidgetComponent } from '@app/widget-framework/widget/base-widget.component';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';
import { WIDGET_FRAME } from '@app/widget-framework/widget/frame-pieces';
import { holdingRowMenu } from '../holdings/holding-row-menu';
import { HoldingsTotalComponent } from '../holdings/holdings-total.component';
import { fixedIncomePositionColumns, investmentColumns, portfolioColumns } from '../holdings/portfolio-columns';
import { introduce } from '../page/first-visit';

/** Funds, strategies and bonds that were bought through the investment store, by portfolio. */
@Component({
  selector: 'app-wealth-portfolio-grid',
  imports: [GridComponent, HoldingsTotalComponent, NgTemplateOutlet, SelectFieldComponent, WIDGET_FRAME],
  template: `
    <widget-holder>
      <widget-header>
        @if (!isMobileDevice) {
          <ng-container [ngTemplateOutlet]="total" />
        }
        <app-select-field
          [aria-label]="texts.PORTFOLIO"
          [options]="portfolioList()"
          [value]="selectedPortfolio()"
          (valueChange)="selectedPortfolio.set($event)"
        />
      </widget-header>
      <widget-body>
        @if (isMobileDevice) {
          <ng-container [ngTemplateOutlet]="total" />
        }
        <app-grid
          [columnDefs]="columns()"
          [rowData]="holdings().holdingList ?? []"
          [getRowNodeId]="rowKey"
          [gridOptions]="gridOptions"
          [rowHeight]="rowHeight"
          [autoWidth]="true"
          [emptyText]="texts.NO_HOLDINGS"
        />
      </widget-body>
    </widget-holder>

    <ng-template #total>
      <app-holdings-total [total]="holdings().holdingTotalEntry" [currency]="currency()" [decimals]="decimals()" />
    </ng-template>
  `,
  styles: `
    widget-body {
      display: flex;
      flex-direction: column;
    }
    widget-header > app-holdings-total {
      flex: 1;
      min-width: 0;
    }
    app-grid {
      flex: 1;
      min-height: 0;
    }
    app-select-field {
      width: 190px;
    }
    :host(.is-phone) app-select-field {
      flex: 1;
    }
  `,
  host: { '[class.is-phone]': 'isMobileDevice' },
})
export class WealthPortfolioHoldingsComponent extends BaseWidgetComponent {
  private readonly holdingRows = inject(HoldingRows);
  private readonly priceHelperService = inject(PriceHelperService);
  private readonly userEntity = inject(TradeUserDataStore).userEntity;
  private readonly wealthPortfolioDataStore = inject(WealthPortfolioDataStore);

  protected readonly portfolioList = computed(() => this.userEntity.live().wealthPortfolioDropDownList);
  protected readonly selectedPortfolio = linkedSignal<string>(() => this.portfolioList()[0]?.value ?? '');
  private readonly selectedPortfolioEntity = computed(() => this.userEntity.portfolioMap.get(this.selectedPortfolio()));
  protected readonly currency = computed(() => this.selectedPortfolioEntity()?.cashAccountCurrency ?? '');
  protected readonly decimals = computed(() => this.priceHelperService.getDecimalPlacesFromCurrency(this.currency()));

  protected readonly holdings = computed(() => {
    const held = this.wealthPortfolioDataStore.getWealthPortfolioHoldingsByPortfolio(this.selectedPortfolio());
    return this.holdingRows.withTotal(held, this.currency());
  });
  protected readonly columns = computed(() => {
    if (this.isMobileDevice) return portfolioColumns().columnDefsMobile;
    const isBonds = this.selectedPortfolioEntity()?.accountCategory === AccountCategory.FIXED_INCOME;
    return isBonds ? fixedIncomePositionColumns.fixedIncomeColumnDefs : investmentColumns;
  });
  protected readonly gridOptions: OwnerOptions<HoldingRow> = { context: { componentParent: holdingRowMenu() } };
  protected readonly rowKey = ({ key }: HoldingRow): string => key;
  protected readonly rowHeight = listRowHeight(this.isMobileDevice);

  constructor() {
    super();
    introduce(Preferences.WealthPortfolioTourGuide);
    followSymbols(() =>
      (this.holdings().holdingList ?? []).map(({ exchange, symbol }): SymbolPair => [exchange, symbol]),
    );
  }
}
