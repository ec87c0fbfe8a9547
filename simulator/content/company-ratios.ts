/*
 * Computes financial ratios for one company and sets each beside the average, lowest and highest
 * value among its industry. industryRatios first joins the companies with their figures, then
 * finds the requested one among them, then runs compare for every ratio of each category asked
 * for. The formulas sit in a table by category, so a new ratio needs only an entry there.
 */
import type { FinancialRatioRecord } from '@protocol/price/research-records';
import type { CompanyBook, CompanyFigures } from './company-figures';
import type { RatedCompany } from './company-peers';
import { rounded } from '../market/rounded';

const QUARTERS = 4;

interface Company extends RatedCompany {
  readonly figures: CompanyFigures;
}

type Ratio = (company: Company) => number;

const earnings = ({ figures }: Company) => figures.earningsPerShare * figures.shares;
const equity = ({ figures }: Company) => figures.assets - figures.liabilities;

/** Ratios by the category that asks for them; percentages in per cent, the dividend yield as a fraction. */
const ratioGroups: Readonly<Record<string, Readonly<Record<string, Ratio>>>> = {
  FR_VAL: {
    PER: ({ ratios }) => ratios.priceEarnings,
    PBR: ({ ratios }) => ratios.priceBook,
    DY: ({ ratios }) => ratios.dividendYield,
  },
  FR_PROF: {
    ROE: company => (earnings(company) / equity(company)) * 100,
    ROA: company => (earnings(company) / company.figures.assets) * 100,
    // Revenue is taken four times to stand beside earnings that are used unscaled: revenue 50 and
    // earnings 20 give 20 / 200 * 100 = 10.
    NET_MARGIN: company => (earnings(company) / (company.figures.revenue * QUARTERS)) * 100,
  },
  FR_FINSTRENGTH: {
    DEBT_TO_EQUITY: company => company.figures.liabilities / equity(company),
    DEBT_TO_ASSETS: ({ figures }) => figures.liabilities / figures.assets,
  },
  FR_LIQ: { CURRENT_RATIO: ({ figures }) => figures.assets / (figures.liabilities * 1.2) },
  FR_EFFI: { ASSET_TURNOVER: ({ figures }) => (figures.revenue * QUARTERS) / figures.assets },
  FR_GROW: { EXPECTED_GROWTH: ({ figures }) => figures.upside * 100 },
};

/** The ratios of a company beside those of its whole trade, for the categories asked for. */
export function industryRatios(
  companies: CompanyBook,
  industry: readonly RatedCompany[],
  companyKey: string,
  categories: readonly string[],
): Readonly<Record<string, readonly FinancialRatioRecord[]>> {
  // A company without figures drops out here, so it counts in no average; if it is the requested
  // one, the result is an empty record.
  const all = industry.flatMap(company => {
    const figures = companies.figuresOf(company.instrument);
    return figures ? [{ ...company, figures }] : [];
  });
  const own = all.find(({ instrument }) => instrument.key === companyKey);
  const groups = categories.flatMap(category => {
    // An unknown category yields no ratios and so gets no key in the result, rather than an empty
    // list.
    const ratios = Object.entries(ratioGroups[category] ?? {});
    return own && ratios.length ? [[category, ratios.map(([name, ratio]) => compare(name, ratio, own, all))]] : [];
  });
  return Object.fromEntries(groups) as Readonly<Record<string, readonly FinancialRatioRecord[]>>;
}

function compare(name: string, ratio: Ratio, own: Company, all: readonly Company[]): FinancialRatioRecord {
  // Only a PER of 0 or below is left out, and only from the average and the limits: 10, 20 and -5
  // average 15 between 10 and 20, while the company's own value still shows -5. With no value
  // left, all three become 0.
  const values = all.map(ratio).filter(value => value > 0 || name !== 'PER'); // nobody pays for losses
  return {
    ratio: name,
    value: rounded(ratio(own), 4),
    averageValue: rounded(values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length), 4),
    absoluteMinLimit: rounded(values.length ? Math.min(...values) : 0, 4),
    absoluteMaxLimit: rounded(values.length ? Math.max(...values) : 0, 4),
    drawChart: true,
  };
}
