import { groupBy } from '@app/core/collections/group-by';
import { generateKey } from '@app/core/formatting/keys';
import { HoldingEntity } from '../holdings/holding-entity';
import { percentageOf } from '../money/amounts';
import { Valuer, isCounted, isHeld, sumUp } from './holding-sums';

/** What a position adds to the gain or loss of a portfolio. */
export interface AttributionEntry {
  readonly symbol: string;
  readonly exchange: string;
  /** As customers know it: the code of an option tells them nothing. */
  readonly displaySymbol: string;
  readonly holdingType: HoldingEntity['holdingType'];
  readonly profitLoss: number;
  /** In per cent of what the whole portfolio has cost, so that the entries add up to its own percentage. */
  readonly profitLossPer: number;
}

/** One entry an instrument and side, in the order of the holdings. */
export function attribute(holdings: readonly HoldingEntity[], valueOf: Valuer): AttributionEntry[] {
  const held = holdings.filter(holding => isCounted(holding) && isHeld(holding));
  const { cost } = sumUp(held, valueOf);
  const positions = groupBy(held, ({ exchange, symbol, holdingType }) => generateKey(exchange, symbol, holdingType));
  return [...positions.values()].flatMap(([first, ...others]) => {
    if (!first) return [];
    const { exchange, symbol, displaySymbol, holdingType } = first;
    const { gain } = sumUp([first, ...others], valueOf);
    return { symbol, exchange, displaySymbol, holdingType, profitLoss: gain, profitLossPer: percentageOf(gain, cost) };
  });
}
