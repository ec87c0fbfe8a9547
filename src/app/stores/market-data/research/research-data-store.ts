import { Injectable, inject } from '@angular/core';
import { Subject } from 'rxjs';
import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { CommonDataAnswer, PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { resetWithUserOrLanguage } from '../content-reset';
import { ResearchReportEntity } from './research-report-entity';

export interface ResearchData {
  /** How many reports match the request, on all its pages. */
  numberOfRecords: number;
  /** The reports of the pages received so far. */
  dataArray: ResearchReportEntity[];
}

/** The research reports that the user has asked for, page by page. */
@Injectable({ providedIn: 'root' })
export class ResearchDataStore {
  /** Emits after each answer. */
  readonly dataLoadedObserver = new Subject<boolean>();

  private readonly researchData: ResearchData = { numberOfRecords: 0, dataArray: [] };

  constructor() {
    inject(PriceAnswerHandlers).registerCommonDataHandler(CommonDataRequestKind.ResearchReports, answer => {
      this.processResearchReports(answer);
    });
    resetWithUserOrLanguage(() => {
      this.replace(0, []);
    });
  }

  /** Always the same object. */
  getResearchData(): ResearchData {
    return this.researchData;
  }

  /** The first page replaces the list, later ones go on with it. A failure leaves it as it is. */
  processResearchReports(answer: CommonDataAnswer<CommonDataRequestKind.ResearchReports>): void {
    const { RESEARCH = [], NOR = 0, PGI = 0, STC } = answer;
    const isEnd = STC === Number(PriceAnswerStatus.NoData);
    if (isEnd || STC === undefined || STC === Number(PriceAnswerStatus.Good)) {
      const reports = RESEARCH.map(record => new ResearchReportEntity(record));
      // An answer without reports names no page: there are none at all, or none behind those that are known.
      const known = PGI > 0 || (isEnd && NOR > 0) ? this.researchData.dataArray : [];
      this.replace(NOR, [...known, ...reports]);
    }
    this.dataLoadedObserver.next(true);
  }

  private replace(numberOfRecords: number, dataArray: ResearchReportEntity[]): void {
    Object.assign(this.researchData, { numberOfRecords, dataArray });
  }
}
