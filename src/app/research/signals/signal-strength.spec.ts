/*
 * Checks that `lastSignals` merges the two lists of a share and keeps one signal for each
 * indicator.
 */
import { SignalStrength, lastSignals } from './signal-strength';

describe('lastSignals', () => {
  it('tells what speaks for buying and what for selling, also where each has a record of its own', () => {
    const record = { exchangeCode: 'NSDQ', symbolCode: 'ACME', value: 1 };
    const signals = lastSignals({
      recentDailyBullishSignals: [{ ...record, buyIndicatorsLastSession: 'RSI', buyIndicatorsPrevSession: 'MACD' }],
      recentDailyBearishSignals: [{ ...record, sellIndicatorsLastSession: 'MACD,SMA' }],
    });
    // MACD spoke for buying in the session before but for selling in the last, so only the later
    // word remains. The order is that of the sessions, buying first.
    expect(signals).toEqual([
      { indicator: 'RSI', value: SignalStrength.BullishD1 },
      { indicator: 'MACD', value: SignalStrength.BearishD1 },
      { indicator: 'SMA', value: SignalStrength.BearishD1 },
    ]);
  });
});
