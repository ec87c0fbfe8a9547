/*
 * Renders the allocation chart over two holdings in different currencies and reads its labels,
 * first as percentages, then as amounts in USD.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { DisplayMode } from '../shares/display-mode';
import { AdvPortfolioAllocationChartComponent } from './adv-portfolio-allocation-chart.component';

describe('AdvPortfolioAllocationChartComponent', () => {
  it('shows how an account is spread, in per cent or in the chosen currency', async () => {
    const surroundings = openPortfolioPage('USD');
    const share = { assetClass: AssetClassTypes.Equity, lotSize: 1 };
    surroundings.define('GLF', '1010', { ...share, currency: 'KWF', lastTradePrice: 300 });
    surroundings.define('NSDQ', 'ACME', { ...share, currency: 'USD', lastTradePrice: 10 });
    // The first holding is 1000 × 300 KWF = 300 KWD, which the rates of the test page turn into
    // 900 USD. The second is 10 × 10 = 100 USD. Of 1000 in total that makes 90 and 10 per cent.
    surroundings.holdNow(
      holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', 'NSDQ~ACME', { qty: 10, avgCost: 5 }),
    );
    const fixture = TestBed.createComponent(AdvPortfolioAllocationChartComponent);
    const figures = async () => {
      // Waits on each call, so the labels are read after the change of mode has been rendered.
      await fixture.whenStable();
      return [...(fixture.nativeElement as HTMLElement).querySelectorAll('dd')].map(({ textContent }) => textContent);
    };
    expect(await figures()).toEqual(['90.00%', '10.00%']);
    fixture.componentInstance.onChangeValueShowType(DisplayMode.ByValue);
    expect(await figures()).toEqual(['900.00', '100.00']);
  });
});
