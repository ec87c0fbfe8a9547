import { ApplicationConfig, Injector, Type, provideZonelessChangeDetection } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StartPage } from './page';
import { subscribeQuotes } from './subscription';

interface Surroundings extends Partial<ApplicationConfig> {
  readonly prepare?: (injector: Injector) => void;
}

/** Shows a component and feeds the application's entities under it. */
export const entityPage =
  (component: Type<unknown>, tag: string, { providers = [], prepare }: Surroundings = {}): StartPage =>
  async (host, feedAddress, symbolKeys) => {
    const application = await createApplication({ providers: [provideZonelessChangeDetection(), ...providers] });
    const store = application.injector.get(ExchangeDataStore);
    const stocks = new Map(
      symbolKeys.flatMap(key => {
        const pair = readSymbolKey(key);
        return pair ? [[pair[1], store.getOrAddStock(pair)] as const] : [];
      }),
    );
    prepare?.(application.injector);
    application.bootstrap(component, host.appendChild(document.createElement(tag)));
    subscribeQuotes(feedAddress, symbolKeys, quote => stocks.get(quote.symbolCode)?.setValues(quote));
  };
