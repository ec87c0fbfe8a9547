import { HttpErrorResponse } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { isRecord } from '@protocol/json';
import { LoggerService } from '../logging/logger.service';
import { httpFailure } from './http-failure';
import { TradeProtocolParser } from './trade-protocol-parser';
import { TradeResponse } from './trade-response';

const CATEGORY = 'TradeRestResponseHandler';

/** An HTTP answer whose body holds an envelope. */
export interface TradeRestAnswer {
  readonly data: unknown;
}

/** Reads the answers of REST requests that are envelopes, as those to logins are. */
@Injectable({ providedIn: 'root' })
export class TradeRestResponseHandler {
  private readonly loggerService = inject(LoggerService);
  private readonly parser = new TradeProtocolParser(this.loggerService);

  /** Nothing when there is no answer that can be read; the log says why. A login may be refused by the HTTP status, too. */
  async generateTradeResponse(request: Promise<TradeRestAnswer>): Promise<TradeResponse | undefined> {
    try {
      return this.processTradeResponse(await request);
    } catch (error) {
      this.loggerService.logError('Error occurred while getting trade response', CATEGORY, httpFailure(error));
      const refusal: unknown = error instanceof HttpErrorResponse ? error.error : undefined;
      return isRecord(refusal) ? this.processTradeResponse({ data: refusal }) : undefined;
    }
  }

  processTradeResponse({ data }: TradeRestAnswer): TradeResponse | undefined {
    try {
      return this.parser.processAjaxTradeResponse(data);
    } catch (error) {
      this.loggerService.logError('Error occurred while processing trade response', CATEGORY, error);
      return undefined;
    }
  }
}
