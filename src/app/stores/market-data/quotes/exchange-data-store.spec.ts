import { TestBed } from '@angular/core/testing';
import { ExchangeFeature, MarketStatus, PriceSubscriptionLevels } from '@protocol/codes/market-data';
import { CLOCK } from '@app/core/platform/browser';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from './exchange-data-store';
import { UNSET_TEXT } from './unset-values';

describe('ExchangeDataStore', () => {
  const clock = { now: () => Date.UTC(2025, 5, 4, 7, 30) };
  let store: ExchangeDataStore;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [{ provide: CLOCK, useValue: clock }] });
    store = TestBed.inject(ExchangeDataStore);
  });

  it('has one entity a symbol until it is cleared', () => {
    const stock = store.getOrAddStock(['GLF', '1010']);
    expect(store.getOrAddStock(['GLF', '1010'])).toBe(stock);
    expect(store.getOrAddExchange('GLF').getOrAddStock('1010')).toBe(stock);
    store.clearStore();
    expect(store.getExchange('GLF')).toBeUndefined();
    expect(store.getOrAddStock(['GLF', '1010'])).not.toBe(stock);
  });

  it('gives the exchange\'s "DEFAULT" symbol for none, and empty stocks that it doesn\'t keep', () => {
    const exchange = store.getOrAddExchange('GLF');
    expect(exchange.getOrAddStock()).toBe(store.getOrAddStock(['GLF', '']));
    expect(exchange.getOrAddStock().exgStock).toBe('GLF~DEFAULT');
    expect(store.getEmptyStock()).not.toBe(store.getEmptyStock());
    expect([...store.stocks()]).toHaveLength(1);
  });

  it('tells late readers of exchanges that their reference data is there', () => {
    const heard: boolean[] = [];
    store.notifyExchangeMetaUpdate();
    store.getExchangeMetaUpdateNotify().subscribe(value => heard.push(value));
    store.notifyExchangeMetaUpdate();
    expect(heard).toEqual([true, true]);
  });

  describe('states of the trading day', () => {
    const table = { 3: '0940', 1: '0530', 2: '0600', 5: '', 9: '0700' };
    const { PreOpen, Open, Close, OverNight } = MarketStatus;

    it.each([
      { exchange: 'GLF', states: [PreOpen, Open, Close] },
      { exchange: 'US', states: [Open, OverNight] },
    ])('are those of $exchange, in the order of the day', ({ exchange: code, states }) => {
      const exchange = store.getOrAddExchange(code);
      exchange.setAvailableMarketStates(table);
      expect([...exchange.availableMarketStatesMap.keys()]).toEqual(states);
    });

    it('say which one begins next, tomorrow after the last', () => {
      const exchange = store.getOrAddExchange('GLF');
      expect(exchange.nextMarketOpenTime).toBe('');
      exchange.setAvailableMarketStates(table);
      expect([exchange.nextMarketOpenTime, exchange.nextMarketStatusLanKey]).toEqual(['0940', 'MARKET_CLOSED']);
      exchange.setAvailableMarketStates({ 2: '0600' });
      expect([exchange.nextMarketOpenTime, exchange.nextMarketStatusColor]).toEqual(['0600', 'green-text']);
    });

    it('are published when they change', () => {
      const exchange = store.getOrAddExchange('GLF');
      const heard: MarketStatus[] = [];
      exchange.marketStatusObserver.subscribe(status => heard.push(status));
      exchange.setValues({ marketStatus: Open });
      exchange.setValues({ marketStatus: Open, volume: 5 });
      expect(heard).toEqual([MarketStatus.Default, Open]);
    });

    it('count as closed when only a newer back end knows them', () => {
      const exchange = store.getOrAddExchange('GLF');
      exchange.setValues({ marketStatus: Open });
      exchange.setValues({ marketStatus: 77 });
      expect([exchange.marketStatusLanKey, exchange.marketStatusColor]).toEqual(['MARKET_CLOSED', 'red-text']);
    });
  });

  it('repeats on its stocks what screens show of the exchange', () => {
    const stock = store.getOrAddStock(['GLF', '1010']);
    store.getOrAddExchange('GLF').setValues({ dispExgCode: 'GULF', delayTime: 15 });
    expect(stock).toMatchObject({ exchangeisplayCode: 'GULF', delayTime: 15 });
    store.getOrAddExchange('GLF').priceSubscriptionLevel = PriceSubscriptionLevels.LevelTwo;
    store.notifyExchangeMetaUpdate();
    expect(stock.priceSubscriptionLevel).toBe(PriceSubscriptionLevels.LevelTwo);
  });

  it('keeps no quote of a user who has left, but what the symbol is for everybody', async () => {
    const stock = store.getOrAddStock(['GLF', '1010']);
    const { bestBidPercentage, spread } = stock;
    stock.setReferenceData({ dispCode: 'ACME', lotSize: 10, isSuspended: true });
    const prices = { lastTradePrice: 12, high52: 20, low52: 10, bestBidPrice: 11, bestAskPrice: 13, bestBidQty: 5 };
    stock.setValues({ ...prices, isSnapshotFrame: true, isDelayed: true, lastTradedTime: '080000' });
    await TestBed.inject(SessionEndService).endSession();
    expect(stock).toMatchObject({ dispCode: 'ACME', lotSize: 10, isSuspended: true, isDelayed: false });
    expect(stock).toMatchObject({ lastTradePrice: 0, updatedLastTradePrice: 0, lastTradedTime: UNSET_TEXT });
    expect(stock).toMatchObject({ bestBidPercentage, spread, range52Percentage: 0 });

    let snapshots = 0;
    stock.getSnapshotFrameObserver().subscribe(() => (snapshots += 1));
    stock.setValues({ isSnapshotFrame: true });
    expect(snapshots).toBe(1);
  });

  it('tells features that an exchange offers from those that the user has', () => {
    const exchange = store.getOrAddExchange('NSDQ');
    exchange.setValues({ offered: '3,38', enabled: '3' });
    const { MarketDepthByPrice, OptionChain, TimeAndSales } = ExchangeFeature;
    const states = [MarketDepthByPrice, OptionChain, TimeAndSales].map(feature => [
      exchange.isWindowTypeEnabled(feature),
      exchange.isFeatureEnabled(feature),
    ]);
    expect(states).toEqual([
      [true, true],
      [true, false],
      [false, false],
    ]);
  });

  it('knows for which accounts parts of a share are traded', () => {
    const exchange = store.getOrAddExchange('NSDQ');
    const rule = (securityAccountNumber: string, enabled: unknown) => ({
      securityAccountNumber,
      enabled,
      message: 'M',
    });
    const isEnabled = (account: string) =>
      exchange.getFractionalTradeEnabledDataForPortfolio(account).isFractionalTradeEnabled;
    expect(isEnabled('S1')).toBe(false);
    exchange.setValues({ fractional: [rule('*', true), rule('S2', false)] });
    expect([isEnabled('S1'), isEnabled('S2')]).toEqual([true, false]);
    exchange.setValues({ fractional: [rule('*', 'N'), rule('S2', 'Y')] });
    expect([isEnabled('S1'), isEnabled('S2')]).toEqual([false, true]);
  });
});
