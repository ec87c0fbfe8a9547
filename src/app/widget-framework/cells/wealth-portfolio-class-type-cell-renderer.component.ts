/*
 * Shows the kind of a position as one or two descriptions joined by a hyphen. The text is worked
 * out from the live stock at each check, so it changes by itself from a placeholder to the kind
 * when reference data comes in.
 */
import { Component, inject } from '@angular/core';
import { StoreMasterDataType } from '@app/constants/investment-store';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

const NOT_YET_KNOWN = 'N/A';

/** The kind of a managed position, which is known once the reference data of its symbol has arrived. */
@Component({ selector: 'app-wealth-portfolio-class-type-cell-renderer', template: `{{ text }}` })
export class WealthPortfolioClassTypeCellRendererComponent extends BaseCellRendererComponent<{
  readonly stockObject?: StockEntity;
}> {
  private readonly priceHelperService = inject(PriceHelperService);

  protected get text(): string {
    const stock = this.row?.stockObject?.live();
    // Covers a missing row, a missing stock and a code of 0 alike. It is asked first, so a stock
    // without a code never shows as not yet known.
    if (!stock?.tcl2) return NO_NUMBER;
    if (!stock.isMetaLoaded) return NOT_YET_KNOWN;
    const { level2Types, level3Types } = StoreMasterDataType;
    // The broad kind goes first and the narrower one second, each looked up in its own table.
    const kinds = [this.describe(stock.tcl2, level2Types), this.describe(stock.tcl3, level3Types)];
    // Two descriptions "Fund" and "Bond" would give "Fund-Bond". If one is unknown the other
    // stands without a hyphen, and if both are, the joined text is empty and the sign for no
    // number takes its place.
    return kinds.filter(kind => kind !== NO_NUMBER).join('-') || NO_NUMBER; // not each kind has a narrower one
  }

  private describe(code: number, type: StoreMasterDataType): string {
    return this.priceHelperService.getDisplayDescription(code, type);
  }
}
