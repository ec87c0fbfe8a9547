import { ComponentFixture, TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { WidgetTypes } from '@app/config/views/widget-types';
import { PortfolioDecimalOption } from '@app/constants/portfolio';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { Preferences } from '@app/core/preferences/preferences';
import { readStructure } from '@app/core/preferences/stored-structures';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { PortfolioHoldingsGridComponent } from './portfolio-holdings-grid.component';
import { portfolioColumns } from './portfolio-columns';
import { KeptColumn, givingWay, chosenHoldingColumns } from './shown-columns';

const { Equity } = AssetClassTypes;

describe('PortfolioHoldingsGridComponent', () => {
  let surroundings: HoldingSurroundings;

  beforeEach(() => {
    surroundings = openPortfolioPage(undefined);
    const share = { assetClass: Equity, lotSize: 1, tclDescription: 'Shares' };
    surroundings.define('GLF', '1010', { ...share, currency: 'KWF', decimalPlaces: 1, lastTradePrice: 250.5 });
    surroundings.define('NSDQ', 'ACME', { ...share, currency: 'USD', decimalPlaces: 2, lastTradePrice: 8 });
    surroundings.holdAll(
      ['S1', 'F2'],
      holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', 'NSDQ~ACME', { qty: 10, avgCost: 5 }),
    );
  });

  async function show(outletId: string): Promise<ComponentFixture<PortfolioHoldingsGridComponent>> {
    const fixture = TestBed.createComponent(PortfolioHoldingsGridComponent);
    fixture.componentRef.setInput('widgetId', WidgetTypes.Portfolio);
    fixture.componentRef.setInput('outletId', outletId);
    await fixture.whenStable();
    return fixture;
  }

  function choose(outletId: string, selectedOptionItem: object): void {
    const change = { widgetId: WidgetTypes.Portfolio, outletId, selectedOptionItem };
    TestBed.inject(NotificationService).notify(NotificationTypes.onWidgetOptionChange, change);
  }

  const valuesIn = ({ componentInstance }: ComponentFixture<PortfolioHoldingsGridComponent>) =>
    componentInstance.portfolioObjectList().map(({ marketValue }) => marketValue);

  it('lets two areas show the same holdings in two currencies, while prices change', async () => {
    const [dinars, dollars] = [await show('widget1'), await show('widget2')];
    choose('widget1', { selectedCurrency: 'KWD' });
    choose('widget2', { selectedCurrency: 'USD' });
    expect([valuesIn(dinars), valuesIn(dollars)]).toEqual([
      [250.5, 24],
      [751.5, 80],
    ]);
    surroundings.define('NSDQ', 'ACME', { lastTradePrice: 9 });
    surroundings.holdNow(holdingRecord('S1', 'NSDQ~ACME', { qty: 10, avgCost: 5 }));
    expect([valuesIn(dinars), valuesIn(dollars)]).toEqual([
      [250.5, 27],
      [751.5, 90],
    ]);
  });

  it('keeps the currency that was chosen in the bar, but not that of a portfolio', async () => {
    await show('widget1');
    const kept = () => surroundings.preferences.values.get(Preferences.PortfolioDefaultCurrency);
    choose('widget1', { selectedPortfolio: 'ALL', selectedCurrency: 'USD' });
    expect(kept()).toBe('USD');
    choose('widget1', { selectedPortfolio: 'S1', selectedCurrency: 'KWD' });
    expect(kept()).toBe('USD');
  });

  it('shows on its page what was chosen there before, and in an area what its bar says', async () => {
    const page = await show('');
    page.componentInstance.onSelectedValueChange({ selectedPortfolio: 'F2' });
    page.destroy();
    expect(valuesIn(await show(''))).toEqual([]);
    expect(valuesIn(await show('widget1'))).toHaveLength(2);
  });

  it('writes prices as exactly as they are quoted, and amounts as the customer wants them', async () => {
    const fixture = await show('widget1');
    choose('widget1', { selectedCurrency: 'KWD', selectedDecimalPlaces: PortfolioDecimalOption.Currency });
    await fixture.whenStable();
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    expect(fixture.componentInstance.portfolioObjectList()[0]).toMatchObject({ mktPrice: 0.2505, decimalPlaces: 4 });
    // Two decimals of dinars would not give the value.
    expect(fixture.componentInstance.portfolioObjectList()[1]).toMatchObject({ decimalPlaces: 4 });
    expect(text()).toContain('274.500');
    choose('widget1', { selectedDecimalPlaces: PortfolioDecimalOption.One });
    await fixture.whenStable();
    expect(text()).toContain('274.5');
    expect(text()).not.toContain('274.50');
  });
});

describe('The columns of a portfolio', () => {
  const all = portfolioColumns(2).columnDefs;
  const row = { expireDate: undefined, totalCoveredCallHoldingQty: 0, isCoveredCallMaster: false };
  const idsOf = (stored: unknown, rows: readonly object[]) => {
    const kept = readStructure(Preferences.PortfolioSelectedWebColumns, stored) ?? [];
    return chosenHoldingColumns(all, kept as readonly KeptColumn[], rows as never).map(({ id }) => id);
  };

  it('are those that the customer has kept, as far as they say anything of what is held', () => {
    expect(idsOf(undefined, [{ ...row, dayMarginNotifyLevel: 0 }])).toEqual([1, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14]);
    expect(idsOf([{ id: 9, width: 80 }, { id: '16' }, { id: 4 }, null, { id: 99 }, 'x'], [row])).toEqual([9, 4]);
    expect(idsOf([{ id: 9 }, { id: 16 }], [{ ...row, expireDate: '2027-02-19' }])).toEqual([9, 16]);
  });

  it('leave worth and gain in a narrow list, whatever else has to go', () => {
    const inWidth = (width: number) => {
      const columns = givingWay(all.slice(1, 9), 170);
      return columns.filter(({ fitsFrom = 0 }) => fitsFrom <= width).map(({ lanKey }) => lanKey);
    };
    expect(inWidth(700)).toEqual(['QUANTITY', 'MARKET_PRICE', 'MARKET_VALUE', 'GAIN_LOSS', 'GAIN_LOSS_PER']);
    expect(inWidth(960)).toHaveLength(8);
  });
});
