import { totalFees } from '../fees';
import { portion, type Minor } from '../money';
import type { BookedTrade } from '../state';

/** After the charges of the trade that has closed the position: what the customer has of it. */
export function resultOf({ closedQuantity, fees, quantity, realized }: BookedTrade): Minor {
  return realized - portion(totalFees(fees), closedQuantity, quantity);
}
