/*
 * Shows the application's detail quote and order book side by side for one symbol. The component
 * takes that symbol from the data store and gives the same pair to both widgets. The prepare
 * function is handed to applicationPage and fills in what the widgets' symbol and user need:
 * reference data, the market depth feature and the price level of the exchange.
 */
import { Component, Injector, inject } from '@angular/core';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExchangeFeature, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { SymbolPair } from '@protocol/price/symbol-key';
import { DetailQuoteComponent } from '@app/market-widgets/quote/detail-quote.component';
import { OrderBookComponent } from '@app/market-widgets/depth/order-book.component';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { applicationPage } from './application-page';

/** The application's quote beside its order book, as the workspace shows them. */
@Component({
  selector: 'app-quote-and-book',
  imports: [DetailQuoteComponent, OrderBookComponent],
  template: `
    <app-detail-quote [isOneStopTrading]="true" [exgStock]="symbol" />
    <app-order-book [isOneStopTrading]="true" [exgStock]="symbol" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template: 500px / 500px 500px;
    }
  `,
})
class QuoteAndBookComponent {
  protected readonly symbol: SymbolPair;

  constructor() {
    // Only the first stock is shown, however many the address names; with none there is nothing to
    // bind, so the start fails here.
    const [stock] = inject(ExchangeDataStore).stocks();
    if (!stock) throw new Error('The address names no symbol.');
    this.symbol = [stock.exchangeCode, stock.symbolCode];
  }
}

/** What is known of a symbol and of the user's rights before prices arrive. */
function prepare(injector: Injector): void {
  // This state is a singleton outside the injector, so it is set directly.
  UserState.getInstance().enableFaceLift = true;
  const store = injector.get(ExchangeDataStore);
  const features = String(ExchangeFeature.MarketDepthByPrice);
  for (const stock of store.stocks()) {
    stock.setReferenceData({ assetClass: AssetClassTypes.Equity, decimalPlaces: 2 });
    // Runs once for each stock. Stocks of the same exchange set the same values again, which
    // changes nothing.
    store.getOrAddExchange(stock.exchangeCode).setValues({
      offered: features,
      enabled: features,
      priceSubscriptionLevel: PriceSubscriptionLevels.LevelTwo,
    });
  }
}

export const startQuoteAndBook = applicationPage(QuoteAndBookComponent, 'app-quote-and-book', prepare);
