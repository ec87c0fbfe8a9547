import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { WidgetStage } from '../../../testing/widget-stage';
import { TradingMatrixComponent } from './trading-matrix.component';

const ACME: SymbolPair = ['NSDQ', 'ACME'];

describe('TradingMatrixComponent', () => {
  let stage: WidgetStage<TradingMatrixComponent>;

  beforeEach(() => {
    stage = new WidgetStage(TradingMatrixComponent);
    stage.stock(ACME, { assetClass: AssetClassTypes.Equity, decimalPlaces: 2 });
  });

  const offer = (code: string) => {
    TestBed.inject(ExchangeDataStore).getOrAddExchange(code).setValues({ offered: '51', enabled: '51' });
  };
  const rows = () =>
    [...(stage.fixture.nativeElement as HTMLElement).querySelectorAll('[role=row]:not(.head)')].map(row => {
      const cells = [...row.children].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
      return cells.join('|') + (row.classList.contains('is-last') ? ' last' : '');
    });

  it('shows at each price what waits and what was traded, and marks the last and the average price', async () => {
    offer('NSDQ');
    await stage.show(ACME);
    stage.stock(ACME).setValues({ lastTradePrice: 10.5, vwap: 10.5 });
    const trade = { exchangeCode: 'NSDQ', symbolCode: 'ACME', tradeSequence: 1, lastTradePrice: 10.5, lastQty: 1200 };
    stage.price.receive({ MT: 30, TNS: [trade] });
    const book = [
      { depthType: 0, depthID: 0, depthValueRaw: 10.4, depthQtyRaw: 300 },
      { depthType: 1, depthID: 0, depthValueRaw: 10.6, depthQtyRaw: 200 },
    ];
    stage.price.receive(writeDepthFrame(PriceMessageTypes.DepthByPriceAllRecords, ...ACME, book));
    await vi.waitFor(() => {
      expect(rows()).toEqual(['|10.60|200|', '|V 10.50||1,200 last', '300|10.40||']);
    });
    expect(stage.text).toContain('SUBSCRIBE_TO_DEPTH');
    TestBed.inject(ExchangeDataStore).getOrAddExchange('NSDQ').setValues({ priceSubscriptionLevel: 2 });
    await vi.waitFor(() => {
      expect(stage.text).not.toContain('SUBSCRIBE_TO_DEPTH');
    });
  });

  it('takes no feeds of a market that has no matrix', async () => {
    await stage.show(ACME);
    expect(stage.text).toContain('TRADING_MATRIX: FEATURE_NOT_SUPPORTED');
    expect(stage.held()).toEqual(['SnapshotSymbol NSDQ~ACME']);
  });
});
