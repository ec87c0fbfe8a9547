import { AnalystRating, TrendStrength } from '@protocol/codes/research';
import { AnalystPeerRecord } from '@protocol/price/research-records';
import { RatioAverageLevel, RatiosAboveAverageCount } from '@app/constants/research-scores';

/** Points, or the empty text where there is nothing to judge by. */
export type Score = number | '';

/** A company beside its peers. */
export interface Peer extends Omit<AnalystPeerRecord, 'score'> {
  readonly name: string;
  /** The trend of its price, a `TrendStrength`. */
  readonly technical: AnalystPeerRecord['score'];
  readonly consensusScore: Score;
  readonly technicalScore: Score;
  /** How each ratio compares: above average is cheap, or pays well. */
  readonly valuationRatioTypePER: RatioAverageLevel | undefined;
  readonly valuationRatioTypePBR: RatioAverageLevel | undefined;
  readonly valuationRatioTypeDY: RatioAverageLevel | undefined;
  readonly valuationScore: Score;
  readonly valuationRatio: RatioAverageLevel;
  /** All points together, from 1 to 10. */
  readonly score: Score;
}

const LOWEST_SCORE = 1;
const { aboveAverage, withinAverage, belowAverage } = RatioAverageLevel;

const consensusPoints: Readonly<Record<number, number>> = {
  [AnalystRating.Strong_Buy]: 4,
  [AnalystRating.Buy]: 2,
  [AnalystRating.Hold]: 0,
  [AnalystRating.Sell]: 0,
  [AnalystRating.Strong_Sell]: 0,
};

const technicalPoints: Readonly<Record<number, number>> = {
  [TrendStrength.StrongBullish]: 4,
  [TrendStrength.Bullish]: 2,
  [TrendStrength.Neutral]: 0,
  [TrendStrength.Bearish]: 0,
  [TrendStrength.StrongBearish]: 0,
};

const valuationPoints: Readonly<Record<number, number>> = {
  [RatiosAboveAverageCount._3_RatiosAboveAverage]: 2,
  [RatiosAboveAverageCount._2_RatiosAboveAverage]: 2,
  [RatiosAboveAverageCount._1_RatiosAboveAverage]: 1,
  [RatiosAboveAverageCount._0_RatiosAboveAverage]: 0,
};

const { _0_RatiosAboveAverage } = RatiosAboveAverageCount;

export function scorePeer(record: AnalystPeerRecord): Peer {
  const { PERatio = 0, averagePER, perQ1, perQ2 } = record;
  const { PBRatio = 0, averagePBR, pbrQ1, pbrQ2 } = record;
  const { DY = 0, averageDY, dyQ1, dyQ2 } = record;
  const types = {
    valuationRatioTypePER: PERatio > 0 ? getvaluationRatioType(PERatio, averagePER, perQ1, perQ2) : undefined,
    valuationRatioTypePBR: PBRatio > 0 ? getvaluationRatioType(PBRatio, averagePBR, pbrQ1, pbrQ2) : undefined,
    valuationRatioTypeDY: getvaluationRatioType(DY, averageDY, dyQ1, dyQ2, true),
  };
  const consensusScore = getConsensusScore(record.consensus);
  const technicalScore = getTechncialScore(record.score);
  const valuationScore = getValuationScore(Object.values(types).filter(type => type === aboveAverage).length);
  return {
    ...record,
    ...types,
    name: nameOf(record),
    technical: record.score,
    consensusScore,
    technicalScore,
    valuationScore,
    valuationRatio: valuationScore === 2 ? aboveAverage : valuationScore === 1 ? withinAverage : belowAverage,
    score: totalOf(consensusScore, technicalScore, valuationScore),
  };
}

function nameOf({ name = '', symbolCode }: AnalystPeerRecord): string {
  return name === '' ? symbolCode : name;
}

export function getConsensusScore(consensus: AnalystPeerRecord['consensus']): Score {
  return pointsOf(consensusPoints, consensus);
}

export function getTechncialScore(trend: AnalystPeerRecord['score']): Score {
  return pointsOf(technicalPoints, trend);
}

export function getValuationScore(ratiosAboveAverage: number): Score {
  return pointsOf(valuationPoints, _0_RatiosAboveAverage - ratiosAboveAverage);
}

/**
 * Where a ratio stands among the peers: within the middle, between the quartiles, or on the good or the bad side of it.
 * A share with a low price for its earnings or its books is the better one, a yield should be high.
 */
export function getvaluationRatioType(
  value: number,
  average = 0,
  lowerQuartile = average,
  upperQuartile = average,
  isDividendYield = false,
): RatioAverageLevel {
  if (value >= lowerQuartile && value <= upperQuartile) return withinAverage;
  return value > upperQuartile === isDividendYield ? aboveAverage : belowAverage;
}

/** A value that no table knows has no points; neither has an empty one, which reads like 0. */
function pointsOf(table: Readonly<Record<number, number>>, value: number | string | null | undefined): Score {
  return value === '' || value === null || value === undefined ? '' : (table[Number(value)] ?? '');
}

function totalOf(...scores: readonly Score[]): Score {
  const points = scores.filter(score => score !== '');
  return points.length === scores.length
    ? Math.max(
        LOWEST_SCORE,
        points.reduce((sum, score) => sum + score, 0),
      )
    : '';
}
