/*
 * Renders the quote of a symbol on a WidgetStage, feeds it data and checks the text that appears.
 * Data come either through stock entities made by the stage or as raw messages given to
 * `stage.price`. What follows from late data is awaited with vi.waitFor, as the view is updated
 * some time after the signals change.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { SymbolPair } from '@protocol/price/symbol-key';
import { UserState } from '@auth/user-state';
import { WidgetStage } from '../../../testing/widget-stage';
import { DetailQuoteComponent } from './detail-quote.component';

/**
 * Each pair is the exchange code followed by the symbol code.
 */
const BANK: SymbolPair = ['GLF', '1010'];
const GOLD: SymbolPair = ['STCFD', 'XAU'];
const EURO: SymbolPair = ['STFX', 'EURUSD'];

describe('DetailQuoteComponent', () => {
  let stage: WidgetStage<DetailQuoteComponent>;

  beforeEach(() => {
    stage = new WidgetStage(DetailQuoteComponent);
  });

  it('shows the figures of a symbol once it is known what kind it is, and follows them', async () => {
    await stage.show(BANK);
    // Nothing has told yet what kind of symbol this is, so `details` is still undefined and no
    // figure is listed.
    expect(stage.text).not.toContain('OPEN');
    // With one decimal place 249 has to read 249.0, which shows that the format comes from the
    // symbol.
    const bank = stage.stock(BANK, { decimalPlaces: 1, assetClass: AssetClassTypes.Equity });
    bank.setValues({ openPrice: 249, low52: 230.5, high52: 333.5, dividendYield: '2.00' });
    await vi.waitFor(() => expect(stage.text).toContain('OPEN 249.0'));
    expect(stage.text).toContain('DIV_YIELD 2.00%');
    expect(stage.text).toContain('FIFTY_TWO_WK_RANGE');
    // No weekly high was given, so that range must be missing and not appear with zeros.
    expect(stage.text).not.toContain('WEEK_RANGE 0');
    bank.setValues({ openPrice: 250.5 });
    await vi.waitFor(() => expect(stage.text).toContain('OPEN 250.5'));
  });

  it('holds the feed of the symbol that it shows, and none in the end', async () => {
    await stage.show(BANK);
    // After ten changes in a row only the last symbol may still have a feed; one left over here
    // would be a subscription that nobody ends.
    for (let number = 1; number <= 10; number++) await stage.choose(['GLF', String(number)]);
    expect(stage.held()).toEqual(['SnapshotSymbol GLF~10']);
    stage.fixture.destroy();
    expect(stage.held()).toEqual([]);
  });

  it('leaves out the data of a symbol that is shown no more', async () => {
    await stage.show(GOLD);
    await stage.choose(BANK);
    // The data of the former symbol arrive after the change. If they were still followed, the
    // terms of a contract would appear.
    stage.stock(GOLD, { tcl1: 10, assetClass: AssetClassTypes.Cfd });
    stage.stock(BANK, { assetClass: AssetClassTypes.Index });
    await vi.waitFor(() => expect(stage.text).toContain('PREV_CLOSE'));
    expect(stage.text).not.toContain('TRADING_HOURS');
    // The columns of an index have no VWAP while the default ones for shares do, so this proves
    // that the asset class was used.
    expect(stage.text).not.toContain('VWAP');
  });

  it('shows the terms of currencies and of contracts for difference in place of a quote', async () => {
    stage.stock(EURO, { tcl1: 2, assetClass: AssetClassTypes.Forex });
    stage.stock(GOLD, { tcl1: 10, assetClass: AssetClassTypes.Cfd });
    // An icon stands in a `dt` only where its column has a hint, and only currencies get one for
    // the financing type.
    const hint = () => (stage.fixture.nativeElement as HTMLElement).querySelector('dt app-icon');
    await stage.show(EURO);
    expect(stage.text).toContain('FINANCING_TYPE IN_POINTS');
    expect(stage.text).not.toContain('DAY_RANGE');
    expect(hint()).not.toBeNull();
    await stage.choose(GOLD);
    expect(stage.text).toContain('FINANCING_TYPE IN_PERCENTAGE_TERMS');
    expect(hint()).toBeNull();
    const CONTRACT_SPEC = [{ exchangeCode: 'STCFD', symbolCode: 'XAU', tradingHours: '0000-2400', marginRate: 10 }];
    stage.price.receive({ MT: 99, TYP: 11, TKN: 'cfd_contract_specification', STC: 200, CONTRACT_SPEC });
    await vi.waitFor(() => expect(stage.text).toContain('INITIAL_MARGIN_PERCENT 10.00%'));
  });

  it('waits for the profile of a bond', async () => {
    // Set before the symbol is shown, because membership in this list sends the component to the
    // bond profile instead of the quote.
    UserState.getInstance().fixedIncomeExchangeList = ['BOND'];
    await stage.show(['BOND', 'B1']);
    expect(stage.text).not.toContain('YTM');
    const PROFILE = { exchangeCode: 'BOND', symbolCode: 'B1', tcl1: 4, lastPercentage: 98.6, ytm: 4.8 };
    stage.price.receive({ MT: 99, TYP: 13, TKN: 'BOND~B1', STC: 200, PROFILE });
    await vi.waitFor(() => expect(stage.text).toContain('LAST 98.60% YTM 4.80%'));
  });
});
