/*
 * Makes one listing for each row of a fixed table of indices and fills it with shares from the
 * list passed in. The shares are ranked once by turnover, then each index keeps the largest ones
 * that its own filter lets through. Members are stored as keys in the source of the listing, so
 * the shares must have been made before.
 */
import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { Text } from '../market/exchange';
import { Listing } from '../market/listing';
import { exchangeOf, list } from './instrument-form';

interface IndexPlan {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly name: Text;
  readonly startPrice: number;
  /** Exchange whose screens show this index, and whether it is the first of its own exchange. */
  readonly constituentsExchange: string;
  readonly isMain?: boolean;
  /**
   * An upper limit: when fewer shares pass the filter, the index just has fewer members.
   */
  readonly count: number;
  readonly has: (share: Listing) => boolean;
}

type Pick = (share: Listing) => boolean;

const on =
  (...exchangeCodes: string[]): Pick =>
  ({ instrument }) =>
    exchangeCodes.includes(instrument.exchangeCode);

/**
 * Both conditions must hold, so the same sector on another exchange does not count.
 */
const inSector =
  (exchangeCodes: readonly string[], ...sectors: string[]): Pick =>
  ({ instrument }) =>
    exchangeCodes.includes(instrument.exchangeCode) && sectors.includes(instrument.sectorCode);

function plan(
  [exchangeCode, symbolCode, EN, AR]: readonly [string, string, string, string],
  startPrice: number,
  constituentsExchange: string,
  count: number,
  has: Pick,
  isMain = false,
): IndexPlan {
  return { exchangeCode, symbolCode, name: { EN, AR }, startPrice, constituentsExchange, count, has, isMain };
}

const us = ['NSDQ', 'NYSE'] as const;
const gulf = ['GLF'] as const;

/**
 * The filters overlap on purpose of the table: a share of sector 40 on NYSE can stand in both SPX5
 * and FIN1. Order matters, because the position gives the company number from 700 on, and
 * `createListings` passes the first three rows on as underlyings of contracts.
 */
const plans: readonly IndexPlan[] = [
  plan(['US', 'SPX5', 'Broad 50', 'المؤشر الواسع 50'], 5284.5, 'NYSE', 50, on(...us), true),
  plan(['US', 'TEC1', 'Tech 40', 'مؤشر التقنية 40'], 18240.2, 'NSDQ', 40, inSector(us, '45', '50')),
  plan(['US', 'IND3', 'Industry 30', 'مؤشر الصناعة 30'], 38860.7, 'NYSE', 30, inSector(us, '15', '20', '25')),
  plan(['US', 'SMC2', 'Small Companies', 'مؤشر الشركات الصغيرة'], 2051.3, 'AMEX', 40, on('AMEX')),
  plan(['US', 'HLT1', 'Health', 'مؤشر الصحة'], 1643.9, 'NYSE', 25, inSector(us, '35')),
  plan(['US', 'FIN1', 'Finance', 'مؤشر المال'], 702.6, 'NYSE', 25, inSector(us, '40')),
  plan(['GLF', 'GALL', 'Gulf All Share', 'مؤشر الخليج العام'], 7124.8, 'GLF', 80, on(...gulf), true),
  plan(['GLF', 'GPRM', 'Gulf Premier', 'مؤشر الخليج الأول'], 7790.4, 'GLF', 30, ({ instrument }) => instrument.marketID === 'PM'),
  plan(['GLF', 'GBNK', 'Gulf Banks', 'مؤشر بنوك الخليج'], 1612.5, 'GLF', 20, inSector(gulf, '40')),
  plan(['SND', 'SALL', 'Sands All Share', 'مؤشر الرمال العام'], 11842.6, 'SND', 80, on('SND'), true),
  plan(['SND', 'SBNK', 'Sands Banks', 'مؤشر بنوك الرمال'], 12410.1, 'SND', 20, inSector(['SND'], '40')),
  plan(['SND', 'SENR', 'Sands Energy', 'مؤشر طاقة الرمال'], 6120.9, 'SND', 15, inSector(['SND'], '10', '55')),
]; // prettier-ignore

/** Size of a company on its exchange, by what is traded of it in a day. */
export function turnoverOf({ model }: Listing): number {
  // Uses starting values, so the rank of a share does not change while the market runs. Sample
  // Bank comes to 250.5 * 5,100,000 = 1,277,550,000.
  return model.startPrice * model.dailyVolume;
}

export function indexListings(shares: readonly Listing[], today: number): Listing[] {
  // Sorts a copy, since `sort` works in place and the caller goes on to use its own array in the
  // original order.
  const bySize = [...shares].sort((one, other) => turnoverOf(other) - turnoverOf(one));
  return plans.map((index, number) => {
    // `filter` keeps the order by size, so the slice holds the largest matches: SMC2 gets the 40
    // biggest of the AMEX shares.
    const members = bySize.filter(index.has).slice(0, index.count);
    return list(
      exchangeOf(index.exchangeCode),
      today,
      {
        symbolCode: index.symbolCode,
        shortDesc: index.name,
        assetClass: AssetClassTypes.Index,
        instrumentType: InstrumentTypeCode.INDEX,
        tcl1: 6,
        tcl2: 0,
        companyNumber: 700 + number,
        decimalPlaces: 2, // screens write levels so, whatever the prices of the exchange have
        typeName: { EN: 'Index', AR: 'مؤشر' },
        extra: { constituentsExchange: index.constituentsExchange, isMainIndex: index.isMain ? '1' : '0' },
      },
      {
        source: { kind: 'index', members: members.map(member => member.instrument.key) },
        startPrice: index.startPrice,
        volatility: 0.008,
        dailyVolume: 0,
        dailyTrades: 0,
      },
    );
  });
}
