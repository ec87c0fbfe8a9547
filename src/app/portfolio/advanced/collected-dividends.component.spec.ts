/*
 * Feeds one dividend in USD to the store, opens the component with KWD as the currency and clicks
 * its Excel button. The row handed to the export must hold converted amounts with all their
 * digits, beside the currency they are converted to.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { AdvPortfolioCollectedDividendsComponent } from './collected-dividends.component';

describe('AdvPortfolioCollectedDividendsComponent', () => {
  it('writes the whole amounts into the file, with the currency that they are in', async () => {
    const exportExcel = vi.fn();
    // Stands in for the reports with the state 'there', without which the component shows no rows
    // and its button stays disabled.
    const reports = { load: () => undefined, stateOf: () => 'there', isOutdated: () => false };
    const surroundings = openPortfolioPage('KWD', [
      { provide: ExcelExportService, useValue: { exportExcel } },
      { provide: PortfolioReports, useValue: reports },
    ]);
    const store = TestBed.inject(PortfolioDataStore);
    const { Equity: assetClass } = AssetClassTypes;
    surroundings.define('NSDQ', 'ACME', {
      assetClass,
      currency: 'USD',
      decimalPlaces: 2,
      longDesc: 'Acme Corporation',
    });
    const dates = { exDividendDate: '2026-11-20', paymentDate: '2026-12-01' };
    const name = 'Interim dividend';
    // Here 0.25 times 245 is 61.25, not 61.4345, so the test can tell which figure the exported
    // dividend per share is derived from.
    const amounts = { dividendValue: 0.25, shares: 245, grossValue: 61.4345, receivedValue: 61.4345, currency: 'USD' };
    store.updateDividendsDataFromResponse({
      dividendDetails: [{ stockName: 'ACME.NSDQ', name, ...dates, ...amounts }],
    });

    const fixture = TestBed.createComponent(AdvPortfolioCollectedDividendsComponent);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Excel'))?.click();
    // 61.4345 USD become 18.43035 KWD, a rate of 0.3. The dividend per share is 18.43035 / 245 =
    // 0.0752259…, not 0.25 × 0.3 = 0.075.
    const row = {
      'Payment date': '2026-12-01',
      Security: 'Acme Corporation',
      Name: name,
      Quantity: 245,
      'Dividend per share': 0.075225918367347,
      Gross: 18.43035,
      Received: 18.43035,
      Currency: 'KWD',
    };
    expect(exportExcel).toHaveBeenCalledWith([row], 'dividends');
  });
});
