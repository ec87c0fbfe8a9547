import { orderMessages, type OrderKind } from '@protocol/trade/order-messages';

export type RequestStep =
  | { readonly step: 'create'; readonly kind: OrderKind }
  | { readonly step: 'amend'; readonly kind: OrderKind }
  | { readonly step: 'cancel'; readonly kind: OrderKind };

const steps = new Map<number, RequestStep>();
for (const [name, messages] of Object.entries(orderMessages)) {
  const kind = name as OrderKind;
  const add = (type: number | undefined, step: RequestStep['step']): void => {
    if (type !== undefined && !steps.has(type)) steps.set(type, { step, kind });
  };
  for (const type of [messages.create, messages.topUp, messages.redeem]) add(type, 'create');
  add(messages.amend, 'amend');
  add(messages.cancel, 'cancel');
}

/** What a message type asks for; for amendments and cancellations the kind is only the first that uses the type. */
export function stepOf(type: number): RequestStep | undefined {
  return steps.get(type);
}
