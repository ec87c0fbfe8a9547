import type { Wording } from '../server/wording';
import { tersePrice, tersePriceAnswer } from './terse-price';
import { terseTrade, terseTradeAnswer } from './terse-trade';

/**
 * A brokerage that says no more than it must: answers without the id of their request, numbers for texts, optional fields left
 * out, lists in another order. Whoever understands it relies on nothing that another brokerage may leave out.
 */
export const TERSE: Wording = {
  frames: (channel, frame) => (channel === 'Trade' || channel === 'TradePush' ? terseTrade(frame) : tersePrice(frame)),
  answer: (path, answer) =>
    path.startsWith('/trade-api/') ? terseTradeAnswer(answer) : tersePriceAnswer(path, answer),
};
