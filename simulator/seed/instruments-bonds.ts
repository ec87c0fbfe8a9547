/*
 * Makes sixty bonds out of a small table of issuers. The index of a bond decides its issuer, its
 * end year and its special features, while the random source supplies month, coupon, spread and
 * trading volume. All bonds draw from the same source one after another, so an added or dropped
 * draw changes every later bond. Two lookups go the other way, from an instrument back to its
 * issuer and to the day from which its code was free.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { wireDate } from '../accounts/times';
import { SeededRandom } from '../clock/random';
import { Text } from '../market/exchange';
import { couponTermsOf, frequencyCodes } from '../market/coupon-schedule';
import type { Instrument } from '../market/instrument';
import { BondTerms, Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

interface Issuer {
  readonly name: Text;
  readonly code: string;
  /** Under which the reference data knows it. */
  readonly id: string;
  readonly country: string;
  readonly currency: string;
  /** 4 governmental, 19 corporate. */
  readonly issuerType: number;
  /** 10 for the safest down to 1; investment grade begins at 6. */
  readonly marks: number;
  /**
   * Overrides the issuer type when the bond is classified, and marks the bond as Sharia compliant.
   */
  readonly isSukuk: boolean;
}

type IssuerRow = readonly [string, string, string, string, string, number, number, boolean];

/**
 * The position counts: it sets the issuer's id and decides which bonds are his. New rows belong at
 * the end, and even there they change how the bonds are shared out.
 */
const issuerRows: readonly IssuerRow[] = [
  ['Sample', 'النموذج', 'SMPL', 'US', 'USD', 19, 7, false],
  ['Union Treasury', 'خزانة الاتحاد', 'UTRS', 'US', 'USD', 4, 10, false],
  ['Sands Kingdom', 'مملكة الرمال', 'SKGD', 'SA', 'SAR', 4, 9, true],
  ['Gulf State', 'دولة الخليج', 'GSTA', 'KW', 'USD', 4, 9, false],
  ['Northern Rail', 'سكة الشمال', 'NRAL', 'GB', 'USD', 19, 8, false],
  ['Date Palm Finance', 'تمويل النخلة', 'DPFN', 'AE', 'USD', 19, 6, true],
  ['Blue Dune Energy', 'طاقة الكثيب الأزرق', 'BDNE', 'SA', 'SAR', 19, 8, true],
  ['Riverside Motors', 'محركات النهر', 'RVMT', 'DE', 'USD', 19, 5, false],
  ['Lantern Telecom', 'اتصالات الفانوس', 'LNTC', 'QA', 'USD', 19, 4, true],
  ['Old Town Hotels', 'فنادق البلدة القديمة', 'OTHT', 'FR', 'USD', 19, 3, false],
];

/**
 * The row at index 3 gets the id C93. Bonds pass the same number on as company number, so the
 * company id made by `list` equals the issuer's id.
 */
const FIRST_ISSUER = 90;
const FIRST_GOOD_MARK = 6;

export const issuers: readonly Issuer[] = issuerRows.map(
  ([english, arabic, code, country, currency, issuerType, marks, isSukuk], index) => ({
    name: { EN: english, AR: arabic },
    id: `C${FIRST_ISSUER + index}`,
    code,
    country,
    currency,
    issuerType,
    marks,
    isSukuk,
  }),
);

export function issuerOf({ extra }: Instrument): Issuer | undefined {
  // Gives undefined for an instrument whose `extra` names none of these issuers.
  return issuers.find(({ id }) => id === extra['issuer']);
}

/** Until then the code of a bond belonged to the one before it, which has ended; 0 for everything else. */
export function codeFreeSince(instrument: Instrument | undefined): number {
  const terms = instrument && couponTermsOf(instrument);
  // A bond that ends on 15 March 2031 gives 15 March 2019.
  return terms ? yearsBefore(new Date(terms.maturity), CYCLE_YEARS) : 0;
}

/** 1 investment grade, 2 below. */
function gradeOf({ marks }: Issuer): number {
  // 6 marks are still investment grade, 5 are not.
  return marks >= FIRST_GOOD_MARK ? 1 : 2;
}

/**
 * Six bonds for each of the ten issuers, and enough for every one of the twelve end years.
 */
const COUNT = 60;
const types = {
  government: { EN: 'Government bond', AR: 'سندات حكومية' },
  corporate: { EN: 'Corporate bond', AR: 'سندات شركات' },
  sukuk: { EN: 'Sukuk', AR: 'صكوك' },
} as const satisfies Record<string, Text>;

function typeOf(issuer: Issuer): { tcl2: number; typeName: Text } {
  // Has to be asked first: Sands Kingdom is governmental, yet its bonds are sukuk and get 23, not
  // 21.
  if (issuer.isSukuk) return { tcl2: 23, typeName: types.sukuk };
  return issuer.issuerType === 4 ? { tcl2: 21, typeName: types.government } : { tcl2: 22, typeName: types.corporate };
}

/** Each year one in twelve ends, and is followed by one that runs for so long. */
const CYCLE_YEARS = 12;
const FIRST_YEAR = 2015;

/** Until it ends a bond is the same whenever the market starts: customers hold it for years. */
function maturityOf(index: number, month: number, today: number): Date {
  let year = FIRST_YEAR + ((index || 4) % CYCLE_YEARS); // the first one is looked at most: it has some years to go
  // Steps on by whole cycles until the day lies ahead; a bond that ends today counts as ended.
  // With the market starting on 4 June 2025 and month March, index 0 begins at 2019, which is
  // past, and so ends in 2031.
  while (Date.UTC(year, month, 15) <= today) year += CYCLE_YEARS;
  return new Date(Date.UTC(year, month, 15));
}

function terms(random: SeededRandom, issuer: Issuer, index: number, today: number): BondTerms {
  // Runs from 1 to 12 and serves only to place the call date, half as many whole years before the
  // end: index 8 gives 9 years, so the call comes 4 years before maturity.
  const years = 1 + (index % CYCLE_YEARS);
  const maturity = maturityOf(index, random.integer(0, 11), today);
  const callDate = yearsBefore(maturity, Math.floor(years / 2));
  // Indexes 14, 29, 44 and 59 pay no coupon.
  const isZero = index % 15 === 14;
  const isGood = gradeOf(issuer) === 1;
  // Indexes 8, 23, 38 and 53 can be called, but only while that day is still ahead; otherwise the
  // field is left out.
  const isCallable = index % 15 === 8 && callDate > today;
  // Coupons come in quarter points: a draw of 18 gives 4.5 %. Weaker issuers may draw higher ones
  // and get a wider spread. The first bond and those without coupon draw no rate, and governmental
  // issuers draw no spread, so the number of draws differs from bond to bond.
  return {
    couponRate: isZero ? 0 : index === 0 ? 4.5 : random.integer(9, isGood ? 22 : 32) / 4,
    couponsPerYear: isZero ? 0 : (([2, 1, 4] as const)[index % 3] ?? 2),
    maturity: maturity.getTime(),
    ...(isCallable ? { callDate } : {}),
    spread: issuer.issuerType === 4 ? 0.2 : isGood ? random.between(0.6, 1.6) : random.between(2.5, 5),
  };
}

/** A coupon day too, however often the bond pays. */
function yearsBefore(maturity: Date, years: number): number {
  return Date.UTC(maturity.getUTCFullYear() - years, maturity.getUTCMonth(), maturity.getUTCDate());
}

function bond(random: SeededRandom, index: number, today: number): Listing {
  // Goes round the table: index 12 is the issuer at index 2, so B13 belongs to C92.
  const issuerIndex = index % issuers.length;
  const issuer = issuers[issuerIndex];
  if (!issuer) throw new RangeError('No issuers');
  // Comes before the names, which contain rate and end year.
  const bondTerms = terms(random, issuer, index, today);
  const year = new Date(bondTerms.maturity).getUTCFullYear();
  const rate = bondTerms.couponRate;
  const named = (issuerName: string): string => `${issuerName} ${rate}% ${year}`; // a blank before "%" would let it begin a line
  const shortDesc = { EN: named(issuer.name.EN), AR: named(issuer.name.AR) };
  // The ISIN is given here because the default is made from the company number, which all bonds of
  // an issuer share. Counting from 11 by index gives B1 XS0000000011 and each bond its own.
  return list(
    exchangeOf('BOND'),
    today,
    {
      ...typeOf(issuer),
      symbolCode: `B${index + 1}`,
      dispCode: `${issuer.code} ${rate} ${String(year).slice(2)}`,
      shortDesc,
      assetClass: AssetClassTypes.FixedIncome,
      tcl1: 4,
      currency: issuer.currency,
      country: issuer.country,
      isin: `XS${String(11 + index).padStart(10, '0')}`,
      multiplier: 0.01,
      equityMinQty: 10_000,
      isSharia: issuer.isSukuk,
      companyNumber: FIRST_ISSUER + issuerIndex,
      extra: {
        bondName: shortDesc,
        issuer: issuer.id,
        issuerType: issuer.issuerType,
        rating: gradeOf(issuer),
        couponRate: bondTerms.couponRate,
        couponFrequency: frequencyCodes[bondTerms.couponsPerYear],
        maturityDate: wireDate(bondTerms.maturity),
        ...(bondTerms.callDate ? { nextCallDate: wireDate(bondTerms.callDate) } : {}),
        faceValue: 1000,
        minIncrement: 1000,
      },
    },
    {
      source: { kind: 'bond', terms: bondTerms },
      startPrice: 100,
      volatility: 0.002,
      dailyVolume: random.integer(20, 400) * 10_000,
      dailyTrades: random.integer(6, 40),
    },
  );
}

export function bondListings(random: SeededRandom, today: number): Listing[] {
  // Bonds are made in the order of their index, which fixes the order of the random draws.
  return Array.from({ length: COUNT }, (_, index) => bond(random, index, today));
}
