/*
 * Checks that a strategy key gives one row made of two contracts, and that a flushed frame renews
 * its price.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { FrameBatch } from '@app/core/live/frame-batch';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StrategyRows } from './strategy-rows';

const KEY = 'OPRA|ACME\\27N19\\95~OPRA|ACME\\27B19\\105~4';

describe('StrategyRows', () => {
  // The put has an ask of 1.1 from the start; the row stays at 0 until the call has one too. The
  // final toBe(3.3) is exact, while plain addition of 1.1 and 2.2 gives 3.3000000000000003, so
  // strategyPrice() must round.
  it('shows two contracts as one row, which costs something once both have a price', () => {
    const store = TestBed.inject(ExchangeDataStore);
    const [put, call] = ['ACME\\27N19\\95', 'ACME\\27B19\\105'].map(code => store.getOrAddStock(['OPRA', code]));
    const option = { assetClass: AssetClassTypes.Options, underlingStock: 'ACME', optionDate: '20270219' };
    put?.setReferenceData({ ...option, formattedStrikePrice: '95', bestAskPrice: 1.1 });
    call?.setReferenceData({ ...option, formattedStrikePrice: '105' });
    const row = TestBed.runInInjectionContext(() => new StrategyRows()).find(KEY);
    expect(row).toMatchObject({ exgStock: KEY, dispCode: 'ACME 19 Feb 2027 Strangle 95/105', bestAskPrice: 0 });

    call?.setValues({ bestAskPrice: 2.2 });
    // The frame is flushed by hand, as the row is renewed on a flush and not by setValues() on a
    // leg.
    if (call) TestBed.inject(FrameBatch).flushed.next(new Set([call]));
    expect(row?.bestAskPrice).toBe(3.3);
  });
});
