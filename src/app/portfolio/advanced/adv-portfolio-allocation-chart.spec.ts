import { readFileSync } from 'node:fs';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { DataService } from '@app/core/connections/data.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations, readTranslations } from '@app/core/localization/translations';
import { Preferences } from '@app/core/preferences/preferences';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { DisplayMode } from '../shares/display-mode';
import { AdvPortfolioAllocationChartComponent } from './adv-portfolio-allocation-chart.component';

const english = readTranslations(JSON.parse(readFileSync('src/assets/localization/en.json', 'utf8')))['EN'];

describe('AdvPortfolioAllocationChartComponent', () => {
  it('shows how an account is spread, in per cent or in the chosen currency', async () => {
    const surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.allProviders,
        provideRouter([]),
        { provide: DataService, useValue: { connection: () => undefined } },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
        { provide: CHART_LIBRARY, useValue: () => Promise.reject(new Error('No canvas')) },
      ],
    });
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(english as Translations);
    TestBed.inject(PortfolioDataStore);
    surroundings.logIn();
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'USD');
    const share = { assetClass: AssetClassTypes.Equity, lotSize: 1 };
    surroundings.define('GLF', '1010', { ...share, currency: 'KWF', lastTradePrice: 300 });
    surroundings.define('NSDQ', 'ACME', { ...share, currency: 'USD', lastTradePrice: 10 });
    surroundings.holdNow(
      holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }),
      holdingRecord('S1', 'NSDQ~ACME', { qty: 10, avgCost: 5 }),
    );
    const fixture = TestBed.createComponent(AdvPortfolioAllocationChartComponent);
    const figures = async () => {
      await fixture.whenStable();
      return [...(fixture.nativeElement as HTMLElement).querySelectorAll('dd')].map(({ textContent }) => textContent);
    };
    expect(await figures()).toEqual(['90.00%', '10.00%']);
    fixture.componentInstance.onChangeValueShowType(DisplayMode.ByValue);
    expect(await figures()).toEqual(['900.00', '100.00']);
  });
});
