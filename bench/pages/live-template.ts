import { ChangeDetectionStrategy, Component, inject, provideZonelessChangeDetection } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { COLUMNS, Column, ROW_HEIGHT } from './columns';
import { StartPage } from './page';
import { subscribeQuotes } from './subscription';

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

  protected read(quote: StockEntity, { field }: Column): unknown {
    return Reflect.get(quote, field);
  }
}

export const startLiveTemplate: StartPage = async (host, feedAddress, symbolKeys) => {
  const application = await createApplication({ providers: [provideZonelessChangeDetection()] });
  const store = application.injector.get(ExchangeDataStore);
  const stocks = new Map(
    symbolKeys.flatMap(key => {
      const pair = readSymbolKey(key);
      return pair ? [[pair[1], store.getOrAddStock(pair)] as const] : [];
    }),
  );
  application.bootstrap(LiveTemplateComponent, host.appendChild(document.createElement('app-live-template')));
  subscribeQuotes(feedAddress, symbolKeys, quote => stocks.get(quote.symbolCode)?.setValues(quote));
};
