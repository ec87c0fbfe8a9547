import { MarketStatus } from '@protocol/codes/market-data';
import { textOf } from '@protocol/json';

/** Start times ("HHmm" in UTC) of the states of a trading day, in the order of the day. */
export type MarketStates = ReadonlyMap<MarketStatus, string>;

/** By the code that the feed sends. `Default` is no state of the day. */
const stateNames: Readonly<Record<string, keyof typeof MarketStatus>> = {
  1: 'PreOpen',
  2: 'Open',
  3: 'Close',
  4: 'OverNight',
  5: 'PreClose',
};

/** A state that only a newer back end knows counts as none. */
export function readMarketState(code: number | string): MarketStatus {
  const name = stateNames[code];
  return name === undefined ? MarketStatus.Default : MarketStatus[name];
}

/** Reads the feed's table of state codes and times. In the United States an overnight session follows the day. */
export function readMarketStates(table: Readonly<Record<string, unknown>>, isUsExchange: boolean): MarketStates {
  const states = new Map<MarketStatus, string>();
  for (const [code, start] of Object.entries(table)) {
    const status = readMarketState(code);
    const time = textOf(start);
    if (status === MarketStatus.Default || !time) continue;
    if (!isUsExchange) states.set(status, time);
    else if (status !== MarketStatus.PreOpen) {
      states.set(status === MarketStatus.Close ? MarketStatus.OverNight : status, time);
    }
  }
  return new Map([...states].sort(([, first], [, second]) => (first < second ? -1 : Number(first > second))));
}

/** The state that begins next, today or tomorrow. */
export function findNextState(states: MarketStates, now: number): readonly [MarketStatus, string] | undefined {
  const time = new Date(now).toISOString().slice(11, 16).replace(':', '');
  const entries = [...states];
  return entries.find(([, start]) => start > time) ?? entries[0];
}

interface StateDisplay {
  readonly textKey: string;
  readonly colourClass: string;
}

const closed = { textKey: 'MARKET_CLOSED', colourClass: 'red-text' };

/** How screens show each state. */
export const marketStateDisplay: Readonly<Record<MarketStatus, StateDisplay>> = {
  [MarketStatus.Default]: closed,
  [MarketStatus.PreOpen]: { textKey: 'MARKET_PRE_OPEN', colourClass: 'blue-text' },
  [MarketStatus.Open]: { textKey: 'MARKET_OPEN', colourClass: 'green-text' },
  [MarketStatus.PreClose]: { textKey: 'MARKET_PRE_CLOSE', colourClass: 'blue-text' },
  [MarketStatus.Close]: closed,
  [MarketStatus.OverNight]: { textKey: 'MARKET_OVERNIGHT', colourClass: 'blue-text' },
};
