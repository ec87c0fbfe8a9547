import { OrderSides, isPurchase } from '@protocol/codes/orders';
import { roundAmount, sumOf } from './amounts';

/** An order for bonds or sukuk. */
export interface BondDeal {
  readonly side: OrderSides | undefined;
  /** The face amount. */
  readonly notional: number;
  /** In per cent of the face amount, without the interest. */
  readonly price: number;
  /** Built up since the last coupon, for 100 of the face amount. */
  readonly accruedInterest: number;
  /** Commission, taxes and duties; undefined until they are known. */
  readonly charges: readonly number[] | undefined;
}

/** What the order moves, in the money of the bond. */
export interface BondAmounts {
  readonly principal: number;
  readonly accruedInterest: number;
  /** Both together: what the bond itself costs, or brings. */
  readonly total: number;
  /** With what is charged; undefined until that is known. */
  readonly net: number | undefined;
}

/** Each amount is rounded once, as the brokerage books it, and sums add the rounded ones. */
export function bondAmounts(deal: BondDeal, decimals: number): BondAmounts {
  const { side, notional, price, charges } = deal;
  const partOf = (percent: number) => roundAmount((notional * percent) / 100, decimals);
  const [principal, accruedInterest] = [partOf(price), partOf(deal.accruedInterest)];
  const total = sumOf([principal, accruedInterest]);
  const sign = isPurchase(side) ? 1 : -1;
  const net = charges && sumOf([total, ...charges.map(charge => sign * roundAmount(charge, decimals))]);
  return { principal, accruedInterest, total, net };
}
