/*
 * Checks which symbol the large chart settles on once the class of the chosen one is known. The
 * stage plays the widget's surroundings: a test stocks reference data, shows or chooses a symbol,
 * then reads the label of the drawing area through `charted`.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { PRICE_CHART_LIBRARY } from './frame/price-chart.component';
import { TradeingViewAdvanceChart } from './tradeing-view-advance-chart.component';
import { TestBed } from '@angular/core/testing';

const SHARE: SymbolPair = ['GLF', '1010'];
const BOND: SymbolPair = ['BOND', 'B1'];

describe('TradeingViewAdvanceChart', () => {
  let stage: WidgetStage<TradeingViewAdvanceChart>;

  beforeEach(() => {
    stage = new WidgetStage(TradeingViewAdvanceChart);
    TestBed.overrideProvider(PRICE_CHART_LIBRARY, {
      useValue: () => Promise.reject(new Error('Nothing is drawn here')),
    });
  });

  // The second word of the label, split at blanks and commas; undefined while no drawing area is
  // on the page.
  const charted = () => {
    const place = (stage.fixture.nativeElement as HTMLElement).querySelector('[role=application]');
    return place?.getAttribute('aria-label')?.split(/[ ,]+/)[1];
  };

  it('waits for the reference data of a share before it says whether there is a chart', async () => {
    // Another symbol than the share, so a replacement made too early would show up as BEST instead
    // of undefined.
    UserState.getInstance().preferredSymbol = { exchangeCode: 'GLF', symbolCode: 'BEST' };
    await stage.show(SHARE);
    expect(charted()).toBeUndefined();
    expect(stage.price.requests.map(({ type }) => type)).toContain(PriceMessageTypes.SymbolMeta);
    stage.stock(SHARE, { dispCode: '1010', assetClass: AssetClassTypes.Equity });
    await stage.fixture.whenStable();
    expect(charted()).toBe('1010');
  });

  it('shows the preferred symbol in place of a bond, or says that there is no chart', async () => {
    stage.stock(BOND, { dispCode: 'B1', assetClass: AssetClassTypes.FixedIncome });
    stage.stock(SHARE, { dispCode: '1010', assetClass: AssetClassTypes.Equity });
    UserState.getInstance().preferredSymbol = null;
    await stage.show(BOND);
    expect(stage.text).toContain('FEATURE_NOT_SUPPORTED');
    UserState.getInstance().preferredSymbol = { exchangeCode: 'GLF', symbolCode: '1010' };
    // The bond is already the widget's symbol. Only a change away and back makes the chart look
    // for a replacement again.
    await stage.choose(SHARE);
    await stage.choose(BOND);
    expect(charted()).toBe('1010');
  });
});
