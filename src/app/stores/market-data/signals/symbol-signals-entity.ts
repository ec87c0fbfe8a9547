import { recordsIn } from '@protocol/price/answer-sections';
import { SignalRecord, SignalsSection } from '@protocol/price/research-records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';

/** A list that is left out is empty: what it held has ended. */
export function readSignals(section: Partial<SignalsSection> = {}): Omit<SignalsSection, 'totalSignalCount'> {
  return {
    recentDailyBullishSignals: recordsIn(section.recentDailyBullishSignals),
    recentDailyBearishSignals: recordsIn(section.recentDailyBearishSignals),
    recentHourlyBullishSignals: recordsIn(section.recentHourlyBullishSignals),
    recentHourlyBearishSignals: recordsIn(section.recentHourlyBearishSignals),
  };
}

/** What the indicators have said of one symbol lately. */
export class SymbolSignalsEntity extends BaseEntity implements Omit<SignalsSection, 'totalSignalCount'> {
  recentDailyBullishSignals: readonly SignalRecord[] = [];
  recentDailyBearishSignals: readonly SignalRecord[] = [];
  recentHourlyBullishSignals: readonly SignalRecord[] = [];
  recentHourlyBearishSignals: readonly SignalRecord[] = [];

  constructor([exchangeCode, symbolCode]: SymbolPair) {
    super();
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
  }
}
