/*
 * Starts the application's holdings grid with one position in each symbol that is asked for. The
 * window is made ready first, then a setup callback fills the stores through the injector:
 * reference data for the stocks, the default currency, the customer and at last the portfolio. The
 * same account and currency constants run through these records, so that customer, answer and
 * positions name one account.
 */
import { AccountCategory, HoldingType } from '@protocol/codes/accounts';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { readSymbolKeys } from '@protocol/price/symbol-key';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { PortfolioHoldingsGridComponent } from '@app/portfolio/holdings/portfolio-holdings-grid.component';
import { PreferenceService } from '@app/core/preferences/preference.service';
import { Preferences } from '@app/core/preferences/preferences';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { TradeUserDataStore } from '@app/stores/trading/user/trade-user-data-store';
import { applicationPage, fillWindow } from './application-page';
import { StartPage } from './page';

const ACCOUNT = { securityAccountNumber: 'S1', accountCategory: AccountCategory.EQUITY };
const CURRENCY = 'USD';

/** The application's list of holdings, with a position in every symbol. */
export const startHoldings: StartPage = (host, feedAddress, symbolKeys) => {
  fillWindow(host);
  // Parsed once and used twice, so that each holding refers to a stock that also has reference
  // data.
  const pairs = readSymbolKeys(symbolKeys);
  const start = applicationPage(PortfolioHoldingsGridComponent, 'app-portfolio-holdings-grid', injector => {
    const stocks = injector.get(ExchangeDataStore);
    const share = { assetClass: AssetClassTypes.Equity, currency: CURRENCY, decimalPlaces: 2, lotSize: 1 };
    for (const pair of pairs) {
      // All stocks share one description; only the display code differs, and it is the symbol of
      // the pair.
      stocks.getOrAddStock(pair).setReferenceData({ ...share, tclDescription: 'Shares', dispCode: pair[1] });
    }
    injector.get(PreferenceService).setStringPref(Preferences.PortfolioDefaultCurrency, CURRENCY);
    const portfolioList = [{ ...ACCOUNT, cashAccountNumber: 'C1', cashAccountCurrency: CURRENCY }];
    injector.get(TradeUserDataStore).updateCustomer({ data: { userId: '1', portfolioList } });
    const position = { ...ACCOUNT, holdingType: HoldingType.Long, qty: 10, avgCost: 100, currency: CURRENCY };
    // The pair ['NSDQ', 'S001'] becomes a long position of 10 shares at an average cost of 100,
    // which makes 1000 USD.
    const holdingList = pairs.map(([exchange, symbol]) => ({ ...position, exchange, symbol }));
    // The account number has to match the one in the customer's portfolio list above; both come
    // from ACCOUNT.
    const answer = { isFullList: 1, securityAccountList: [ACCOUNT.securityAccountNumber], holdingList };
    injector.get(PortfolioDataStore).updatePortfolio(answer, InquiryResponseTypes.Portfolio);
  });
  return start(host, feedAddress, symbolKeys);
};
