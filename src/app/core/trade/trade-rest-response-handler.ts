import { Injectable, inject } from '@angular/core';
import { LoggerService } from '../logging/logger.service';
import { httpFailure } from './http-failure';
import { TradeProtocolParser } from './trade-protocol-parser';
import { TradeResponse } from './trade-response';

const CATEGORY = 'TradeRestResponseHandler';

/** An HTTP answer whose body holds the envelope as `response`. */
export interface TradeRestAnswer {
  readonly data: unknown;
}

/** Reads the answers of REST requests that are envelopes, as those to logins are. */
@Injectable({ providedIn: 'root' })
export class TradeRestResponseHandler {
  private readonly loggerService = inject(LoggerService);
  private readonly parser = new TradeProtocolParser(this.loggerService);

  /** Nothing when the request failed or its answer can't be read; the log says why. */
  async generateTradeResponse(request: Promise<TradeRestAnswer>): Promise<TradeResponse | undefined> {
    try {
      return this.processTradeResponse(await request);
    } catch (error) {
      this.loggerService.logError('Error occurred while getting trade response', CATEGORY, httpFailure(error));
      return undefined;
    }
  }

  processTradeResponse({ data }: TradeRestAnswer): TradeResponse | undefined {
    try {
      return this.parser.processAjaxTradeResponse((data as { readonly response?: unknown } | null)?.response);
    } catch (error) {
      this.loggerService.logError('Error occurred while processing trade response', CATEGORY, error);
      return undefined;
    }
  }
}
