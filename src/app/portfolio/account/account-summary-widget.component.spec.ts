/*
 * Checks the account figures from the bare arithmetic up to the text on the screen. The first
 * group hands plain numbers to wealthParts. The second sets up a page in KWD with two portfolios
 * on one cash account before each test, then reads either the rows of AccountRows or the rendered
 * widget. The expected sums follow from that setup, so a change to its price, quantity or balance
 * changes them too.
 */
import { TestBed } from '@angular/core/testing';
import { AssetClassTypes } from '@protocol/codes/instruments';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { InstConfigService } from '@app/core/entitlements/inst-config.service';
import { Preferences } from '@app/core/preferences/preferences';
import { PortfolioDataStore } from '@app/stores/trading/portfolio/portfolio-data-store';
import { Valuation } from '@app/stores/trading/accounts/valuation';
import { HoldingSurroundings, holdingRecord } from '@app/stores/trading/portfolio/testing';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { wealthParts } from './account-figures';
import { AccountRows } from './account-rows.service';
import { AccountSummaryWidgetComponent } from './account-summary-widget.component';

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
    // The whole is 70 + 30 = 100. The blocked 10 comes out of the cash, which leaves 60, so the
    // shares add up to 100 and not to 110.
    expect(partsOf({ cash: 70, holdings: 30, block: 10 })).toEqual(parts);
  });

  it('tell a debt, which is no part of the whole', () => {
    // The debt is measured against what is owned: -50 of 200 gives -25, and the holdings stay at
    // 100. The managed part is listed even at 0 because isManaged is true.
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
    surroundings = openPortfolioPage('KWD');
    surroundings.define('GLF', '1010', { currency: 'KWF', assetClass: AssetClassTypes.Equity, lastTradePrice: 250 });
    // 1000 pieces at 250 KWF are 250,000 KWF, or 250 KWD.
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }));
    const account = { cashAccountNumber: 'C1', currency: 'KWD', balance: 100, buyingPower: 90 };
    // Both summaries name the cash account C1, so the same balance of 100 is reported twice.
    const summaries = ['S1', 'S2'].map(securityAccountNumber => ({ ...account, securityAccountNumber }));
    surroundings.report(InquiryResponseTypes.BuyingPower, { buyingPowerList: summaries });
  });

  it('adds up cash that portfolios share only once, and says with whom one of them shares it', () => {
    const rows = (portfolio: string) => {
      const [cash] = TestBed.inject(AccountRows).tablesOf(portfolio, 'KWD');
      return Object.fromEntries((cash?.rows ?? []).map(({ property, value }) => [property, value]));
    };
    // 100 + 250 = 350; counting C1 once for each portfolio would give 450.
    expect(rows('ALL')).toMatchObject({ Balance: 100, Holdings: 250, 'Net worth, all accounts': 350 });
    // S2 holds nothing itself, but the 250 held in S1 belong to the worth of those that share the
    // cash.
    expect(rows('S2')).toMatchObject({
      Balance: 100,
      'Shared with': 'S1 · F1 · B1',
      'Net worth, all that share this cash': 350,
    });
  });

  it('tells neither cash nor holdings in a currency for which there is no rate', () => {
    const [cash] = TestBed.inject(AccountRows).tablesOf('ALL', 'EUR');
    // An amount without a rate is NaN, so this keeps the numeric rows that have a real value.
    const known = cash?.rows.filter(({ isNumber, value }) => isNumber && !Number.isNaN(value));
    expect(known).toMatchObject([{ property: 'Managed products', value: 0 }]); // of which none are held
    const { holdingList, holdingTotalEntry } = TestBed.inject(PortfolioDataStore).getHoldingListWithTotalEntry(
      'S1',
      'EUR',
    );
    expect([holdingList?.[0]?.marketValue, holdingTotalEntry?.marketValue]).toEqual([NaN, NaN]);
  });

  it('tells no more than can be spent, moved or withdrawn', async () => {
    // Zero makes the widget fall back to the decimals of the currency, three for KWD.
    vi.spyOn(TestBed.inject(InstConfigService), 'getInstConfigurations').mockReturnValue(0); // as good as none
    const limits = { buyingPower: 90.0019, cashForTransfer: 85.0019, unrealizedSales: 5, cashForWithdraw: 70.0019 };
    const account = { cashAccountNumber: 'C1', currency: 'KWD', balance: 100, securityAccountNumber: 'S1' };
    surroundings.report(InquiryResponseTypes.BuyingPower, { buyingPowerList: [{ ...account, ...limits }] });
    const fixture = TestBed.createComponent(AccountSummaryWidgetComponent);
    await fixture.whenStable();
    const text = (fixture.nativeElement as HTMLElement).textContent;
    // Amounts are cut, not rounded: 90.0019 gives 90.001, as 90.002 would promise too much.
    // Unrealized sales first come off the transfer: 85.0019 - 5 = 80.0019, shown as 80.001.
    for (const amount of ['90.001', '80.001', '70.001']) expect(text).toContain(amount);
  });

  it('leaves the currency that was chosen in the account when the list of the holdings still has another', async () => {
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'USD');
    TestBed.inject(PortfolioDataStore).selectedCurrencyInFilter = 'KWD';
    const fixture = TestBed.createComponent(AccountSummaryWidgetComponent);
    fixture.componentRef.setInput('isChartOnlyMode', true);
    await fixture.whenStable();
    expect(surroundings.preferences.values.get(Preferences.PortfolioDefaultCurrency)).toBe('USD');
  });

  it('follows what is held, in the currency of the customer', async () => {
    const fixture = TestBed.createComponent(AccountSummaryWidgetComponent);
    await fixture.whenStable();
    const text = () => (fixture.nativeElement as HTMLElement).textContent;
    expect(text()).toContain('350.000');
    // 600 pieces at 250 KWF are 150 KWD, which with the 100 in cash makes 250.
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 600, avgCost: 0.2 }));
    await fixture.whenStable();
    expect(text()).toContain('250.000');
  });
});
