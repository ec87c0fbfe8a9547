/*
 * Runs AnalysisHeader through a series of account and currency choices and compares the
 * notifications it sends with the expected ones. A second instance then takes up the last choice
 * through `resume`.
 */
import { TestBed } from '@angular/core/testing';
import { CashAccountChange } from '@app/core/events/notification-payloads';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { Preferences } from '@app/core/preferences/preferences';
import { HoldingSurroundings } from '@app/stores/trading/portfolio/testing';
import { AnalysisHeader } from './analysis-header.service';

describe('AnalysisHeader', () => {
  it('tells its tabs each choice, and brings back the currency of each account', () => {
    const surroundings = new HoldingSurroundings();
    TestBed.configureTestingModule({ providers: [...surroundings.allProviders, AnalysisHeader] });
    surroundings.logIn();
    // Set before the header is injected, because its fields read the default currency while it is
    // constructed.
    surroundings.preferences.values.set(Preferences.PortfolioDefaultCurrency, 'KWD');
    const header = TestBed.inject(AnalysisHeader);
    const told: CashAccountChange[] = [];
    TestBed.inject(NotificationService).listen(NotificationTypes.CashAccountOrCurrencyChanged, change => {
      if (change) told.push(change);
    });
    // Entry 0 is "ALL", so entry 1 is the first real account.
    const account = header.cashAccountList()[1]?.value ?? '';
    header.chooseAccount(account);
    header.chooseCurrency('EUR');
    header.chooseAccount('ALL');
    header.chooseAccount(account);
    expect(told.map(({ cashAccount, prevCurrency, newCurrency }) => [cashAccount, prevCurrency, newCurrency])).toEqual([
      [account, 'KWD', 'KWD'],
      [account, 'KWD', 'EUR'],
      ['ALL', 'KWD', 'KWD'],
      [account, 'EUR', 'EUR'],
    ]);
    // Constructed directly, as the injector would return the same instance again. It starts with
    // "ALL" and KWD, so the account and EUR can only come from `resume`.
    const next = TestBed.runInInjectionContext(() => new AnalysisHeader());
    next.resume();
    expect([next.selectedCashAccount(), next.selectedCurrency()]).toEqual([account, 'EUR']);
  });
});
