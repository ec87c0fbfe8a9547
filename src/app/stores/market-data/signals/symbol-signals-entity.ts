import { SignalRecord, SignalsSection } from '@protocol/price/research-records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { BaseEntity } from '../quotes/base-entity';

export const noSignals: Omit<SignalsSection, 'totalSignalCount'> = {
  recentDailyBullishSignals: [],
  recentDailyBearishSignals: [],
  recentHourlyBullishSignals: [],
  recentHourlyBearishSignals: [],
};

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
