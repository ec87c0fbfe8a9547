/*
 * Draws the stocks as plain rows and cells, without a grid component. Each row calls its stock's
 * live() once and hands the result to its cells, where read() picks the column's field and the
 * column formats it. Rows and cells use strict containment, which ignores the content's size, so
 * without the explicit height they would collapse.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { COLUMNS, Column, ROW_HEIGHT } from './columns';
import { entityPage } from './entity-page';

/** The application's entities in a template without anything around them. */
@Component({
  selector: 'app-live-template',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <div role="row">
      @for (column of columns; track column) {
        <div role="cell">{{ column.title }}</div>
      }
    </div>
    @for (stock of stocks; track stock) {
      @let quote = stock.live();
      <div role="row">
        @for (column of columns; track column) {
          <div role="cell">{{ column.format(read(quote, column)) }}</div>
        }
      </div>
    }
  `,
  styles: `
    [role='row'] {
      display: flex;
      contain: strict;
      height: ${ROW_HEIGHT}px;
    }
    [role='cell'] {
      flex: 1;
      contain: strict;
      height: ${ROW_HEIGHT}px;
    }
  `,
})
class LiveTemplateComponent {
  protected readonly columns = COLUMNS;
  protected readonly stocks = [...inject(ExchangeDataStore).stocks()];

  /**
   * The field is known only at run time, so it is looked up by name and comes back untyped; the
   * column's format has to cope with a missing value.
   */
  protected read(quote: StockEntity, { field }: Column): unknown {
    return Reflect.get(quote, field);
  }
}

export const startLiveTemplate = entityPage(LiveTemplateComponent, 'app-live-template');
