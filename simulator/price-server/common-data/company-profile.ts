/*
 * Answers with the descriptive data of one company, such as name, country, sector, shares and
 * listing date. Names and identifiers come from the instrument and the share count from the
 * company book. The number of employees, the listing date and the industry group are derived here,
 * from the shares, the symbol key and the sector table.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { CompanyOverviewRecord } from '@protocol/price/research-records';
import { wireDate } from '../../accounts/times';
import { SeededRandom } from '../../clock/random';
import type { CompanyBook } from '../../content/company-figures';
import { lacks } from '../../content/company-gaps';
import type { SymbolKey } from '../../market/instrument';
import type { Market } from '../../market/market';
import { industryGroups } from '../../reference-data/tables/sectors';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

/**
 * A company with 8,000,000 shares gets 100 employees; fewer than 40,000 shares round to 0.
 */
const SHARES_AN_EMPLOYEE = 80_000;
const DAY_MS = 86_400_000;
const FIRST_LISTING = Date.UTC(1972, 0, 3);
const LAST_LISTING = Date.UTC(2018, 11, 28);
const random = new SeededRandom(1602);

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
      ipoDate: listingDate(instrument.key),
      financialYearEnd: 12,
      employeeTotal: Math.round(figures.shares / SHARES_AN_EMPLOYEE),
      webURL: `https://${symbolCode.toLowerCase()}.example`,
    };
    return { STC: PriceAnswerStatus.Good, OVERVIEW };
  };
}

/**
 * The handler reads this only when a request arrives, so it may stand below the function.
 * `replace` changes only the first match, so a text can hold the placeholder just once.
 */
const DESCRIPTIONS = {
  EN: '|NAME| serves customers in many countries.',
  AR: '|NAME| تخدم عملاءها في بلدان كثيرة.',
} as const;

/** Before all prices that are known. */
function listingDate(key: SymbolKey): string {
  // Draws a whole day number, not milliseconds, so the date falls on midnight UTC; the first
  // possible day is number 732. Forking by key ties the draw to the symbol.
  const day = random.fork(key).integer(FIRST_LISTING / DAY_MS, LAST_LISTING / DAY_MS);
  return lacks(key, 'listingDate') ? '' : wireDate(day * DAY_MS);
}

/** The first industry of the sector: symbols name only their sector. */
function groupOf(sectorCode: string): string | undefined {
  // The table's order matters, since the first group of the section is taken. A sector without a
  // group, or with a code that is not text, gives undefined.
  const group = industryGroups.find(({ section }) => section === sectorCode);
  return typeof group?.['code'] === 'string' ? group['code'] : undefined;
}
