/*
 * Opens a socket to the feed, asks for the symbols and passes decoded frames to the callbacks. The
 * message type decides the path: snapshots go to takeQuote, other frames to takeBook.
 */
import { DepthRow, readDepthFrame } from '@protocol/price/depth-frame';
import { readFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { writePriceRequest } from '@protocol/price/request';
import { Quote } from './columns';

interface Frame {
  readonly MT: PriceMessageTypes;
  readonly HED?: string;
  readonly DAT?: string;
}

/** Subscribes quotes, and books where someone takes them, and hands over what each frame changes. */
export function subscribe(
  address: string,
  syms: readonly string[],
  takeQuote: (quote: Quote) => void,
  takeBook?: (rows: readonly DepthRow[]) => void,
): void {
  const socket = new WebSocket(address);
  // A socket that is still connecting throws on send, so the requests wait for this event.
  socket.addEventListener('open', () => {
    // Books are asked for only if there is a callback for them.
    const types = [PriceMessageTypes.SnapshotSymbol, ...(takeBook ? [PriceMessageTypes.DepthByPriceAllRecords] : [])];
    for (const type of types) socket.send(writePriceRequest(type, { subscribe: true, syms }));
  });
  socket.addEventListener('message', (event: MessageEvent<string>) => {
    const { MT, HED, DAT } = JSON.parse(event.data) as Frame;
    // Frames that lack a header or data, or have an empty one, carry nothing to decode.
    if (!HED || !DAT) return;
    if (MT === PriceMessageTypes.SnapshotSymbol) takeQuote(readFieldFrame(HED, DAT) as unknown as Quote);
    else takeBook?.(readDepthFrame(HED, DAT).rows);
  });
}
