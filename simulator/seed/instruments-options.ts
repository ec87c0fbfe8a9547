import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType } from '@protocol/codes/options';
import { wireDate } from '../accounts/times';
import { Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

const DAY_MS = 86_400_000;
const FRIDAY = 5;
/** Contracts stop at the end of the regular session in New York. */
const EXPIRY_HOUR_UTC = 21;
const STRIKES_EACH_SIDE = 4;
const callMonths = 'ABCDEFGHIJKL';
const putMonths = 'MNOPQRSTUVWX';
const monthNames = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

interface Expiry {
  readonly time: number;
  /** The third Friday of a month ends its monthly contracts, every other Friday weekly ones. */
  readonly term: 'W' | 'M';
}

function isThirdFriday(time: number): boolean {
  const day = new Date(time).getUTCDate();
  return day >= 15 && day <= 21;
}

/** The next two Fridays and the two monthly dates after them. */
export function expiriesAfter(time: number): Expiry[] {
  const midnight = Math.floor(time / DAY_MS) * DAY_MS;
  const untilFriday = (FRIDAY - new Date(midnight).getUTCDay() + 7) % 7;
  const fridays = Array.from({ length: 15 }, (_, week) => midnight + (untilFriday + week * 7) * DAY_MS)
    .map(day => ({ time: day + EXPIRY_HOUR_UTC * 3_600_000, term: isThirdFriday(day) ? 'M' : 'W' }) as const)
    .filter(expiry => expiry.time > time);
  const next = fridays.slice(0, 2);
  const monthly = fridays.slice(2).filter(expiry => expiry.term === 'M');
  return [...next, ...monthly.slice(0, 2)];
}

function strikeStep(price: number): number {
  if (price < 25) return 1;
  return price < 200 ? 5 : 10;
}

function strikesAround(price: number): number[] {
  const step = strikeStep(price);
  const middle = Math.max(STRIKES_EACH_SIDE + 1, Math.round(price / step));
  return Array.from({ length: STRIKES_EACH_SIDE * 2 + 1 }, (_, index) => (middle - STRIKES_EACH_SIDE + index) * step);
}

/** Root, backslash, year, month letter and day, backslash, strike. */
function contractCode(root: string, expiry: Date, isCall: boolean, strike: number): string {
  const letter = (isCall ? callMonths : putMonths).charAt(expiry.getUTCMonth());
  const day = String(expiry.getUTCDate()).padStart(2, '0');
  return `${root}\\${String(expiry.getUTCFullYear()).slice(2)}${letter}${day}\\${strike}`;
}

function contract(underlying: Listing, expiry: Expiry, isCall: boolean, strike: number, today: number): Listing {
  const { instrument, model } = underlying;
  const date = new Date(expiry.time);
  const root = instrument.symbolCode;
  const description = `${root} ${date.getUTCDate()} ${monthNames[date.getUTCMonth()] ?? ''} ${strike} ${isCall ? 'C' : 'P'}`;
  const distance = Math.abs(strike / model.startPrice - 1);
  return list(
    exchangeOf('OPRA'),
    today,
    {
      symbolCode: contractCode(root, date, isCall, strike),
      dispCode: description,
      shortDesc: { EN: description, AR: description },
      assetClass: AssetClassTypes.Options,
      instrumentType: InstrumentTypeCode.OPTION,
      tcl1: 8,
      tcl2: 41,
      sectorCode: instrument.sectorCode,
      multiplier: 100,
      companyNumber: 800,
      typeName: { EN: 'Equity option', AR: 'خيار أسهم' },
      extra: {
        optionType: isCall ? OptionType.Call : OptionType.Put,
        strikePrice: strike,
        underlyingExchange: instrument.exchangeCode,
        underlingStock: root,
        optionDate: wireDate(expiry.time),
        rootSymbol: root,
        term: expiry.term,
      },
    },
    {
      source: {
        kind: 'option',
        terms: {
          underlying: instrument.key,
          isCall,
          strike,
          expiry: expiry.time,
          volatility: model.volatility * 16 * (expiry.term === 'W' ? 1.1 : 1),
        },
      },
      startPrice: 0,
      volatility: model.volatility,
      dailyVolume: Math.round(900 * Math.exp(-distance * 12)) + 20,
      dailyTrades: Math.round(50 * Math.exp(-distance * 12)) + 4,
    },
  );
}

/** All contracts on one share that expire on that date. */
export function optionSeries(underlying: Listing, expiry: Expiry, price: number, today: number): Listing[] {
  return strikesAround(price).flatMap(strike =>
    [true, false].map(isCall => contract(underlying, expiry, isCall, strike, today)),
  );
}

export function optionListings(underlyings: readonly Listing[], today: number): Listing[] {
  return underlyings.flatMap(underlying =>
    expiriesAfter(today).flatMap(expiry => optionSeries(underlying, expiry, underlying.model.startPrice, today)),
  );
}

interface Priced {
  readonly listing: Listing;
  readonly price: number;
}

/** Contracts for the expiries that have come into reach since the last ones were listed. */
export function newOptionListings(
  listed: readonly Listing[],
  now: number,
  underlying: (key: string) => Priced,
): Listing[] {
  const terms = listed.flatMap(({ model }) => (model.source.kind === 'option' ? [model.source.terms] : []));
  const known = new Set(terms.map(({ expiry }) => expiry));
  const missing = expiriesAfter(now).filter(expiry => !known.has(expiry.time));
  if (missing.length === 0) return [];
  return [...new Set(terms.map(term => term.underlying))].flatMap(key => {
    const { listing, price } = underlying(key);
    return missing.flatMap(expiry => optionSeries(listing, expiry, price, now));
  });
}
