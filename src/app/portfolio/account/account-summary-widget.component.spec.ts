import { readFileSync } from 'node:fs';
import { TestBed } from '@angular/core/testing';
import { MATERIAL_ANIMATIONS } from '@angular/material/core';
import { provideRouter } from '@angular/router';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { DataService } from '@app/core/connections/data.service';
import { LocalizationService } from '@app/core/localization/localization.service';
import { Translations, readTranslations } from '@app/core/localization/translations';
import { Preferences } from '@app/core/preferences/preferences';
import { Valuation } from '@app/stores/trading/accounts/valuation';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { CHART_LIBRARY } from '@app/widget-framework/charts/chart.component';
import { wealthParts } from './account-figures';
import { AccountRows } from './account-rows.service';
import { AccountSummaryWidgetComponent } from './account-summary-widget.component';

const english = readTranslations(JSON.parse(readFileSync('src/assets/localization/en.json', 'utf8')))['EN'];

describe('The parts of what is owned', () => {
  const nothing: Valuation = { cash: 0, holdings: 0, wealth: 0, savings: 0, block: 0 };
  const partsOf = (valuation: Partial<Valuation>, isManaged = false) =>
    wealthParts({ ...nothing, ...valuation }, isManaged).map(({ label, value, share }) => [label, value, share]);

  it('count blocked margin once, which is part of the cash', () => {
    const parts = [
      ['CASH_NOT_BLOCKED', 60, 60],
      ['HOLDINGS', 30, 30],
      ['MAR_BLK', 10, 10],
    ];
    expect(partsOf({ cash: 70, holdings: 30, block: 10 })).toEqual(parts);
  });

  it('tell a debt, which is no part of the whole', () => {
    expect(partsOf({ cash: -50, holdings: 200 }, true)).toEqual([
      ['CASH', -50, -25],
      ['HOLDINGS', 200, 100],
      ['WEALTH', 0, 0],
    ]);
  });
});

describe('AccountSummaryWidgetComponent', () => {
  let surroundings: HoldingSurroundings;

  beforeEach(() => {
    surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({
      providers: [
        ...surroundings.allProviders,
        provideRouter([]),
        { provide: DataService, useValue: { connection: () => undefined } },
        { provide: CHART_LIBRARY, useValue: () => Promise.reject(new Error('No canvas')) },
        { provide: MATERIAL_ANIMATIONS, useValue: { animationsDisabled: true } },
      ],
    });
    vi.spyOn(TestBed.inject(LocalizationService), 'language', 'get').mockReturnValue(english as Translations);
    TestBed.inject(PortfolioDataStore); // with the account summary
    surroundings.logIn();
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'KWD');
    surroundings.define('GLF', '1010', { currency: 'KWF', assetClass: AssetClassTypes.Equity, lastTradePrice: 250 });
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }));
    const account = { cashAccountNumber: 'C1', currency: 'KWD', balance: 100, buyingPower: 90 };
    const summaries = ['S1', 'S2'].map(securityAccountNumber => ({ ...account, securityAccountNumber }));
    surroundings.report(InquiryResponseTypes.BuyingPower, { buyingPowerList: summaries });
  });

  it('adds up cash that portfolios share only once, and says with whom one of them shares it', () => {
    const rows = (portfolio: string) => {
      const [cash] = TestBed.inject(AccountRows).tablesOf(portfolio, 'KWD');
      return Object.fromEntries((cash?.rows ?? []).map(({ property, value }) => [property, value]));
    };
    expect(rows('ALL')).toMatchObject({ Balance: 100, Holdings: 250, 'Account net worth': 350 });
    expect(rows('S2')).toMatchObject({ Balance: 100, 'Shared with': 'S1 · F1 · B1', 'Account net worth': 100 });
  });

  it('tells no more than can be spent, moved or withdrawn', async () => {
    const limits = { buyingPower: 90.0019, cashForTransfer: 85.0019, unrealizedSales: 5, cashForWithdraw: 70.0019 };
    const account = { cashAccountNumber: 'C1', currency: 'KWD', balance: 100, securityAccountNumber: 'S1' };
    surroundings.report(InquiryResponseTypes.BuyingPower, { buyingPowerList: [{ ...account, ...limits }] });
    const fixture = TestBed.createComponent(AccountSummaryWidgetComponent);
    await fixture.whenStable();
    const text = (fixture.nativeElement as HTMLElement).textContent;
    for (const amount of ['90.001', '80.001', '70.001']) expect(text).toContain(amount);
  });

  it('follows what is held, in the currency of the customer', async () => {
    const fixture = TestBed.createComponent(AccountSummaryWidgetComponent);
    await fixture.whenStable();
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    expect(text()).toContain('350.000');
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 600, avgCost: 0.2 }));
    await fixture.whenStable();
    expect(text()).toContain('250.000');
  });
});
