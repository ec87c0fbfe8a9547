/*
 * Compares the first two dot-separated parts of the customisation, so "CVP.EGY.X" gets the
 * Egyptian request and "CVP.KWT.X" the common one.
 */
import { TradeRequests } from '@protocol/trade/requests';

/** Brokerages in Egypt answer another request. */
export function closedPositionsRequest(customisation: string) {
  const isEgyptian = customisation.split('.').slice(0, 2).join('.') === 'CVP.EGY';
  return isEgyptian ? TradeRequests.EgyClosedPositions : TradeRequests.ClosedPositions;
}
