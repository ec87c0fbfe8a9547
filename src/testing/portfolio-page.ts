import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { DataService } from '@app/core/connections/data.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { HoldingSurroundings } from '@app/stores/trading/portfolio/testing';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { speakEnglish } from './speak-english';

/** What stands around a screen about holdings, once its customer has logged in. He may have chosen a currency before. */
export function openPortfolioPage(
  currency: string | undefined,
  providers: readonly Provider[] = [],
): HoldingSurroundings {
  const surroundings = new HoldingSurroundings();
  TestBed.configureTestingModule({
    providers: [
      ...surroundings.allProviders,
      provideRouter([]),
      { provide: DataService, useValue: { connection: () => undefined } },
      { provide: CHART_LIBRARY, useValue: () => Promise.reject(new Error('No canvas')) },
      { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ...providers,
    ],
  });
  speakEnglish();
  TestBed.inject(PortfolioDataStore); // with the account summary
  surroundings.logIn();
  if (currency) surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, currency);
  return surroundings;
}
