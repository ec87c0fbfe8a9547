import { PriceAnswerStatus } from '@protocol/price/answer';
import type { CompanyOverviewRecord } from '@protocol/price/research-records';
import type { CompanyBook } from '../../content/company-figures';
import type { Market } from '../../market/market';
import { industryGroups } from '../../reference-data/tables/sectors';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

const SHARES_AN_EMPLOYEE = 80_000;

/** Who a company is. */
export function companyProfile(market: Market, companies: CompanyBook): MetaHandler {
  return (request, { language }) => {
    const instrument = market.instruments.get(request.SYM ?? '');
    const figures = instrument && companies.figuresOf(instrument);
    if (!figures) return nothingFound;
    const { country, isin, longDesc, sectorCode, symbolCode } = instrument;
    const OVERVIEW: CompanyOverviewRecord = {
      name: longDesc[language],
      country,
      description: DESCRIPTIONS[language].replace('|NAME|', instrument.shortDesc[language]),
      gicsl1: sectorCode,
      gicsl2: groupOf(sectorCode),
      isin,
      logoUrl: '',
      shareOutstanding: figures.shares,
      cusip: '',
      sedol: '',
      ipoDate: '',
      financialYearEnd: 12,
      employeeTotal: Math.round(figures.shares / SHARES_AN_EMPLOYEE),
      webURL: `https://${symbolCode.toLowerCase()}.example`,
    };
    return { STC: PriceAnswerStatus.Good, OVERVIEW };
  };
}

const DESCRIPTIONS = {
  EN: '|NAME| serves customers in many countries.',
  AR: '|NAME| تخدم عملاءها في بلدان كثيرة.',
} as const;

/** The first industry of the sector: symbols name only their sector. */
function groupOf(sectorCode: string): string | undefined {
  const group = industryGroups.find(({ section }) => section === sectorCode);
  return typeof group?.['code'] === 'string' ? group['code'] : undefined;
}
