import { CommonDataRequestKind } from '@protocol/codes/common-data';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

/** Requests for everything else: the kind chooses who answers, and the answer repeats it. */
export function commonData(handlers: ReadonlyMap<CommonDataRequestKind, MetaHandler>): MetaHandler {
  return (request, asker) => {
    const kind = Number(request.TYP) as CommonDataRequestKind;
    const sections = handlers.get(kind)?.(request, asker) ?? nothingFound;
    // News lists come as a backlog, which has no kinds.
    return sections['MT'] === PriceMessageTypes.NewsBackLog ? sections : { TYP: kind, ...sections };
  };
}
