/*
 * Tests standing orders from their setup to their cancellation, on a fixture with a clock that the
 * tests move by hand. Each test builds its own brokerage with two funds and one customer file,
 * creates payments, advances the clock past their due days and reads the list, holdings and
 * trades. The days are chosen for the hard cases: the end of a month, a customer whose date is
 * ahead, and a payment that cannot be made.
 */
import { RecurringPaymentFrequency as Frequency } from '@protocol/codes/cash';
import type { TradeRecord } from '../accounts/accounts';
import { isoDate } from '../accounts/times';
import { BrokerageFixture } from '../testing/brokerage-fixture';
import { CustomerFiles } from './customer-files';
import { RecurringPayments } from './recurring-payments';

const FUND = 'CFSFUNDS~F2';
const CLOSED_FUND = 'CFSFUNDS~FUSAXB';

describe('recurring payments', () => {
  const setUp = () => {
    const { clock, prices, accounts, orders } = new BrokerageFixture();
    // The smallest investment is 250, so the 250 of the monthly order just passes and 249.99 does
    // not.
    for (const key of [FUND, CLOSED_FUND]) prices.add({ key, assetClass: 5, extra: { minInvest: 250 } }, 12.5);
    const state = { changed: vi.fn() };
    const files = new CustomerFiles(new Map([['1', {}]]));
    const payments = new RecurringPayments({ clock, market: prices.market, accounts, orders, files, state });
    // Goes to noon UTC of a day, with months counted from 0. The clock runs through the hours
    // between, so the hourly checks of the payments take place.
    const until = (...day: [year: number, month: number, day: number]) =>
      clock.advance(Date.UTC(...day, 12) - clock.now());
    const first = (): TradeRecord | undefined => payments.list('1')[0];
    return { payments, accounts, until, first, state };
  };
  const monthly = {
    exchangeCode: 'CFSFUNDS',
    symbolCode: 'F2',
    portfolioID: 'S2',
    currency: 'USD',
    amount: 250,
    frequency: Frequency.Monthly,
  };

  // Each row changes one field of a valid order, so the reason belongs to that field.
  it.each([
    [{ amount: 249.99 }, 'The smallest payment is 250 USD'],
    [{ amount: 0 }, 'Enter an amount above 0'],
    [{ currency: 'KWD' }, 'Payments are made in USD'],
    [{ portfolioID: 'S1' }, 'This account cannot trade on this exchange'],
    [{ symbolCode: 'FUSAXB' }, 'This fund is not sold to residents of your country'],
    [{ portfolioID: 'S9' }, 'Wrong parameters'],
    [{ frequency: 9 }, 'Wrong parameters'],
  ])('are refused for %o', (change, reason) => {
    const { payments } = setUp();
    expect(payments.create('1', { ...monthly, ...change })).toMatchObject({ refused: true, reason });
    expect(payments.list('1')).toEqual([]);
  });

  it('are made on the same day of each month, or on its last one, until they are cancelled', () => {
    const { payments, accounts, until, first, state } = setUp();
    // The 31st is missing in February, so the first payment falls on the 28th.
    until(2026, 0, 31);
    const created = payments.create('1', monthly);
    expect(payments.create('1', monthly)).toMatchObject({ reason: 'This account already invests in this product' });
    expect(first()).toMatchObject({ amount: 250, currency: 'USD', nextPayDate: '20260228' });
    expect(first()).not.toHaveProperty('lastPayDate');
    // After the 28th the next date is the 31st of March again: dates are counted from the day of
    // setup, not from the last payment.
    until(2026, 2, 1);
    expect(first()).toMatchObject({ lastPayDate: '20260228', nextPayDate: '20260331' });
    // 250 USD at a price of 12.5 buy 20 units.
    expect(accounts.holdings(['S2'])).toMatchObject([{ symbol: 'F2', qty: 20 }]);
    // One payment fell due, so the state is reported once; the checks that found nothing due stay
    // silent.
    expect(state.changed).toHaveBeenCalledOnce();

    const id = created.refused ? '' : String(created.value['recurringPaymentId']);
    // The id alone is not enough: it is looked up among the payments of the user who asks.
    expect(payments.cancel('2', id).refused).toBe(true);
    expect(payments.cancel('1', id).refused).toBe(false);
    // The payments of 31 March and 30 April would have been due by now.
    until(2026, 4, 1);
    expect(accounts.holdings(['S2'])).toMatchObject([{ qty: 20 }]);
  });

  it('go by the calendar of the customer, who has midnight before the brokerage', () => {
    const { payments, accounts, until, first } = setUp();
    until(2026, 0, 25);
    until(2026, 0, 25.4); // 21:36 in UTC
    // He writes the 26th while it is still the 25th in UTC. One day of difference is accepted, so
    // the 26th sets the rhythm.
    payments.create('1', { ...monthly, creationTime: '20260126003600' });
    expect(first()).toMatchObject({ nextPayDate: '20260226' });
    until(2026, 1, 26);
    expect(first()).toMatchObject({ lastPayDate: '20260226' });
    expect(accounts.trades('1').map(({ time }) => isoDate(time))).toEqual(['2026-02-26']);
  });

  it('have a last day only once money was paid', () => {
    const { payments, until, first } = setUp();
    // Too much for the account: setup works, but the purchase on 4 July is not accepted. The next
    // date moves on to August all the same.
    payments.create('1', { ...monthly, amount: 9_000_000 });
    until(2025, 6, 5);
    expect(first()).toMatchObject({ nextPayDate: '20250804' });
    expect(first()).not.toHaveProperty('lastPayDate');
  });
});
