import { BaseTradeEntity } from '../base-trade-entity';

export function holdingRatios() {
  return {
    portfolioPER: 0,
    portfolioPBR: 0,
    /** A fraction, as the exchange's. */
    portfolioDY: 0,
    exchangePER: 0,
    exchangePBR: 0,
    exchangeDY: 0,
  };
}

const RatioBase = BaseTradeEntity as new () => BaseTradeEntity & ReturnType<typeof holdingRatios>;

/** How what is held is valued, beside the median of an exchange. */
export class PortfolioRatioEntity extends RatioBase {
  constructor() {
    super();
    this.setValues(holdingRatios());
  }
}

/** Returns in per cent. */
export function performanceRatios() {
  return { moneyWeightedReturn: 0, timeWeightedReturn: 0, indexRatio: 0, startingDate: '', endDate: '' };
}

const PerformanceBase = BaseTradeEntity as new () => BaseTradeEntity & ReturnType<typeof performanceRatios>;

/** How the portfolio and an index did over the same period. */
export class PortfolioPerformanceEntity extends PerformanceBase {
  constructor() {
    super();
    this.setValues(performanceRatios());
  }
}
