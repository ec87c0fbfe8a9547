import { Injectable } from '@angular/core';
import { isRecord } from '@protocol/json';
import { readHead } from '@protocol/price/answer';
import { CorporateActionWireRecord, corporateActionFields } from '@protocol/price/corporate-action-fields';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { ParsedPriceAnswer } from '../parsed-price-answer';

/** Makes price answers of what the search services send: their bodies lack the type and the token of the request. */
@Injectable({ providedIn: 'root' })
export class SearchApiResponseHandler {
  generateSearchServicesResponse(
    body: unknown,
    type: PriceMessageTypes,
    token: string | undefined,
    typedText?: string,
  ): ParsedPriceAnswer {
    if (!isRecord(body)) throw new Error('The search services sent no JSON object');
    const TKN = token === undefined ? {} : { TKN: splitToken(token, typedText) };
    return { ...readSections(readHead(body)), MT: type, ...TKN };
  }
}

function splitToken(token: string, typedText = ''): readonly string[] {
  const start = token.length - typedText.length;
  return typedText && token.endsWith(`|${typedText}`)
    ? [...token.slice(0, start - 1).split('|'), typedText]
    : token.split('|');
}

function readSections(body: object): object {
  if (!('CORP_ACT' in body) || !Array.isArray(body.CORP_ACT)) return body;
  return { ...body, CORP_ACT: (body.CORP_ACT as readonly CorporateActionWireRecord[]).map(readCorporateAction) };
}

function readCorporateAction(record: CorporateActionWireRecord): Readonly<Record<string, unknown>> {
  const names: Readonly<Record<string, string>> = corporateActionFields;
  return Object.fromEntries(Object.entries(record).map(([name, value]) => [names[name] ?? name, value]));
}
