import { PriceAnswerStatus } from '@protocol/price/answer';
import type { AnalystPeerRecord, AnalystSections } from '@protocol/price/research-records';
import { wireTime } from '../../accounts/times';
import type { Clock } from '../../clock/clock';
import { analystOpinion, newsSentiment, priceTarget, sentimentHistory } from '../../content/analyst-opinions';
import type { CompanyBook, CompanyRatios } from '../../content/company-figures';
import { industryOf, peersOf, RatedCompany } from '../../content/company-peers';
import { industryRatios } from '../../content/company-ratios';
import { indicatorsOf, trendStrength } from '../../content/indicators';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';

const DAY_MS = 86_400_000;
const emptyCategories = ['EARNINGS', 'REC', 'UD'];

/** What analysts, news and indicators say of a share, for the categories asked for. */
export function analystAnswers(clock: Clock, market: Market, companies: CompanyBook): MetaHandler {
  return request => {
    const instrument = market.instruments.get(request.SYM ?? '');
    const figures = instrument && companies.figuresOf(instrument);
    if (!figures) return nothingFound;
    const categories = textsOf(request.APM?.['CAT']);
    const today = Math.floor(clock.now() / DAY_MS);
    const industry = industryOf(market, companies, instrument);
    const sections = {
      ...opinionSections(market, instrument, figures.upside, wireTime((today - 3) * DAY_MS)),
      ...newsSections(instrument, today),
      TECH: technicalView(market, instrument),
      PEERS: peersOf(industry, instrument).map(peer => peerRecord(market, companies, peer, industry)),
      ...industryRatios(companies, industry, instrument.key, categories),
    };
    const asked = Object.entries(sections).filter(([category]) => categories.includes(category));
    return {
      STC: PriceAnswerStatus.Good,
      ...Object.fromEntries(asked),
      ...Object.fromEntries(emptyCategories.filter(each => categories.includes(each)).map(each => [each, []])),
      frGrowthFooter: [{ companyCount: industry.length }],
    };
  };
}

function opinionSections(
  market: Market,
  { key, decimalPlaces }: Instrument,
  upside: number,
  updated: string,
): Pick<AnalystSections, 'ANALYST_VIEW' | 'LSR' | 'PT'> {
  const { view, recommendation } = analystOpinion(key, upside);
  const price = market.quote(key)?.lastTradePrice ?? 0;
  return {
    ANALYST_VIEW: { ...view, consensusLastUpdated: updated.slice(0, 8) },
    LSR: recommendation,
    PT: { ...priceTarget(key, price, upside, decimalPlaces), lastUpdatedDate: updated },
  };
}

function newsSections(instrument: Instrument, today: number): AnalystSections {
  const history = sentimentHistory(instrument, today);
  return { NEWS_SENTIMENT: newsSentiment(instrument, history), NEWS_SENTIMENT_HISTORY: history };
}

function technicalView(market: Market, { key }: Instrument): AnalystSections['TECH'] {
  const indicators = indicatorsOf(market.dayBars(key).map(({ close }) => close));
  return { score: [{ score: trendStrength(indicators), scoreStatement: '' }], indicators };
}

function peerRecord(
  market: Market,
  companies: CompanyBook,
  { instrument, ratios }: RatedCompany,
  industry: readonly RatedCompany[],
): AnalystPeerRecord {
  const { exchangeCode, symbolCode, key, shortDesc } = instrument;
  const spread = (read: (ratios: CompanyRatios) => number) => spreadOf(industry.map(company => read(company.ratios)));
  const earnings = spread(({ priceEarnings }) => priceEarnings);
  const books = spread(({ priceBook }) => priceBook);
  const yields = spread(({ dividendYield }) => dividendYield);
  return {
    exchangeCode,
    symbolCode,
    name: shortDesc.EN,
    consensus: analystOpinion(key, companies.figuresOf(instrument)?.upside ?? 0).view.consensus,
    score: trendStrength(indicatorsOf(market.dayBars(key).map(({ close }) => close))),
    PERatio: ratios.priceEarnings,
    averagePER: earnings.average,
    perQ1: earnings.lower,
    perQ2: earnings.upper,
    PBRatio: ratios.priceBook,
    averagePBR: books.average,
    pbrQ1: books.lower,
    pbrQ2: books.upper,
    DY: ratios.dividendYield,
    averageDY: yields.average,
    dyQ1: yields.lower,
    dyQ2: yields.upper,
  };
}

/** The average and the quartiles between which half of the values lie. */
function spreadOf(values: readonly number[]): { average: number; lower: number; upper: number } {
  const sorted = values.toSorted((one, other) => one - other);
  const at = (part: number) => sorted[Math.floor((sorted.length - 1) * part)] ?? 0;
  const average = values.reduce((sum, value) => sum + value, 0) / Math.max(1, values.length);
  return { average: Number(average.toFixed(2)), lower: at(0.25), upper: at(0.75) };
}
