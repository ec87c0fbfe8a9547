import { ResponseStatus, isSuccess } from '@protocol/codes/connections';
import { TradeRecord } from '@protocol/trade/data';
import { TradeAnswerHeader } from '@protocol/trade/envelope';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';

export interface TradeResponseHeader extends TradeAnswerHeader {
  /** The request that a REST answer belongs to; such an answer may have no group and type. */
  readonly responseType?: TradeRequests;
  /** Written here: there was no line on which the request could leave. */
  readonly isUnsent?: boolean;
}

/** One answer or push of the trade back end, under readable names. */
export class TradeResponse {
  readonly header: TradeResponseHeader;
  readonly data: TradeRecord;

  constructor({ header, data }: { readonly header: TradeResponseHeader; readonly data: TradeRecord }) {
    this.header = header;
    this.data = data;
  }
}

/** Whether the header says that the request was not carried out. Some write the status into the error code as well. */
export function isRefusal({ errorCode, rejectReason, responseStatus }: TradeResponseHeader): boolean {
  if (errorCode && errorCode !== Number(ResponseStatus.Success)) return true;
  return responseStatus === undefined ? !!rejectReason : !isSuccess(responseStatus);
}

/** The same type number means something else in another group, so both are always compared. */
export function isResponse({ header }: TradeResponse, group: TradeMetaGroups, type: number): boolean {
  return header.messageGroup === group && header.messageType === type;
}
