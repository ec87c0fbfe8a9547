/*
 * Starts the application's list of trades for the whole market. The setup callback works from the
 * stocks that the store already holds: it gives them two decimals, gathers their exchanges,
 * switches time and sales on for each and enters the exchanges in the user's state.
 */
import { ExchangeFeature } from '@protocol/codes/market-data';
import { FullMarketTimeAndSalesComponent } from '@app/market-widgets/trades/full-market-time-and-sales.component';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { UserState } from '@auth/user-state';
import { applicationPage, fillWindow } from './application-page';
import { StartPage } from './page';

/** The application's list of everything that an exchange trades. */
export const startMarketTrades: StartPage = (host, feedAddress, symbolKeys) => {
  fillWindow(host);
  const start = applicationPage(FullMarketTimeAndSalesComponent, 'app-full-market-time-and-sales', injector => {
    const store = injector.get(ExchangeDataStore);
    const stocks = [...store.stocks()];
    for (const stock of stocks) stock.setReferenceData({ decimalPlaces: 2 });
    // The set drops repeats: forty stocks of one exchange leave one code.
    const exchanges = [...new Set(stocks.map(({ exchangeCode }) => exchangeCode))];
    const feature = String(ExchangeFeature.TimeAndSales);
    // The feature is given as text, and as both offered and enabled.
    for (const code of exchanges) store.getOrAddExchange(code).setValues({ offered: feature, enabled: feature });
    Object.assign(UserState.getInstance(), { defaultExchangeList: exchanges, enableFaceLift: true });
  });
  return start(host, feedAddress, symbolKeys);
};
