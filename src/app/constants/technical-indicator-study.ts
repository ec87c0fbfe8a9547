/** A study as the chart draws it. */
export interface ChartStudy {
  readonly type: string;
  /** A missing period is set from the strategy. */
  readonly inputs?: { readonly Period?: number; readonly Type?: 'exponential' | 'simple' };
  readonly params?: { readonly studyOverBoughtValue?: number; readonly studyOverSoldValue?: number };
}

/** The study that stands for each signal indicator. Copy an entry before setting its period. */
export const TechnicalIndicatorStudy = {
  ADX_MINUS: { type: 'ADX' },
  ADX_PLUS: { type: 'ADX' },
  BOLINGER: { type: 'Bollinger Bands' },
  CCI: { type: 'CCI' },
  CHI: { type: 'Chaikin Vol' },
  EMA: { type: 'ma', inputs: { Type: 'exponential' } },
  MACD: { type: 'macd' },
  MOM: { type: 'Momentum' },
  OBV: { type: 'On Bal Vol' },
  RSI: { type: 'rsi', inputs: { Period: 14 }, params: {} },
  SAR: { type: 'PSAR' },
  SMA: { type: 'ma', inputs: { Type: 'simple' } },
  WLR: { type: 'Williams %R' },
  VOLUME: { type: 'volume' },
} as const satisfies Readonly<Record<string, ChartStudy>>;
