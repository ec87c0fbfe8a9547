import { SymbolSignalsEntity } from '@app/stores/market-data/signals/symbol-signals-entity';

/** What an indicator says, and whether it has said so in the last session or in the one before. */
export enum SignalStrength {
  BullishD1 = 1,
  BullishD2 = 2,
  BearishD1 = 3,
  BearishD2 = 4,
}

export function isBullish(strength: SignalStrength): boolean {
  return strength === SignalStrength.BullishD1 || strength === SignalStrength.BullishD2;
}

export interface IndicatorSignal {
  /** Code of the indicator. */
  readonly indicator: string;
  readonly value: SignalStrength;
}

const sessions = [
  ['buyIndicatorsLastSession', SignalStrength.BullishD1],
  ['sellIndicatorsLastSession', SignalStrength.BearishD1],
  ['buyIndicatorsPrevSession', SignalStrength.BullishD2],
  ['sellIndicatorsPrevSession', SignalStrength.BearishD2],
] as const;

/**
 * The last signal of each indicator on the days of a chart; one that has turned counts as what it says now. A share may
 * stand in both lists, with what speaks for buying in the one and for selling in the other.
 */
export function lastSignals({
  recentDailyBullishSignals: [bullish],
  recentDailyBearishSignals: [bearish],
}: Pick<SymbolSignalsEntity, 'recentDailyBullishSignals' | 'recentDailyBearishSignals'>): readonly IndicatorSignal[] {
  const found = new Map<string, IndicatorSignal>();
  for (const [session, value] of sessions) {
    for (const indicator of [bullish, bearish].flatMap(record => record?.[session]?.split(',') ?? [])) {
      if (indicator && !found.has(indicator)) found.set(indicator, { indicator, value });
    }
  }
  return [...found.values()];
}
