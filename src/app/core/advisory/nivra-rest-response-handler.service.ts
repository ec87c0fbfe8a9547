import { Injectable, inject } from '@angular/core';
import { AdvisoryAnswer } from '@protocol/services/advisory-answers';
import { readAdvisoryAnswer } from '@protocol/services/read-advisory-answer';
import { HttpAnswer } from '../connections/http-requests';
import { LoggerService } from '../logging/logger.service';

/** Turns what the advisory back end sends into answers. */
@Injectable({ providedIn: 'root' })
export class NivraRestResponseHandlerService {
  private readonly loggerService = inject(LoggerService);

  /** Nothing when the answer can't be read. */
  generateRovoResponse(response: HttpAnswer): AdvisoryAnswer | undefined {
    return this.processNivraResponse((response.data as { readonly response?: unknown } | null)?.response);
  }

  processNivraResponse(response: unknown): AdvisoryAnswer | undefined {
    try {
      return readAdvisoryAnswer(response);
    } catch (error) {
      const message = 'Error occurred while processing registration response';
      this.loggerService.logError(message, 'NivraRestResponseHandlerService', error);
      return undefined;
    }
  }
}
