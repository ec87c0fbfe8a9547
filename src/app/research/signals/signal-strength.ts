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

/** The last signal of each indicator on the days of a chart; one that has turned counts as what it says now. */
export function lastSignals({
  recentDailyBullishSignals,
  recentDailyBearishSignals,
}: SymbolSignalsEntity): readonly IndicatorSignal[] {
  const [record] = [...recentDailyBullishSignals, ...recentDailyBearishSignals];
  if (!record) return [];
  const lists = [
    { codes: record.buyIndicatorsLastSession, value: SignalStrength.BullishD1 },
    { codes: record.sellIndicatorsLastSession, value: SignalStrength.BearishD1 },
    { codes: record.buyIndicatorsPrevSession, value: SignalStrength.BullishD2 },
    { codes: record.sellIndicatorsPrevSession, value: SignalStrength.BearishD2 },
  ];
  const found = new Map<string, IndicatorSignal>();
  for (const { codes, value } of lists) {
    for (const indicator of (codes ?? '').split(',')) {
      if (indicator && !found.has(indicator)) found.set(indicator, { indicator, value });
    }
  }
  return [...found.values()];
}
