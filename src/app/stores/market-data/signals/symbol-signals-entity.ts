import { SignalRecord, SignalsSection } from '@protocol/price/research-records';
import { SymbolPair } from '@protocol/price/symbol-key';
import { watchFields } from '@app/core/live/watched-fields';
import { BaseEntity } from '../quotes/base-entity';

type SignalLists = Omit<SignalsSection, 'totalSignalCount'>;

const none: readonly SignalRecord[] = [];
const signalLists = (): SignalLists => ({
  recentDailyBullishSignals: none,
  recentDailyBearishSignals: none,
  recentHourlyBullishSignals: none,
  recentHourlyBearishSignals: none,
});

const SignalsBase = BaseEntity as abstract new () => BaseEntity & SignalLists;

/** What the indicators have said of one symbol lately. */
export class SymbolSignalsEntity extends SignalsBase {
  constructor([exchangeCode, symbolCode]: SymbolPair) {
    super();
    watchFields(this, signalLists());
    this.exchangeCode = exchangeCode;
    this.symbolCode = symbolCode;
  }
}
