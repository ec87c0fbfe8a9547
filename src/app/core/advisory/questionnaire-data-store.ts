import { Injectable, inject } from '@angular/core';
import { RovoRequestTypes } from '@protocol/services/advisory';
import { QuestionSectionRecord } from '@protocol/services/advisory-records';
import { SessionEndService } from '../events/session-end.service';
import { RiskClassDataStore } from './risk-class-data-store';
import { RovoService } from './rovo.service';

/** The question paper that tells the customer's risk class. */
@Injectable({ providedIn: 'root' })
export class QuestionnaireDataStore {
  private readonly riskClassDataStore = inject(RiskClassDataStore);
  private readonly rovoService = inject(RovoService);
  private questionPaper: readonly QuestionSectionRecord[] | undefined;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.clearStore();
    });
  }

  /** Nothing when the back end refuses it. */
  async getQuestionnaire(): Promise<readonly QuestionSectionRecord[] | undefined> {
    if (this.questionPaper) return this.questionPaper;
    const customerPaperId = await this.riskClassDataStore.getPaperId();
    if (customerPaperId === undefined) return undefined;
    const answer = await this.rovoService.sendToRovo(RovoRequestTypes.QuestionPaper, { customerPaperId });
    this.questionPaper = answer?.data.questionPaper;
    return this.questionPaper;
  }

  clearStore(): void {
    this.questionPaper = undefined;
  }
}
