import { ResearchRecord } from '@protocol/price/research-records';
import { BaseEntity } from '../quotes/base-entity';

const ReportBase = BaseEntity as abstract new () => BaseEntity & Omit<ResearchRecord, 'exchangeCode' | 'symbolCode'>;

/** A research report in the list of the research screen. */
export class ResearchReportEntity extends ReportBase {
  /** Its document is open; set by the screen, which then wakes the row. */
  isHighlighted = false;

  constructor(record: ResearchRecord) {
    super();
    this.setValues(record);
  }
}
