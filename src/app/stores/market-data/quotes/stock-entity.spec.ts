import { Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { UserState } from '@auth/user-state';
import { PriceTicks } from './price-ticks';
import { StockEntity } from './stock-entity';

describe('StockEntity', () => {
  let stock: StockEntity;

  beforeEach(() => {
    stock = new StockEntity(TestBed.inject(Injector), { exchangeCode: 'NSDQ', symbolCode: 'ACME' });
  });

  it.each([
    { name: 'prices without known dates', values: { lowPrice: 10, low52: 10 }, alerts: { high52: false, low52: true } },
    { name: 'no price yet', values: { lowPrice: 0, low52: 10 }, alerts: { high52: false, low52: false } },
    {
      name: 'equal dates, whatever the prices',
      values: { marketDate: '20250604', high52Date: '20250604', highPrice: 1, high52: 9 },
      alerts: { high52: true, low52: false },
    },
    {
      name: 'prices when a date is "0"',
      values: { marketDate: '20250604', high52Date: '0', highPrice: 9, high52: 9 },
      alerts: { high52: true, low52: false },
    },
  ])('marks a 52-week high or low by $name', ({ values, alerts }) => {
    stock.setValues(values);
    expect(stock.alerts).toEqual(alerts);
  });

  it.each([
    [300, 100, '100%', '33.33333333333333%'],
    [0, 50, '0%', '100%'],
    [70, 70, '100%', '100%'],
  ])('compares a bid of %d with an ask of %d', (bestBidQty, bestAskQty, bid, ask) => {
    stock.setValues({ bestBidQty, bestAskQty });
    stock.setValues({ volume: 5 });
    expect([stock.bestBidPercentage, stock.bestAskPercentage]).toEqual([bid, ask]);
  });

  it('derives spread and ranges from partial updates, and never NaN', () => {
    stock.setValues({ lastTradePrice: 15 });
    expect([stock.spread, stock.range52Percentage, stock.dayRangePercentage]).toEqual([0, 0, 0]);
    stock.setValues({ low52: 10, high52: 20, lowPrice: 15, highPrice: 15, bestBidPrice: 14, bestAskPrice: 15.5 });
    expect([stock.spread, stock.range52Percentage, stock.dayRangePercentage]).toEqual([1.5, 50, 0]);
  });

  it('keeps the latest price of any session apart from the last price of the day', () => {
    stock.setValues({ lastTradePrice: 10 });
    expect(stock.updatedLastTradePrice).toBe(10);
    stock.setValues({ updatedLastTradePrice: 11 });
    expect([stock.lastTradedPrice, stock.updatedLastTradePrice]).toEqual([10, 11]);
  });

  describe('decimal places', () => {
    const bands = [
      { minPrice: 0, maxPrice: 1, decimalPlaces: 4 },
      { minPrice: 1, maxPrice: -1, decimalPlaces: 2 },
    ];

    function useBands(key: string): void {
      TestBed.inject(PriceTicks).map = new Map([[key, bands]]);
    }

    it.each([
      { key: 'NSDQ', marketID: '-' },
      { key: 'NSDQ', marketID: 'PM' },
      { key: 'NSDQ~PM', marketID: 'PM' },
    ])('follow the band of the last price (bands of $key, sub-market $marketID)', ({ key, marketID }) => {
      useBands(key);
      stock.setReferenceData({ marketID, decimalPlaces: 3 });
      expect(stock.decimalPlaces).toBe(3);
      stock.setValues({ lastTradePrice: 0.9 });
      expect(stock.decimalPlaces).toBe(4);
      stock.setValues({ lastTradePrice: 1 });
      expect(stock.decimalPlaces).toBe(2);
    });

    it('follow the price of an order until a quote has come', () => {
      useBands('NSDQ');
      stock.setReferenceData({ decimalPlaces: 2 });
      expect([0.57, 5].map(price => stock.decimalsFor(price))).toEqual([4, 2]);
      stock.setValues({ lastTradePrice: 1.2 });
      expect(stock.decimalsFor(0.57)).toBe(2);
    });

    it('are those of the reference data where the exchange has no bands', () => {
      useBands('GLF');
      stock.setReferenceData({ decimalPlaces: 3 });
      stock.setValues({ lastTradePrice: 5 });
      stock.setReferenceData({ decimalPlaces: 1 });
      stock.setValues({ lastTradePrice: 6 });
      expect(stock.decimalPlaces).toBe(1);
    });

    it('are two for the level of an index, whatever prices its exchange has', () => {
      useBands('NSDQ');
      stock.setReferenceData({ assetClass: AssetClassTypes.Index, decimalPlaces: 1 });
      stock.setValues({ lastTradePrice: 0.9 });
      expect(stock.decimalPlaces).toBe(2);
    });
  });

  it.each([
    { name: 'a contract for difference', record: { tcl1: 10 }, flags: { isCFD: true, isStoreSymbol: false } },
    { name: 'a fund', record: { tcl1: 5 }, flags: { isCFD: false, isStoreSymbol: true } },
    { name: 'an ETF', record: { tcl1: 8, tcl2: 51 }, flags: { isCFD: false, isStoreSymbol: true } },
    {
      name: 'a contract for difference without levels',
      record: { tcl1: 0, assetClass: AssetClassTypes.Cfd },
      flags: { isCFD: true, tcl1: 10 },
    },
    {
      name: 'a bond with an empty level',
      record: { tcl1: '', assetClass: AssetClassTypes.FixedIncome },
      flags: { isStoreSymbol: true, tcl1: 4 },
    },
    { name: 'what the record says', record: { tcl1: 3, isCFD: true }, flags: { isCFD: true } },
    { name: 'a strike', record: { strikePrice: 102.5 }, flags: { formattedStrikePrice: '102.5' } },
  ])('knows $name by its definition', ({ record, flags }) => {
    stock.setReferenceData(record);
    expect(stock).toMatchObject(flags);
  });

  it('names the group of an option by underlying and expiry', () => {
    expect(stock.optionSymbolGroupDescription).toBe('-');
    stock.setValues({ assetClass: AssetClassTypes.Options, optionDate: '20250620' });
    expect(stock.optionSymbolGroupDescription).toBe('-');
    stock.setValues({ underlingStock: 'ACME' });
    expect(stock.optionSymbolGroupDescription).toBe('ACME 20 Jun 2025');
  });

  describe('streams', () => {
    it('tell of reference data at once or when it arrives, and of updates from then on', () => {
      const heard: unknown[] = [];
      stock.metaDataLoadedObserver.subscribe(value => heard.push(value));
      stock.getUpdatedValues().subscribe(() => heard.push('update'));
      stock.setValues({ volume: 1 });
      stock.setReferenceData({ dispCode: 'ACME' });
      stock.metaDataLoadedObserver.subscribe(value => heard.push(value));
      expect(heard).toEqual([null, 'update', stock, stock]);
    });

    it.each(['before', 'after'])('end with the first full set of prices; who subscribes %s it', when => {
      const heard: string[] = [];
      const listen = () =>
        stock
          .getSnapshotFrameObserver()
          .subscribe({ next: () => heard.push('snapshot'), complete: () => heard.push('end') });
      if (when === 'before') listen();
      stock.setValues({ isSnapshotFrame: true });
      stock.setValues({ isSnapshotFrame: true });
      if (when === 'after') listen();
      expect(heard).toEqual(when === 'before' ? ['snapshot', 'end'] : ['end']);
    });

    it('tell of best prices on exchanges of the United States only', () => {
      const heard: boolean[] = [];
      stock.bidOfferUpdatedObserver$.subscribe(value => heard.push(value));
      stock.setValues({ bestBidPrice: 5 });
      UserState.getInstance().usExchanges = ['NSDQ'];
      stock.setValues({ bestBidPrice: 0, volume: 3 });
      stock.setValues({ bestAskPrice: 6 });
      UserState.getInstance().usExchanges = [];
      expect(heard).toEqual([true]);
    });
  });
});
