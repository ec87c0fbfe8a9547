import { inject } from '@angular/core';
import { recordsIn } from '@protocol/price/answer-sections';
import { DayValueRecord } from '@protocol/price/records';
import { TradeRecord } from '@protocol/trade/data';
import { PortfolioDataUpdateEvent } from '@app/constants/portfolio';
import { FrameBatch } from '@app/core/live/frame-batch';
import { signalFields } from '@app/core/platform/signal-fields';
import { BaseTradeEntity } from '../base-trade-entity';
import { portfolioFields } from '../portfolio/portfolio-fields';
import { advancedPortfolioFields } from './advanced-portfolio-fields';
import { PortfolioPerformanceEntity, performanceRatios } from './portfolio-ratios';
import { TransactionSummaryEntity, transactionFigures } from './transaction-summary-entity';
import { UpdateNotices } from './update-notices';

const Event = PortfolioDataUpdateEvent;

const storeFields = () => ({ ...portfolioFields(), ...advancedPortfolioFields() });

/**
 * How the portfolio has done beside the market. The trade back end knows the portfolio, the price back end indices; each
 * answer brings its part up to date.
 */
export abstract class PortfolioPerformanceData extends signalFields(storeFields) {
  // One object each, which screens show as it is
  readonly transactionSummary = new TransactionSummaryEntity();
  readonly performanceRatio = new PortfolioPerformanceEntity();

  protected readonly notices = new UpdateNotices();
  private readonly frameBatch = inject(FrameBatch);

  updateTransactionSummary(data: TradeRecord): void {
    this.fill(this.transactionSummary, { ...transactionFigures(), ...data });
  }

  updatePerformanceRatio(data: TradeRecord): void {
    this.fill(this.performanceRatio, { ...performanceRatios(), ...data });
    this.notices.send(Event.performanceRatioDataUpdated, true);
  }

  /** Takes the returns of the portfolio, or of the accounts that are compared with an index. */
  updatePerformanceChart({ performanceList }: TradeRecord, list: PerformanceListName): void {
    this[list] = recordsIn<DayValueRecord>(performanceList);
    this.notices.send(Event.performanceChartDataUpdated, true);
  }

  protected resetFields(): void {
    Object.assign(this, storeFields());
    this.fill(this.transactionSummary, transactionFigures());
    this.fill(this.performanceRatio, performanceRatios());
    this.notices.forget();
  }

  private fill(entity: BaseTradeEntity, values: object): void {
    entity.setValues(values);
    this.frameBatch.add(entity);
  }
}

export type PerformanceListName = 'perfomanceChartDataList' | 'perfomanceChartDataListTrade';
