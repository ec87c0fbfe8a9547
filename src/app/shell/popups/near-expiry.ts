import { TimeIntervals } from '@app/config/time-intervals';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';

/** How long an option still runs: the translation keys of the only distances that are worth a notice. */
export enum NearExpiryInterval {
  sameDay = 'EXPIRES_TODAY',
  oneDay = 'EXPIRES_TOMORROW',
  oneWeek = 'EXPIRES_IN_ONE_WEEK',
  twoWeeks = 'EXPIRES_IN_TWO_WEEKS',
}

const intervals: Readonly<Record<number, NearExpiryInterval | undefined>> = {
  0: NearExpiryInterval.sameDay,
  1: NearExpiryInterval.oneDay,
  7: NearExpiryInterval.oneWeek,
  14: NearExpiryInterval.twoWeeks,
};

/** What is read of a holding. */
export interface ExpiringHolding {
  readonly displaySymbol: string;
  readonly exchange: string;
  readonly qty: number;
  /** Begins with "YYYY-MM-DD". */
  readonly expireDate?: string | undefined;
  /** An entity gets its name later than the notice opens. */
  readonly live?: () => { readonly displaySymbol: string };
}

export interface NearExpiryHolding extends ExpiringHolding {
  readonly expireDate: string;
  readonly expiresIn: NearExpiryInterval;
  readonly displayExpiryDate: string;
}

/** The holdings that expire today, tomorrow, or in one or two weeks; the first to expire stands first. */
export function findNearExpiryHoldings(
  holdings: readonly ExpiringHolding[],
  today: Date,
  dateFormat: string,
): NearExpiryHolding[] {
  const startOfToday = Date.UTC(today.getFullYear(), today.getMonth(), today.getDate());
  return holdings
    .flatMap(holding => {
      const { displaySymbol, exchange, qty, expireDate } = holding;
      if (!expireDate || qty === 0) return [];
      const expiry = readDate(expireDate.slice(0, 10), 'YYYY-MM-DD', startOfToday);
      const expiresIn = intervals[(expiry - startOfToday) / TimeIntervals.MilliSecondPerDay];
      if (!expiresIn) return [];
      return [
        {
          displaySymbol,
          exchange,
          qty,
          expireDate,
          expiresIn,
          live: () => holding.live?.() ?? holding,
          displayExpiryDate: writeDate(expiry, dateFormat),
        },
      ];
    })
    .sort((one, other) => compare(one.expireDate, other.expireDate) || compare(one.displaySymbol, other.displaySymbol));
}

function compare(one: string, other: string): number {
  return one === other ? 0 : one < other ? -1 : 1;
}
