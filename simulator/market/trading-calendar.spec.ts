/*
 * Checks at fixed UTC moments which trading date and state `TradingCalendar` gives, using the
 * exchange definitions of the simulator. Each call of the helper builds a new calendar, so no
 * dates remembered by one check reach another.
 */
import { MarketStatus } from '@protocol/codes/market-data';
import { exchangeByCode } from './exchanges';
import { TradingCalendar } from './trading-calendar';

function calendar(exchangeCode: string, isAlwaysOpen = false): TradingCalendar {
  const exchange = exchangeByCode.get(exchangeCode);
  // An unknown code fails here under its own name.
  if (!exchange) throw new Error(exchangeCode);
  return new TradingCalendar(exchange, isAlwaysOpen);
}

describe('TradingCalendar', () => {
  // The title takes the columns in order, so the fifth, a description, appears only there and the
  // callback leaves it out.
  it.each([
    ['NSDQ', '2025-06-04T13:29:00Z', '2025-06-04', MarketStatus.PreOpen, 'summer, a minute before nine thirty'],
    ['NSDQ', '2025-06-04T13:30:00Z', '2025-06-04', MarketStatus.Open, 'summer'],
    ['NSDQ', '2025-12-03T13:30:00Z', '2025-12-03', MarketStatus.PreOpen, 'the same hour in winter'],
    ['NSDQ', '2025-06-07T15:00:00Z', '2025-06-06', MarketStatus.Close, 'Saturday'],
    ['NSDQ', '2025-07-04T15:00:00Z', '2025-07-03', MarketStatus.Close, 'holiday'],
    ['GLF', '2025-06-08T07:00:00Z', '2025-06-08', MarketStatus.Open, 'Sunday in the Gulf'],
    ['GLF', '2025-06-06T07:00:00Z', '2025-06-05', MarketStatus.Close, 'Friday in the Gulf'],
    ['USON', '2025-06-05T02:00:00Z', '2025-06-04', MarketStatus.OverNight, 'night that began the day before'],
    ['USON', '2025-06-05T15:00:00Z', '2025-06-04', MarketStatus.Close, 'day after the night'],
  ])('%s at %s is in %s, state %i: %s', (exchangeCode, time, date, status) => {
    const moment = Date.parse(time);
    // A string with only a date parses as midnight UTC, the form in which trading dates are
    // written.
    expect(calendar(exchangeCode).date(moment)).toBe(Date.parse(date));
    expect(calendar(exchangeCode).status(moment)).toBe(status);
  });

  it('stays open on a Saturday when it never closes', () => {
    const saturday = Date.parse('2025-06-07T15:00:00Z');
    expect(calendar('GLF', true).status(saturday)).toBe(MarketStatus.Open);
    expect(calendar('GLF', true).date(saturday)).toBe(Date.parse('2025-06-07'));
  });

  it('gives the times of its states in UTC', () => {
    // The last state begins at midnight UTC, already the next day there; only hour and minute are
    // kept.
    expect(calendar('NSDQ').states(Date.parse('2025-06-04'))).toEqual({ 1: '0800', 2: '1330', 5: '2000', 3: '0000' });
  });
});
