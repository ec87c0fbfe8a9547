import { HeldOption } from '@app/widget-framework/order-tickets/order-tickets.service';

/** What a window was opened with, or the address of a phone's view, which holds texts alone. */
export function readHeldOption(data: object): Readonly<Record<keyof HeldOption, string>> {
  const given = data as Partial<Record<keyof HeldOption, string | number>>;
  const read = (name: keyof HeldOption) => String(given[name] ?? '');
  return {
    exchangeCode: read('exchangeCode'),
    symbolCode: read('symbolCode'),
    securityAccountNumber: read('securityAccountNumber'),
    holdingType: read('holdingType'),
    strategyId: read('strategyId'),
  };
}
