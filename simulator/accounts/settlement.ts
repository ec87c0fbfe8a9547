import { exchangeByCode } from '../market/exchanges';

const DAY_MS = 86_400_000;
const SETTLEMENT_DAYS = 2;

function isTradingDay(exchangeCode: string, time: number): boolean {
  const calendar = exchangeByCode.get(exchangeCode)?.calendar;
  if (!calendar) return true;
  const date = new Date(time);
  const monthDay = date.toISOString().slice(5, 10).replace('-', '');
  return calendar.weekdays.includes(date.getUTCDay()) && !calendar.holidays.includes(monthDay);
}

/** When the proceeds of a sale may be withdrawn: two trading days of the exchange later. */
export function settlesAt(exchangeCode: string, soldAt: number): number {
  let time = soldAt;
  for (let days = 0; days < SETTLEMENT_DAYS;) {
    time += DAY_MS;
    if (isTradingDay(exchangeCode, time)) days++;
  }
  return time;
}
