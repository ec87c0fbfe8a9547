/*
 * Derives what a tile shows from the one row it is given. The exchange and symbol codes are paired
 * first, and both the logo address and the options of the line chart are computed from that pair.
 * The functions that write name, price and change are passed on to the template as they are.
 */
import { Component, computed, inject, input } from '@angular/core';
import { ChartPeriod, ImageSize } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ConditionalClassesPipe } from '@app/core/formatting/number-pipes';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { CompanyLogoComponent } from '@app/widget-framework/cells/images/company-logo.component';
import { changeInPercentText, changeText, priceText } from '@app/widget-framework/texts/cell-texts';
import {
  LineChartOptions,
  LineChartTopPanelComponent,
} from '@app/widget-framework/line-chart/line-chart-top-panel.component';
import { DelayedChipComponent } from '@app/widget-framework/price-age/delayed-chip.component';

/** One symbol of a watchlist: who it is, its price and how the day has gone. */
@Component({
  selector: 'app-watchlist-tile',
  imports: [CompanyLogoComponent, ConditionalClassesPipe, DelayedChipComponent, LineChartTopPanelComponent],
  templateUrl: './watchlist-tile.component.html',
  styleUrl: './watchlist-tile.component.scss',
})
export class WatchlistTileComponent {
  readonly data = input.required<StockEntity>();

  private readonly priceHelperService = inject(PriceHelperService);

  /**
   * Gives a new array whenever it is computed again, so the logo address and the chart options
   * then follow, even if both codes are the same.
   */
  protected readonly symbol = computed((): SymbolPair => [this.data().exchangeCode, this.data().symbolCode]);
  protected readonly companyImageUrl = computed(() =>
    this.priceHelperService.getCompanyLogoUrl(ImageSize.Large, ...this.symbol()),
  );
  /**
   * Computed rather than built in a getter: repeated reads hand out the same object until the pair
   * changes.
   */
  protected readonly lineChartOptions = computed((): LineChartOptions => ({
    exgSym: this.symbol(),
    period: '1D',
    frequency: ChartPeriod.FifteeenMinutes,
  }));
  /**
   * A template reaches only what its class has, so these imported functions need fields.
   */
  protected readonly symbolName = symbolName;
  protected readonly priceText = priceText;
  protected readonly changeText = changeText;
  protected readonly changeInPercentText = changeInPercentText;
}
