import { isPurchase, type OrderSides } from '@protocol/codes/orders';

/** Whether a side, as it came over the wire, buys or buys back; everything else sells. */
export function isBuying(side: string): boolean {
  return isPurchase(side as OrderSides);
}
