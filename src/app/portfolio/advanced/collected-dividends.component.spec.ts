import { readFileSync } from 'node:fs';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DataService } from '@app/core/connections/data.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations, readTranslations } from '@app/core/localization/translations';
import { Preferences } from '@app/core/preferences/preferences';
import { ExcelExportService } from '@app/core/spreadsheets/excel-export.service';
import { PortfolioReports } from '@app/stores/trading/advanced-portfolio/portfolio-reports.service';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { HoldingSurroundings } from '@app/stores/trading/portfolio/testing';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { AdvPortfolioCollectedDividendsComponent } from './collected-dividends.component';

const english = readTranslations(JSON.parse(readFileSync('src/assets/localization/en.json', 'utf8')))['EN'];

describe('AdvPortfolioCollectedDividendsComponent', () => {
  it('writes the amounts of the list into the file, with the currency that they are in', async () => {
    const surroundings = new HoldingSurroundings();
    const exportExcel = vi.fn();
    const reports = { load: () => undefined, stateOf: () => 'there', isOutdated: () => false };
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.allProviders,
        provideRouter([]),
        { provide: CHART_LIBRARY, useValue: () => Promise.reject(new Error('No canvas')) },
        { provide: DataService, useValue: { connection: () => undefined } },
        { provide: ExcelExportService, useValue: { exportExcel } },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: PortfolioReports, useValue: reports },
      ],
    });
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(english as Translations);
    const store = TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'KWD');
    const { Equity: assetClass } = AssetClassTypes;
    surroundings.define('NSDQ', 'ACME', {
      assetClass,
      currency: 'USD',
      decimalPlaces: 2,
      longDesc: 'Acme Corporation',
    });
    const dates = { exDividendDate: '2026-11-20', paymentDate: '2026-12-01' };
    const amounts = { dividendValue: 0.25, shares: 245, grossValue: 61.4345, receivedValue: 61.4345, currency: 'USD' };
    store.updateDividendsDataFromResponse({ dividendDetails: [{ stockName: 'ACME.NSDQ', ...dates, ...amounts }] });

    const fixture = TestBed.createComponent(AdvPortfolioCollectedDividendsComponent);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Excel'))?.click();
    const row = {
      ...{ 'Payment date': '2026-12-01', Security: 'Acme Corporation', Quantity: 245, 'Dividend per share': 0.075 },
      ...{ Gross: 18.43, Received: 18.43, Currency: 'KWD' },
    };
    expect(exportExcel).toHaveBeenCalledWith([row], 'dividends');
  });
});
