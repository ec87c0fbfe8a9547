import { AssetClassTypes } from '@protocol/codes/instruments';
import { wireDate } from '../accounts/times';
import { SeededRandom } from '../clock/random';
import { Text } from '../market/exchange';
import { BondTerms, Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

interface Issuer {
  readonly name: Text;
  readonly code: string;
  readonly country: string;
  readonly currency: string;
  /** 4 governmental, 19 corporate. */
  readonly issuerType: number;
  /** 1 investment grade, 2 below. */
  readonly rating: number;
  readonly isSukuk: boolean;
}

type IssuerRow = readonly [string, string, string, string, string, number, number, boolean];

const issuerRows: readonly IssuerRow[] = [
  ['Sample', 'النموذج', 'SMPL', 'US', 'USD', 19, 1, false],
  ['Union Treasury', 'خزانة الاتحاد', 'UTRS', 'US', 'USD', 4, 1, false],
  ['Sands Kingdom', 'مملكة الرمال', 'SKGD', 'SA', 'SAR', 4, 1, true],
  ['Gulf State', 'دولة الخليج', 'GSTA', 'KW', 'USD', 4, 1, false],
  ['Northern Rail', 'سكة الشمال', 'NRAL', 'GB', 'USD', 19, 1, false],
  ['Date Palm Finance', 'تمويل النخلة', 'DPFN', 'AE', 'USD', 19, 1, true],
  ['Blue Dune Energy', 'طاقة الكثيب الأزرق', 'BDNE', 'SA', 'SAR', 19, 1, true],
  ['Riverside Motors', 'محركات النهر', 'RVMT', 'DE', 'USD', 19, 2, false],
  ['Lantern Telecom', 'اتصالات الفانوس', 'LNTC', 'QA', 'USD', 19, 2, true],
  ['Old Town Hotels', 'فنادق البلدة القديمة', 'OTHT', 'FR', 'USD', 19, 2, false],
];

const issuers: readonly Issuer[] = issuerRows.map(
  ([english, arabic, code, country, currency, issuerType, rating, isSukuk]) => ({
    name: { EN: english, AR: arabic },
    code,
    country,
    currency,
    issuerType,
    rating,
    isSukuk,
  }),
);

const COUNT = 60;
const types = {
  government: { EN: 'Government bond', AR: 'سندات حكومية' },
  corporate: { EN: 'Corporate bond', AR: 'سندات شركات' },
  sukuk: { EN: 'Sukuk', AR: 'صكوك' },
} as const satisfies Record<string, Text>;

function typeOf(issuer: Issuer): { tcl2: number; typeName: Text } {
  if (issuer.isSukuk) return { tcl2: 23, typeName: types.sukuk };
  return issuer.issuerType === 4 ? { tcl2: 21, typeName: types.government } : { tcl2: 22, typeName: types.corporate };
}

/** Bonds run from one to twelve years from the day on which the market starts. */
function terms(random: SeededRandom, issuer: Issuer, index: number, today: number): BondTerms {
  const maturity = new Date(today);
  const years = index === 0 ? 5 : 1 + (index % 12);
  maturity.setUTCFullYear(maturity.getUTCFullYear() + years, random.integer(0, 11), 15);
  maturity.setUTCHours(0, 0, 0, 0);
  const isZero = index % 15 === 14;
  return {
    couponRate: isZero ? 0 : index === 0 ? 4.5 : random.integer(9, issuer.rating === 1 ? 22 : 32) / 4,
    couponsPerYear: isZero ? 0 : (([2, 1, 4] as const)[index % 3] ?? 2),
    maturity: maturity.getTime(),
    spread: issuer.issuerType === 4 ? 0.2 : issuer.rating === 1 ? random.between(0.6, 1.6) : random.between(2.5, 5),
  };
}

/** Codes of the store's filter: 1 yearly, 2 half-yearly, 3 quarterly, 5 no coupon. */
const frequencyCodes: Readonly<Record<number, number>> = { 0: 5, 1: 1, 2: 2, 4: 3 };

function bond(random: SeededRandom, index: number, today: number): Listing {
  const issuerIndex = index % issuers.length;
  const issuer = issuers[issuerIndex] ?? issuers[0];
  if (!issuer) throw new RangeError('No issuers');
  const bondTerms = terms(random, issuer, index, today);
  const year = new Date(bondTerms.maturity).getUTCFullYear();
  const rate = bondTerms.couponRate === 0 ? '0 %' : `${bondTerms.couponRate} %`;
  const shortDesc = { EN: `${issuer.name.EN} ${rate} ${year}`, AR: `${issuer.name.AR} ${rate} ${year}` };
  return list(
    exchangeOf('BOND'),
    today,
    {
      ...typeOf(issuer),
      symbolCode: `B${index + 1}`,
      dispCode: `${issuer.code} ${String(year).slice(2)}`,
      shortDesc,
      assetClass: AssetClassTypes.FixedIncome,
      tcl1: 4,
      currency: issuer.currency,
      country: issuer.country,
      isin: `XS${String(11 + index).padStart(10, '0')}`,
      multiplier: 0.01,
      equityMinQty: 10_000,
      isSharia: issuer.isSukuk,
      companyNumber: 90 + issuerIndex,
      extra: {
        bondName: shortDesc,
        issuer: `C${90 + issuerIndex}`,
        issuerType: issuer.issuerType,
        rating: issuer.rating,
        couponRate: bondTerms.couponRate,
        couponFrequency: frequencyCodes[bondTerms.couponsPerYear],
        maturityDate: wireDate(bondTerms.maturity),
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
  return Array.from({ length: COUNT }, (_, index) => bond(random, index, today));
}
