import { provideHttpClient } from '@angular/common/http';
import { Injector, Type, provideZonelessChangeDetection } from '@angular/core';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { Channels, Protocols } from '@protocol/codes/connections';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { DataService } from '@app/core/connections/data.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { ExchangeStoreAccess } from '@app/core/price/login/exchange-store-access';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PriceStreamingResponseHandler } from '@app/stores/market-data/response-handler/price-streaming-response-handler';
import english from '../../src/assets/localization/en.json';
import { StartPage } from './page';

/** Shows a component with the whole way of the application under it, from the socket over the stores to the screen. */
export const applicationPage =
  (component: Type<unknown>, tag: string, prepare?: (injector: Injector) => void): StartPage =>
  async (host, feedAddress, symbolKeys) => {
    const application = await createApplication({
      providers: [
        provideZonelessChangeDetection(),
        provideHttpClient(),
        provideRouter([]),
        { provide: ExchangeStoreAccess, useExisting: ExchangeDataStore },
      ],
    });
    const { injector } = application;
    Object.assign(injector.get(LocalizationService).language, english.TRANSLATIONS.EN);
    const store = injector.get(ExchangeDataStore);
    for (const key of symbolKeys) {
      const pair = readSymbolKey(key);
      if (pair) store.getOrAddStock(pair);
    }
    prepare?.(injector);
    await logIn(injector, feedAddress);
    application.bootstrap(component, host.appendChild(document.createElement(tag)));
  };

/** For components that are as high as what they stand in, as in the frame of the application. */
export function fillWindow(host: HTMLElement): void {
  host.style.cssText = 'display: flex; flex-direction: column; height: 100vh; margin: 0';
}

async function logIn(injector: Injector, address: string): Promise<void> {
  injector.get(PriceStreamingResponseHandler);
  const line = { channel: Channels.Price, urls: [address], isSecure: true, protocol: Protocols.Websoket };
  injector.get(DataService).initConnection(line);
  await firstValueFrom(injector.get(PriceAuthHandlerService).authenticateConnection());
}
