import { Component } from '@angular/core';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { wealthPortfolioClassType } from '../grid/value-formatters';
import { BaseCellRendererComponent } from './base-cell-renderer.component';

/** The kind of a managed position, which is known once the reference data of its symbol has arrived. */
@Component({ selector: 'app-wealth-portfolio-class-type-cell-renderer', template: `{{ text }}` })
export class WealthPortfolioClassTypeCellRendererComponent extends BaseCellRendererComponent<{
  readonly stockObject?: StockEntity;
}> {
  protected get text(): string {
    return wealthPortfolioClassType({ data: { stockObject: this.row?.stockObject?.live() } });
  }
}
