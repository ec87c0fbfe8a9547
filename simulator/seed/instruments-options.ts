/*
 * Builds option chains: for each underlying it works out the expiry dates, then the strikes around
 * a price, then a call and a put for each strike. `optionListings` does this at the start from
 * starting prices, and `newOptionListings` does it again later for expiries that are not listed
 * yet. Both go through `expiriesOf` and `optionSeries`, so a chain added later has the same shape
 * as one made at the start. All dates are reckoned in UTC.
 */
import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType } from '@protocol/codes/options';
import { sharesPerContract } from '../accounts/option-contracts';
import { wireDate } from '../accounts/times';
import { Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

const DAY_MS = 86_400_000;
const FRIDAY = 5;
/** Contracts stop at the end of the regular session in New York. */
const EXPIRY_HOUR_UTC = 21;
const STRIKES_EACH_SIDE = 4;
/**
 * The position is the month and the string tells calls from puts: a June call has F, a June put R.
 */
const callMonths = 'ABCDEFGHIJKL';
const putMonths = 'MNOPQRSTUVWX';
const monthNames = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** Its chain is as long and as varied as that of a share that everybody trades. */
const LONG_CHAIN = 'ACME';
const LONG_CHAIN_STRIKES_EACH_SIDE = 30;
const LONG_CHAIN_FRIDAYS = 12;
/** Of contracts that were adjusted after a corporate action. */
const ADJUSTED_SERIES = '1';
const WEEKLY_SERIES = 'W';

interface Expiry {
  readonly time: number;
  /** The third Friday of a month ends its monthly contracts, every other Friday weekly ones. */
  readonly term: 'W' | 'M';
}

/**
 * Looks only at the day of the month, so it is right only for a Friday. The first Friday falls on
 * the 1st to 7th, hence the third on the 15th to 21st.
 */
function isThirdFriday(time: number): boolean {
  const day = new Date(time).getUTCDate();
  return day >= 15 && day <= 21;
}

/** The next Fridays and the two monthly dates after them. */
export function expiriesAfter(time: number, fridayCount = 2): Expiry[] {
  const midnight = Math.floor(time / DAY_MS) * DAY_MS;
  // Adding 7 before the remainder keeps the result from 0 to 6: a Saturday gives 5 - 6 + 7 = 6,
  // and a Friday gives 0, the same day.
  const untilFriday = (FRIDAY - new Date(midnight).getUTCDay() + 7) % 7;
  // Today's Friday drops out once its expiry hour has passed, so at least 12 Fridays are left
  // beyond `fridayCount`. Third Fridays lie four or five weeks apart, so these are sure to contain
  // two.
  const fridays = Array.from({ length: fridayCount + 13 }, (_, week) => midnight + (untilFriday + week * 7) * DAY_MS)
    .map(day => ({ time: day + EXPIRY_HOUR_UTC * 3_600_000, term: isThirdFriday(day) ? 'M' : 'W' }) as const)
    .filter(expiry => expiry.time > time);
  const next = fridays.slice(0, fridayCount);
  // Skips the Fridays already taken, so no date comes twice. From Thursday the 1st of a month with
  // 31 days, the result is the 2nd, the 9th, the 16th and the 20th of the next month.
  const monthly = fridays.slice(fridayCount).filter(expiry => expiry.term === 'M');
  return [...next, ...monthly.slice(0, 2)];
}

function expiriesOf({ instrument }: Listing, time: number): Expiry[] {
  // `undefined` lets the default of 2 apply, so a usual share has 4 expiries and the long chain 12
  // + 2 = 14.
  return expiriesAfter(time, instrument.symbolCode === LONG_CHAIN ? LONG_CHAIN_FRIDAYS : undefined);
}

/**
 * The limits belong to the wider step: a price of 25 already steps by 5, and 200 by 10.
 */
function strikeStep(price: number): number {
  if (price < 25) return 1;
  return price < 200 ? 5 : 10;
}

function strikesAround(price: number, eachSide = STRIKES_EACH_SIDE, step = strikeStep(price)): number[] {
  // The lower bound keeps the lowest strike at one step, never zero or less. At 101.25 with step 5
  // the middle is 20 and strikes run from 80 to 120; at 3 the middle is raised to 5 and they run
  // from 1 to 9.
  const middle = Math.max(eachSide + 1, Math.round(price / step));
  return Array.from({ length: eachSide * 2 + 1 }, (_, index) => (middle - eachSide + index) * step);
}

/** Root, backslash, year, month letter and day, backslash, strike. */
function contractCode(root: string, expiry: Date, isCall: boolean, strike: number): string {
  const letter = (isCall ? callMonths : putMonths).charAt(expiry.getUTCMonth());
  const day = String(expiry.getUTCDate()).padStart(2, '0');
  return `${root}\\${String(expiry.getUTCFullYear()).slice(2)}${letter}${day}\\${strike}`;
}

function contract(
  underlying: Listing,
  { root, ...expiry }: Series,
  isCall: boolean,
  strike: number,
  today: number,
): Listing {
  const { instrument, model } = underlying;
  const date = new Date(expiry.time);
  const day = String(date.getUTCDate()).padStart(2, '0');
  const description = `${root} ${day} ${monthNames[date.getUTCMonth()] ?? ''} ${strike} ${isCall ? 'C' : 'P'}`;
  // Distance of the strike from the starting price, as a fraction. Activity falls off with it: at
  // a distance of 0 a contract has 900 + 20 = 920 in volume, at 0.2 only 82 + 20 = 102. The added
  // 20 and 4 keep far strikes from having none.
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
      multiplier: sharesPerContract(root),
      companyNumber: 800,
      typeName: { EN: 'Equity option', AR: 'خيار أسهم' },
      extra: {
        optionType: isCall ? OptionType.Call : OptionType.Put,
        strikePrice: strike,
        underlyingExchange: instrument.exchangeCode,
        underlingStock: instrument.symbolCode,
        optionDate: wireDate(expiry.time),
        rootSymbol: root,
        term: expiry.term,
        optionSeries: expiry.term === 'W' ? 1 : 0,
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

/**
 * `term` need not match the date: `optionSeries` also makes weekly contracts that end on a monthly
 * date.
 */
interface Series extends Expiry {
  /** By which its contracts begin: mostly the code of the share. */
  readonly root: string;
}

/** Every second month has weekly and adjusted contracts beside the usual ones, so that a chain always shows some. */
function isVaried({ time }: Expiry): boolean {
  // Months count from 0, so the even ones are January, March, May and so on.
  return new Date(time).getUTCMonth() % 2 === 0;
}

/** All contracts on one share that expire on that date. */
export function optionSeries(underlying: Listing, expiry: Expiry, price: number, today: number): Listing[] {
  const { symbolCode } = underlying.instrument;
  // Monthly dates always count as near, weekly ones only within 14 days. Only near dates of the
  // long chain get the wide range of strikes.
  const isNear = expiry.term === 'M' || expiry.time < today + 2 * 7 * DAY_MS;
  const isLong = symbolCode === LONG_CHAIN && isNear;
  const usual = isLong ? strikesAround(price, LONG_CHAIN_STRIKES_EACH_SIDE, 1) : strikesAround(price);
  // Gives the call and then the put of each strike. Inside this function the name hides the
  // imported `list`.
  const list = (series: Series, strikes: readonly number[]) =>
    strikes.flatMap(strike => [true, false].map(isCall => contract(underlying, series, isCall, strike, today)));
  const ofShare = list({ ...expiry, root: symbolCode }, usual);
  // A long monthly date has 61 strikes, thus 122 contracts; in a varied month two more roots add
  // 18 each, 158 in all.
  if (!isLong || expiry.term === 'W' || !isVaried(expiry)) return ofShare;
  return [
    ...ofShare,
    ...list({ ...expiry, term: 'W', root: `${symbolCode}${WEEKLY_SERIES}` }, strikesAround(price)),
    ...list({ ...expiry, root: `${symbolCode}${ADJUSTED_SERIES}` }, strikesAround(price)),
  ];
}

export function optionListings(underlyings: readonly Listing[], today: number): Listing[] {
  return underlyings.flatMap(underlying =>
    expiriesOf(underlying, today).flatMap(expiry =>
      optionSeries(underlying, expiry, underlying.model.startPrice, today),
    ),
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
  // Share and expiry are joined into one string because a `Set` compares objects by identity, not
  // by content.
  const known = new Set(terms.map(({ underlying: key, expiry }) => `${key} ${expiry}`));
  // Starts from underlyings that already have options in `listed`; a share without any gets none
  // here.
  return [...new Set(terms.map(term => term.underlying))].flatMap(key => {
    const { listing, price } = underlying(key);
    // Compares dates only, so an expiry that is already listed gets no further strikes when the
    // price moves away.
    const missing = expiriesOf(listing, now).filter(({ time }) => !known.has(`${key} ${time}`));
    return missing.flatMap(expiry => optionSeries(listing, expiry, price, now));
  });
}
