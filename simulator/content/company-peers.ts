import { SpecialExchangeCode } from '@protocol/codes/market-data';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import type { CompanyBook, CompanyRatios } from './company-figures';
import { sharesOf } from './shares';

const MOST_PEERS = 8;
const NIGHT_EXCHANGE: string = SpecialExchangeCode.USON;

export interface RatedCompany {
  readonly instrument: Instrument;
  readonly ratios: CompanyRatios;
}

/** Companies of the same trade in the same country, with the company itself. */
export function industryOf(market: Market, companies: CompanyBook, company: Instrument): readonly RatedCompany[] {
  // At night the same shares are traded once more.
  const exchangeCodes = market.exchangeCodes.filter(code => code !== NIGHT_EXCHANGE);
  return sharesOf(market, exchangeCodes)
    .filter(({ country, sectorCode }) => country === company.country && sectorCode === company.sectorCode)
    .flatMap(instrument => {
      const quote = market.quote(instrument.key);
      const ratios = quote && companies.ratiosOf(instrument, quote);
      return ratios ? [{ instrument, ratios }] : [];
    });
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
