import { OrderSides } from '@protocol/codes/orders';

/** Buying and buying back; everything else sells. */
export function isBuying(side: string): boolean {
  return side === (OrderSides.Buy as string) || side === (OrderSides.BuyToCover as string);
}
