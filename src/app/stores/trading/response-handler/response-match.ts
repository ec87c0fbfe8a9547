import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeFieldName } from '@protocol/trade/tags';
import { TradeResponse } from '@app/core/trade/trade-response';

/** Answers of these types of a group, the REST answers to a request, or whatever holds a field. */
export type ResponseMatch =
  | { readonly group: TradeMetaGroups; readonly types: readonly number[] }
  | { readonly request: TradeRequests }
  | { readonly field: TradeFieldName };

export function matches(match: ResponseMatch, { header, data }: TradeResponse): boolean {
  if ('field' in match) return data[match.field] !== undefined && data[match.field] !== null;
  if ('request' in match) return header.responseType === match.request;
  return header.messageGroup === match.group && match.types.includes(header.messageType ?? 0);
}
