/*
 * Builds the research sections for one share: opinions, price target, news sentiment, technical
 * score, peers and ratios. The handler finds the instrument and its figures, compares it with its
 * industry, and returns the sections whose names the request lists. Peer records and the share's
 * own sections go through the same opinion and indicator functions, so a company is judged alike
 * in both places.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { AnalystPeerRecord, AnalystSections } from '@protocol/price/research-records';
import { wireTime } from '../../accounts/times';
import type { Clock } from '../../clock/clock';
import { analystOpinion, newsSentiment, priceTarget, sentimentHistory } from '../../content/analyst-opinions';
import type { CompanyBook } from '../../content/company-figures';
import { industryOf, peersOf, RatedCompany, spreadOf } from '../../content/company-peers';
import { industryRatios } from '../../content/company-ratios';
import { indicatorsOf, trendStrength } from '../../content/indicators';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import type { Language } from '../../reference-data/text';
import { MetaHandler, nothingFound, textsOf } from '../meta/meta-handler';

const DAY_MS = 86_400_000;
/**
 * Categories that have no content here. When asked for, they are answered with an empty list
 * instead of being left out.
 */
const emptyCategories = ['EARNINGS', 'REC', 'UD'];

/** What analysts, news and indicators say of a share, for the categories asked for. */
export function analystAnswers(clock: Clock, market: Market, companies: CompanyBook): MetaHandler {
  return (request, { language }) => {
    const instrument = market.instruments.get(request.SYM ?? '');
    const figures = instrument && companies.figuresOf(instrument);
    // Covers both an unknown symbol and an instrument for which the company book has no figures.
    if (!figures) return nothingFound;
    const categories = textsOf(request.APM?.['CAT']);
    // A whole day number counted from 1970 in UTC. Multiplying it by DAY_MS gives midnight, so the
    // opinions are dated to the start of the day three days back.
    const today = Math.floor(clock.now() / DAY_MS);
    const industry = industryOf(market, companies, instrument);
    const toPeer = peerRecord(market, companies, industry, language);
    // The keys must equal the category names of the request, because the filter below compares
    // them directly. The sections are built before that filter runs, so a category nobody asked
    // for still costs its calculation.
    const sections = {
      ...opinionSections(market, instrument, figures.upside, wireTime((today - 3) * DAY_MS)),
      ...newsSections(instrument, today),
      TECH: technicalView(market, instrument),
      PEERS: peersOf(industry, instrument).map(toPeer),
      ...industryRatios(companies, industry, instrument.key, categories),
    };
    const asked = Object.entries(sections).filter(([category]) => categories.includes(category));
    // The footer with the company count is sent whatever categories were asked for.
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
  instrument: Instrument,
  upside: number,
  updated: string,
): Pick<AnalystSections, 'ANALYST_VIEW' | 'LSR' | 'PT'> {
  const { view, recommendation } = analystOpinion(instrument.key, upside);
  // Without a quote the target is worked out from a price of 0.
  const target = priceTarget(instrument, market.quote(instrument.key)?.lastTradePrice ?? 0, upside);
  // The view takes only the first eight characters of the time, which are the date, while the
  // target keeps all of it. If there is no target, PT is missing from the answer.
  return {
    ANALYST_VIEW: { ...view, consensusLastUpdated: updated.slice(0, 8) },
    LSR: recommendation,
    ...(target && { PT: { ...target, lastUpdatedDate: updated } }),
  };
}

function newsSections(instrument: Instrument, today: number): AnalystSections {
  // One history feeds both sections, so the current sentiment and its past come from the same
  // data.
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
  industry: readonly RatedCompany[],
  language: Language,
): (peer: RatedCompany) => AnalystPeerRecord {
  // The spreads are worked out once for the industry and then copied into each peer's record,
  // which is why this function returns another one. In the names below, Q1 is the lower bound and
  // Q2 the upper.
  const earnings = spreadOf(industry, 'priceEarnings');
  const books = spreadOf(industry, 'priceBook');
  const yields = spreadOf(industry, 'dividendYield');
  const spreads = {
    averagePER: earnings.average,
    perQ1: earnings.lower,
    perQ2: earnings.upper,
    averagePBR: books.average,
    pbrQ1: books.lower,
    pbrQ2: books.upper,
    averageDY: yields.average,
    dyQ1: yields.lower,
    dyQ2: yields.upper,
  };
  // A peer without figures is rated with an upside of 0.
  return ({ instrument, ratios }) => ({
    exchangeCode: instrument.exchangeCode,
    symbolCode: instrument.symbolCode,
    name: instrument.shortDesc[language],
    consensus: analystOpinion(instrument.key, companies.figuresOf(instrument)?.upside ?? 0).view.consensus ?? '',
    score: technicalView(market, instrument)?.score[0]?.score,
    PERatio: ratios.priceEarnings,
    PBRatio: ratios.priceBook,
    DY: ratios.dividendYield,
    ...spreads,
  });
}
