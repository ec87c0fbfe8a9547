import { totalFees } from '../fees';
import { portion, type Minor } from '../money';
import type { BookedTrade } from '../state';

/** What the customer has of a position that he closed: after the charges of opening and of closing it. */
export function resultOf({ closedCharges = 0, closedQuantity, fees, quantity, realized }: BookedTrade): Minor {
  return realized - closedCharges - portion(totalFees(fees), closedQuantity, quantity);
}
