import { ResearchRecord } from '@protocol/price/research-records';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';

const ReportBase = BaseEntity as abstract new () => BaseEntity & Omit<ResearchRecord, 'exchangeCode' | 'symbolCode'>;

/** A research report in the list of the research screen. */
export class ResearchReportEntity extends ReportBase {
  /** Its document is open; set by the screen. */
  declare isHighlighted: boolean;

  constructor(record: ResearchRecord) {
    super();
    watchFields(this, { isHighlighted: false });
    this.setValues(record);
  }
}
