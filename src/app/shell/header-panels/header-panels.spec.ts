/*
 * Checks the header panels through the components, the injected services and the plain account
 * functions. Quotes, screen width and inquiry state are stubbed or set by hand, so that the
 * expected figures can be worked out from the inputs beside them.
 */
import { TestBed } from '@angular/core/testing';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { DeviceInformationService } from '@app/core/device/device-information.service';
import { HeaderIndices } from '@app/stores/market-data/price-helper/header-indices.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { AccountInquiries } from '@app/stores/trading/accounts/account-inquiries.service';
import { holdingRecord } from '@app/stores/trading/portfolio/testing';
import { UserState } from '@auth/user-state';
import { openPortfolioPage } from '../../../testing/portfolio-page';
import { AccountValuesService } from './account-values.service';
import { HeaderAccount, findSharedCash, firstAccount, headerCurrency, isInUse } from './header-accounts';
import { IndicesHeaderComponent } from './indices-header.component';
import { timeUntil } from './next-status';
import { PriceHeaderComponent } from './price-header.component';

describe('the index in a small header', () => {
  it('is one that the user gets, and has no figures before they arrive', async () => {
    // The user has GLF alone, while the US index stands first in the list below. A header that
    // simply took the first index would fail here.
    UserState.getInstance().exchangeList = ['GLF'];
    const store = TestBed.inject(ExchangeDataStore);
    const indices = [store.getOrAddStock(['US', 'SPX5']), store.getOrAddStock(['GLF', 'GALL'])] as const;
    vi.spyOn(TestBed.inject(HeaderIndices), 'getAll').mockResolvedValue(indices);
    const header = TestBed.createComponent(IndicesHeaderComponent);
    const element = header.nativeElement as HTMLElement;
    const figures = () => [...element.querySelectorAll('.num')].map(({ textContent }) => textContent.trim());
    await header.whenStable();
    // One placeholder stands for both figures until a price is there.
    expect(figures()).toEqual(['--']);
    indices[1].setValues({ lastTradePrice: 7124.8, perChange: -0.5 });
    // The view renders some time after the values are set, so the figures are polled. The minus is
    // the typographic sign, not a hyphen.
    await expect.poll(figures).toEqual(['7,124.80', '−0.50%']);
  });
});

describe('the figures of a market', () => {
  const all = { showTurnover: true, showVolume: true, showTrades: true };

  it.each([
    [1250, false, { ...all, showVolume: false, showTrades: false }],
    [1300, false, { ...all, showTrades: false }],
    [1440, false, all],
    [1250, true, all],
  ])('give way to an open menu: %i wide, menu folded %s', (width, isMinimised, expected) => {
    // Both ends are included, so 1300 lies in 1200 to 1300 as well as in 1300 to 1400. The
    // expected result keeps the volume, which pins the order in which the component asks.
    const isBetween = (min: number, max: number) => width >= min && width <= max;
    vi.spyOn(TestBed.inject(DeviceInformationService), 'isResolutionBetween').mockImplementation(isBetween);
    const header = TestBed.createComponent(PriceHeaderComponent).componentInstance;
    // At 1440 neither range matches and all figures stay. At 1250 with a folded menu the width is
    // not even asked for.
    expect(header.updateDisplayStatus(isMinimised)).toEqual(expected);
  });
});

describe('time until the next state of a market', () => {
  // From 23:50 to 0010 the target is minute 10 and now is minute 1430, so 10 + 1440 - 1430 leaves
  // 20 minutes. Equal times count as reached, not as a day away.
  it.each([
    ['14:30', '1600', [1, 30]],
    ['14:00', '1600', [2, 0]],
    ['14:00:24', '1600', [2, 0]], // 119.6 minutes
    ['23:50', '0010', [0, 20]],
    ['16:00', '1600', [0, 0]],
  ])('from %s to %s', (now, next, [hours, minutes]) => {
    expect(timeUntil(next, Date.parse(`2026-03-04T${now}Z`))).toEqual({ hours, minutes });
  });
});

describe('the account in the header', () => {
  const account = (securityAccountNumber: string, cashAccountCurrency: string, worth: number) =>
    ({ securityAccountNumber, cashAccountCurrency, accountNetWorthFromDefCurrency: worth }) as HeaderAccount;
  // The largest account stands last, and the first KWD account is not the first of all, so each of
  // the three cases has a different answer.
  const accounts = [account('S1', 'USD', 10), account('S2', 'KWD', 20), account('S3', 'KWD', 30)];

  it.each([
    ['the first in the default currency', 'KWD', 'S2'],
    ['the first of all where none has it', 'SAR', 'S1'],
    ['the largest without one', undefined, 'S3'],
  ])('is %s', (_case, currency, expected) => {
    expect(firstAccount(accounts, currency)?.securityAccountNumber).toBe(expected);
  });

  it('tells no dinars as euros where there is no rate, and stays in the list', () => {
    const surroundings = openPortfolioPage('KWD');
    // The price is in KWF, a thousandth of a dinar: 1000 pieces at 250 make 250000 KWF, which is
    // the 250 KWD expected below.
    surroundings.define('GLF', '1010', { currency: 'KWF', lastTradePrice: 250 });
    surroundings.holdNow(holdingRecord('S1', 'GLF~1010', { qty: 1000, avgCost: 0.2 }));
    const account = { securityAccountNumber: 'S1', cashAccountNumber: 'C1', currency: 'KWD' };
    surroundings.report(InquiryResponseTypes.BuyingPower, {
      buyingPowerList: [{ ...account, balance: 100, buyingPower: 90 }],
    });
    const valuesIn = (currency: string) => TestBed.inject(AccountValuesService).valuesOf('S1', currency);
    expect(valuesIn('KWD')).toMatchObject({ cash: 100, buyingPowerVal: 90, holdings: 250 });
    expect(valuesIn('EUR')).toMatchObject({ cash: NaN, buyingPowerVal: NaN, holdings: NaN });
    // NaN differs from 0, so an unknown buying power passes the first condition of isInUse. The
    // second still needs a net worth above 0, which NaN would not meet.
    expect(isInUse(valuesIn('EUR'))).toBe(true);
  });

  it('tells no holdings as long as nobody knows them', () => {
    openPortfolioPage('KWD');
    vi.spyOn(TestBed.inject(AccountInquiries), 'isHeldKnown').mockReturnValue(false);
    // An unknown amount is NaN and not 0, because 0 would claim that the account is empty.
    expect(TestBed.inject(AccountValuesService).valuesOf('S1', 'KWD')).toMatchObject({ holdings: NaN, wealth: NaN });
  });

  it('is shown in a currency that the user has', () => {
    expect(headerCurrency('USD', ['SAR', 'USD'])).toBe('USD');
    expect(headerCurrency('USD', ['SAR', 'KWD'])).toBe('SAR');
    expect(headerCurrency('USD', [])).toBe('USD');
  });

  it('counts cash once that several accounts trade with', () => {
    const withCash = (securityAccountNumber: string, cashAccountNumber: string, cash: number, currency = 'KWD') =>
      ({ securityAccountNumber, cashAccountNumber, cash, cashAccountCurrency: currency }) as HeaderAccount;
    const [main, bonds, funds] = [withCash('S1', 'C1', 70), withCash('S2', 'C1', 70), withCash('S3', 'C2', 5)];
    // The key joins number and currency, so this account forms a group of its own and gets no row.
    const inDollars = withCash('S4', 'C1', 20, 'USD'); // under the same number
    // S1 and S2 both report the same 70, so the shared amount is 70 and not 140. C2 has one
    // account and is left out.
    expect(findSharedCash([main, bonds, funds, inDollars])).toEqual([
      { cashAccountNumber: 'C1', amount: 70, accounts: [main, bonds] },
    ]);
  });
});
