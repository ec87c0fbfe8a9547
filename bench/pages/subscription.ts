import { FieldFrameReader } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { writePriceRequest } from '@protocol/price/request';
import { Quote } from './columns';

interface Frame {
  readonly HED?: string;
  readonly DAT?: string;
}

/** Subscribes quotes and hands over what each frame changes. */
export function subscribeQuotes(address: string, symbolKeys: readonly string[], apply: (quote: Quote) => void): void {
  const reader = new FieldFrameReader();
  const socket = new WebSocket(address);
  socket.addEventListener('open', () => {
    socket.send(writePriceRequest(PriceMessageTypes.SnapshotSymbol, { subscribe: true, syms: symbolKeys }));
  });
  socket.addEventListener('message', (event: MessageEvent<string>) => {
    const frame = JSON.parse(event.data) as Frame;
    if (frame.HED && frame.DAT) apply(reader.read(frame.HED, frame.DAT) as unknown as Quote);
  });
}
