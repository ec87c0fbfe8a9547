export enum AnalystRatingRank {
  Strong_Sell = 1,
  Sell = 2,
  Hold = 3,
  Buy = 4,
  Strong_Buy = 5,
}

export enum PerformanceVsMarket {
  outPerform = 'OUT_PERFORM',
  neutral = 'NEUTRAL',
  underPerform = 'UNDER_PERFORM',
}

export enum SentimentScore {
  Bullish = 5,
  Neutral = 3,
  Bearish = 1,
}

export enum Sentiment {
  Bullish = 'BULLISH',
  Neutral = 'NEUTRAL',
  Bearish = 'BEARISH',
}

export enum RatioAverageLevel {
  belowAverage = 'BELOW_AVERAGE',
  withinAverage = 'WITHIN_AVERAGE',
  aboveAverage = 'ABOVE_AVERAGE',
}

export enum RatiosAboveAverageCount {
  _3_RatiosAboveAverage = 1,
  _2_RatiosAboveAverage = 2,
  _1_RatiosAboveAverage = 3,
  _0_RatiosAboveAverage = 4,
}
