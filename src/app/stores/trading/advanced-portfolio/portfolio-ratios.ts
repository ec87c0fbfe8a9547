import { BaseTradeEntity } from '../base-trade-entity';

/** Returns in per cent. */
export function performanceRatios() {
  return { moneyWeightedReturn: 0, timeWeightedReturn: 0, startingDate: '', endDate: '' };
}

const PerformanceBase = BaseTradeEntity as new () => BaseTradeEntity & ReturnType<typeof performanceRatios>;

/** How the portfolio did over a period. */
export class PortfolioPerformanceEntity extends PerformanceBase {
  constructor() {
    super();
    this.setValues(performanceRatios());
  }
}
