/*
 * Fetches the signals of single symbols and keeps them in a store with one entry per symbol key.
 * The store calls ask, load awaits the service, and take files the status together with a function
 * that fills the entity.
 */
import { Injectable, inject } from '@angular/core';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { PriceAnswerStatus } from '@protocol/price/answer';
import { SignalsRecord } from '@protocol/services/signals';
import { TimeIntervals } from '@app/config/time-intervals';
import { LiveEntity } from '@app/core/live/live-entity';
import { LoggerService } from '@app/core/logging/logger.service';
import { AskedOnce } from '@app/stores/market-data/asked-once';
import { SignalService } from './signal.service';

const { Failed, Good, NoData } = PriceAnswerStatus;

export class ChartSignals extends LiveEntity {
  records: readonly SignalsRecord[] = [];
}

/** What the outside service has found in the charts of single symbols. */
@Injectable({ providedIn: 'root' })
export class SymbolSignals {
  private readonly loggerService = inject(LoggerService);
  private readonly signalService = inject(SignalService);
  readonly symbols = new AskedOnce({
    key: (pair: SymbolPair) => symbolKey(...pair),
    create: () => new ChartSignals(),
    // Nobody awaits this promise, so load has to turn a failure into a status itself.
    ask: (pair, key) => void this.load(pair, key),
    keepMs: TimeIntervals.FiveMinutes,
  });

  private async load(pair: SymbolPair, key: string): Promise<void> {
    try {
      const records = await this.signalService.signalsOf(pair);
      // An empty answer is filed as NoData and not as Good, so a symbol without signals differs
      // from one with some.
      this.symbols.take(key, Number(records.length ? Good : NoData), signals => (signals.records = records));
    } catch (error) {
      this.loggerService.logError(`The signals of ${key} have not come`, 'SymbolSignals', error);
      // The function does nothing, so a failure leaves the records as they are.
      this.symbols.take(key, Number(Failed), () => undefined);
    }
  }
}
