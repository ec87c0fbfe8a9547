import { SpecialExchangeCode } from '@protocol/codes/market-data';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import type { CompanyBook, CompanyRatios } from './company-figures';
import { lacks } from './company-gaps';
import { sharesOf } from './shares';

const MOST_PEERS = 8;
const NIGHT_EXCHANGE: string = SpecialExchangeCode.USON;

export interface RatedCompany {
  readonly instrument: Instrument;
  readonly ratios: CompanyRatios;
}

/** Companies of the same trade in the same country, with the company itself. Some have no peers. */
export function industryOf(market: Market, companies: CompanyBook, company: Instrument): readonly RatedCompany[] {
  // At night the same shares are traded once more.
  const isAlone = lacks(company.key, 'peers');
  const exchangeCodes = market.exchangeCodes.filter(code => code !== NIGHT_EXCHANGE);
  return sharesOf(market, exchangeCodes)
    .filter(({ country, sectorCode }) => country === company.country && sectorCode === company.sectorCode)
    .filter(instrument => instrument === company || !(isAlone || lacks(instrument.key, 'peers')))
    .flatMap(instrument => {
      const ratios = companies.ratiosOf(instrument);
      return ratios ? [{ instrument, ratios }] : [];
    });
}

export interface Spread {
  readonly average: number;
  /** Between the quartiles lies half of the values. */
  readonly lower: number;
  readonly upper: number;
}

/** How a ratio spreads over a trade. Nobody pays for losses: prices of companies that make them don't count. */
export function spreadOf(industry: readonly RatedCompany[], name: keyof CompanyRatios): Spread {
  const values = industry.map(({ ratios }) => ratios[name]).filter(value => value > 0 || name !== 'priceEarnings');
  const sorted = values.toSorted((one, other) => one - other);
  const at = (part: number) => sorted[Math.floor((sorted.length - 1) * part)] ?? 0;
  const average = values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
  return { average: Number(average.toFixed(4)), lower: at(0.25), upper: at(0.75) };
}

/** The companies of its trade whose size comes nearest. */
export function peersOf(industry: readonly RatedCompany[], company: Instrument): readonly RatedCompany[] {
  const own = industry.find(({ instrument }) => instrument === company)?.ratios.marketValue ?? 0;
  const distance = ({ ratios }: RatedCompany) => Math.abs(Math.log(ratios.marketValue / Math.max(1, own)));
  return industry
    .filter(({ instrument }) => instrument !== company)
    .toSorted((one, other) => distance(one) - distance(other))
    .slice(0, MOST_PEERS);
}
