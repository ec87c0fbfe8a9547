import { Injectable, inject } from '@angular/core';
import { CommonDataTokens } from '@protocol/codes/common-data';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { buildPriceRequest, splitSymbolRequest } from '@protocol/price/request';
import { CacheCategory } from '../cache/cache-category';
import { CacheService } from '../cache/cache.service';
import { DataService } from '../connections/data.service';
import { feedItems } from './feed-items';
import { PriceAnswerHandlers } from './price-answer-handlers';
import { PriceParameters } from './price-parameters';
import { PriceRequestGenerator } from './price-request-generator';
import { SymbolMetaRequests } from './symbol-meta-requests';

/** News grow old faster than the entries of the device. */
const NEWS_SEGMENT = 'NEWS';

/** One-time requests on the reference-data channel. What the device still knows is not asked for again. */
@Injectable({ providedIn: 'root' })
export class ReferenceDataRequests {
  private readonly answerHandlers = inject(PriceAnswerHandlers);
  private readonly cacheService = inject(CacheService);
  private readonly dataService = inject(DataService);
  private readonly symbolMetaRequests = inject(SymbolMetaRequests);
  private readonly generator = PriceRequestGenerator.getInstance();

  request(type: PriceMessageTypes, parameters: PriceParameters, language: string): void {
    if (type === PriceMessageTypes.SymbolMeta) {
      this.symbolMetaRequests.request(feedItems(parameters), parameters.token ?? CommonDataTokens.Default, language);
      return;
    }
    for (const each of splitSymbolRequest(parameters)) this.send(type, withToken(type, each), language);
  }

  private send(type: PriceMessageTypes, parameters: PriceParameters, language: string): void {
    const data = this.generator.generateRequest(buildPriceRequest(type, parameters, language));
    const request = { channel: Channels.PriceMeta, data };
    const { token, kind } = parameters;
    if (kind !== undefined) this.answerHandlers.noteQuestion(token ?? '', kind);
    if (token && isKeptOnDevice(type, parameters)) {
      this.cacheService.get({ token, category: CacheCategory.CachedRequests, data: request, lan: language });
      return;
    }
    // Preferences that left late could replace newer ones; whoever saves them tries again.
    this.dataService.sendToWs({ ...request, mustNotWait: type === PriceMessageTypes.SavePreferences });
  }
}

/** The answer is stored under its token, so the token tells all pages of a symbol apart. */
function withToken(type: PriceMessageTypes, parameters: PriceParameters): PriceParameters {
  if (type !== PriceMessageTypes.FDPages || parameters.token) return parameters;
  const { syms = [], segs = [], pgi = 0 } = parameters;
  const token = ['fd', syms.join(','), segs.join(','), pgi].join('|');
  return { ...parameters, token };
}

function isKeptOnDevice(type: PriceMessageTypes, { segs, token }: PriceParameters): boolean {
  if (type === PriceMessageTypes.FDPages) return !segs?.includes(NEWS_SEGMENT);
  return type === PriceMessageTypes.CommonDataRequest && token === CommonDataTokens.newsCountryList;
}
