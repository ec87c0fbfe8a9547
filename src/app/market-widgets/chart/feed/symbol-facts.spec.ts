/*
 * Checks the trading hours and the currency that are derived from a stock, one row for each case.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { UNSET_TEXT } from '@app/stores/market-data/quotes/unset-values';
import { genarateTradeSession, setCurrencyCode } from './symbol-facts';

describe('genarateTradeSession', () => {
  const hours = { openTime: '0600', closeTime: '0930', postMarketOpenTime: UNSET_TEXT, weekStart: '1' };

  // The offset is in minutes: 0600 and 180 make 0900, and 2200 runs past midnight to 0100. Unknown
  // hours become the whole day and are not moved. The late close at 2100 counts only for a US
  // stock, where -300 makes it 1600.
  it.each([
    [hours, false, 180, '0900-1230:23456'],
    [{ ...hours, weekStart: '7' }, false, 0, '0600-0930:12345'],
    [{ ...hours, openTime: UNSET_TEXT, closeTime: UNSET_TEXT }, false, 180, '0000-2359:23456'],
    [{ ...hours, openTime: '1430', postMarketOpenTime: '2100' }, true, -300, '0930-1600:23456'],
    [{ ...hours, openTime: '2200' }, false, 180, '0100-1230:23456'],
  ])('writes %j', (stock, isUSStock, offsetMin, expected) => {
    expect(genarateTradeSession(stock, isUSStock, offsetMin)).toBe(expected);
  });
});

describe('setCurrencyCode', () => {
  const { Equity, Forex, TradermadeCrypto } = AssetClassTypes;

  // EURUSD has six letters, the last three being the currency; with a slash it has seven and gives
  // none. Of a crypto pair the part after the last slash counts.
  it.each([
    [{ assetClass: Forex, gmsDisplayCode: 'EURUSD' }, 'USD'],
    [{ assetClass: Forex, gmsDisplayCode: 'EUR/USD' }, undefined],
    [{ assetClass: TradermadeCrypto, symbolCode: 'A/BTC/USD' }, 'USD'],
    [{ assetClass: TradermadeCrypto, symbolCode: 'BTC' }, undefined],
    [{ assetClass: Equity }, 'KWF'],
  ])('knows the currency of %j', (stock, expected) => {
    // The row is spread last, so its fields replace the empty codes and the KWF given to every
    // stock.
    expect(setCurrencyCode({ gmsDisplayCode: '', symbolCode: '', displayCurrency: 'KWF', ...stock })).toBe(expected);
  });
});
