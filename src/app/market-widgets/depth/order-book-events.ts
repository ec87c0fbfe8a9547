/** What the views of an order book tell the widget around them. */
export enum OrderBookEventType {
  PrefUpdated = 'PrefUpdated',
}

export interface OrderBookEvent {
  readonly type: OrderBookEventType;
}
