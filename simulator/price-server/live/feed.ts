import { PriceAnswerStatus } from '@protocol/price/answer';
import type { PriceRequest } from '@protocol/price/request';
import type { Listener } from './listener';

/** One group of live messages. */
export interface Feed {
  /** Message types of the requests that belong here. */
  readonly types: readonly number[];
  /** Answers with a fresh snapshot, also when the item was subscribed before. */
  subscribe(listener: Listener, request: PriceRequest): void;
  release(listener: Listener, request: PriceRequest): void;
  forget(listener: Listener): void;
}

/** Tells that there is nothing to send for an item: unknown, or not open to this customer. */
export function sendNoData(
  listener: Listener,
  type: number,
  item: { readonly SYM?: string; readonly EXG?: string },
): void {
  listener.send(JSON.stringify({ MT: type, ...item, STC: PriceAnswerStatus.NoData }), type);
}

export function splitList(text: string | undefined): string[] {
  return text ? text.split(',').filter(Boolean) : [];
}

/** An exchange code, or the code and a sub-market joined by a grave accent. */
export function readExchangeItem(item: string): {
  readonly exchangeCode: string;
  readonly marketID: string | undefined;
} {
  const [exchangeCode = '', marketID] = item.split('`');
  return { exchangeCode, marketID };
}
