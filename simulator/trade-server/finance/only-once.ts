import type { TradeAnswer, TradeHandler } from '../handlers';

const KEPT_ANSWERS = 1000;

/** Carries each request out once: whoever repeats it under the same id gets the same answer again. */
export function onlyOnce(handler: TradeHandler): TradeHandler {
  const answers = new Map<string, TradeAnswer | Promise<TradeAnswer>>();
  return (session, data, call) => {
    if (!call.clientRequestId) return handler(session, data, call);
    const key = `${session.userId} ${call.clientRequestId}`;
    const answer = answers.get(key) ?? handler(session, data, call);
    answers.set(key, answer);
    const [oldest] = answers.keys();
    if (answers.size > KEPT_ANSWERS && oldest !== undefined) answers.delete(oldest);
    return answer;
  };
}
