/*
 * Answers requests for reference data: records of single symbols, and whole segments chosen by the
 * token. Texts come in the language of the asker, which is handed down to the record builders.
 * Exchange segments take a path of their own, because they depend on the exchanges in the request
 * as well as on the segment codes.
 */
import type { PriceRequest } from '@protocol/price/request';
import type { ReferenceData } from '../../reference-data/reference-data';
import { symbolRecord } from '../../reference-data/symbol-record';
import type { Language } from '../../reference-data/text';
import { splitList } from '../live/feed';
import { failure, MetaHandler, nothingFound, Sections } from './meta-handler';

/** What the client knows of each symbol, by name. */
export function symbolMeta({ market }: ReferenceData): MetaHandler {
  return (request, { language }) => {
    const instruments = splitList(request.SYM).map(key => market.instruments.get(key));
    const records = instruments.filter(each => each !== undefined).map(each => symbolRecord(each, language));
    return records.length > 0 ? { SYMS: records } : nothingFound;
  };
}

/** Whole segments. The first part of the token says which kind. */
export function marketMeta(reference: ReferenceData): MetaHandler {
  return (request, { language }) => {
    // "EXCH|7" gives "EXCH"; a request without a token gives undefined and ends in the failure
    // below.
    const kind = request.TKN?.split('|')[0];
    if (kind === 'EXCH') return exchangeSegments(reference, request, language);
    if (kind !== 'SYS' && kind !== 'TREND') return failure('Unknown kind of segments');
    const segments: Record<string, unknown> = {};
    for (const code of splitList(request.SEG)) segments[code] = reference.segment(code, language);
    return segments;
  };
}

function exchangeSegments(reference: ReferenceData, request: PriceRequest, language: Language): Sections {
  // Unknown exchange codes are dropped, yet `TD` is still answered when none is left.
  const known = splitList(request.EXG).filter(code => reference.market.exchangeCodes.includes(code));
  return splitList(request.SEG).includes('TD') ? { TD: reference.definitions(known, language) } : nothingFound;
}
