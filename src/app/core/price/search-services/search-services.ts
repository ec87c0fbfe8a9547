import { Injectable, inject } from '@angular/core';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { ConfigService } from '../../configuration/config.service';
import { DataService } from '../../connections/data.service';
import { SessionEndedError } from '../../connections/http-requests';
import { LoggerService } from '../../logging/logger.service';
import { markInitialPreferences } from '../initial-preferences';
import { ParsedPriceAnswer } from '../parsed-price-answer';
import { PriceParameters } from '../price-parameters';
import { StreamingUtilService } from '../streaming-util.service';
import { SearchApiResponseHandler } from './search-api-response-handler';
import { SearchApiRestRequestHandler } from './search-api-rest-request-handler';
import { SearchServicesRequest, searchServicesRequests } from './search-services-request';

/** Asks the HTTP services of the price side and leads their answers to where those of the sockets go. */
@Injectable({ providedIn: 'root' })
export class SearchServices {
  private readonly configService = inject(ConfigService);
  private readonly dataService = inject(DataService);
  private readonly loggerService = inject(LoggerService);
  private readonly searchApiRestRequestHandler = inject(SearchApiRestRequestHandler);
  private readonly searchApiResponseHandler = inject(SearchApiResponseHandler);
  private readonly restResponses = inject(StreamingUtilService).getRestResponseStream();

  async request(type: PriceMessageTypes, parameters: PriceParameters, language: string): Promise<void> {
    const header = this.searchApiRestRequestHandler.genearteRequestHeader(language);
    const request = searchServicesRequests[type]?.(parameters, header);
    if (!request) throw new Error(`The search services don't answer ${type}`);
    try {
      await this.send(request, type);
    } catch (error) {
      if (error instanceof SessionEndedError) return;
      this.loggerService.logWarning(`${request.urlPath} failed`, 'SearchServices', error);
      this.publish(this.createFailure(request, type, parameters.operation));
    }
  }

  /** Publishes the answer and gives it to the caller as well. Rejects when there is no good one. */
  async send(request: SearchServicesRequest, type: PriceMessageTypes): Promise<ParsedPriceAnswer> {
    const { methord = 'GET', TKN, restBody, nonAuthRequest, typedText } = request;
    const { data } = await this.dataService.sendAjaxRequest({
      url: this.addressOf(request),
      method: methord,
      headers: this.searchApiRestRequestHandler.generateApiQueryHeaders(),
      body: restBody && JSON.stringify(restBody),
      MT: type,
      TKN: TKN ?? null,
      nonAuthRequest,
    });
    const answer = this.searchApiResponseHandler.generateSearchServicesResponse(data, type, TKN, typedText);
    this.publish(answer);
    return answer;
  }

  private publish(answer: ParsedPriceAnswer): void {
    const isPreferences = answer.MT === PriceMessageTypes.SavePreferences;
    this.restResponses.next(isPreferences ? { data: markInitialPreferences(answer) } : [answer]);
  }

  /** Somebody waits for the answer, so that there will be none is an answer too; `path` marks that of a save. */
  private createFailure({ TKN, typedText }: SearchServicesRequest, type: PriceMessageTypes, path?: string) {
    const body = { STC: PriceAnswerStatus.Failed, ...(path ? { path } : {}) };
    return this.searchApiResponseHandler.generateSearchServicesResponse(body, type, TKN, typedText);
  }

  private addressOf({ connUrl, urlPath, queryParams = {} }: SearchServicesRequest): string {
    const base = (connUrl ?? this.configService.searchServicesUrl).replace(/\/$/, '');
    if (!base) throw new Error('There are no search services');
    const query = new URLSearchParams();
    for (const [name, value] of Object.entries(queryParams)) {
      if (value !== undefined && value !== '') query.set(name, String(value));
    }
    return query.size ? `${base}/${urlPath}?${query}` : `${base}/${urlPath}`;
  }
}
