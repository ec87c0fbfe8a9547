import { Injectable, inject } from '@angular/core';
import { TradeRequests } from '@protocol/trade/requests';
import { LoggerService } from '@app/core/logging/logger.service';
import { JsonFiles } from '@app/core/platform/json-files';
import { Change, ChangeOutcome } from '@app/stores/trading/submission/change';
import { QuestionPaperConfig, QuestionPaperItem, isQuestionPaper, riskScore } from './question-paper';

/** Reads the paper with the questions about risk, and has the brokerage work out the class from the answers. */
@Injectable({ providedIn: 'root' })
export class QuestionnaireService {
  private readonly jsonFiles = inject(JsonFiles);
  private readonly loggerService = inject(LoggerService);
  private readonly change = new Change({ refused: 'RISK_CLASS_NOT_SAVED', unknown: 'RISK_CLASS_UNKNOWN' });

  readonly isSaving = this.change.isSending;

  /** Rejects with false when there is no paper. */
  async getQuestionList(address: string): Promise<QuestionPaperConfig> {
    try {
      const questionPaper = await this.jsonFiles.read(address);
      if (isQuestionPaper(questionPaper)) return { questionPaper, sectionWiseQuestionnaire: false };
      throw new Error(`${address} holds no questions`);
    } catch (error) {
      this.loggerService.logError('The questions about risk can’t be loaded', 'QuestionnaireService', error);
      // eslint-disable-next-line @typescript-eslint/prefer-promise-reject-errors -- what callers expect
      return Promise.reject(false);
    }
  }

  getRiskScore(items: readonly QuestionPaperItem[]): number {
    return riskScore(items);
  }

  /** The brokerage maps the score to a class, which the customer's record then holds. */
  saveRiskAssessment(items: readonly QuestionPaperItem[]): Promise<ChangeOutcome | undefined> {
    return this.change.send(TradeRequests.StoreRiskClassUpdate, this.getRiskScore(items));
  }
}
