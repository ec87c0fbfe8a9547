import { Injectable, inject, signal } from '@angular/core';
import { ColumnState } from 'ag-grid-community';
import { SymbolPair } from '@protocol/price/symbol-key';
import { SignalsRecord } from '@protocol/services/signals';
import { UserState } from '@auth/user-state';
import { TimeIntervals } from '@app/config/time-intervals';
import { LoggerService } from '@app/core/logging/logger.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { ReferenceDataService } from '@app/stores/market-data/quotes/reference-data.service';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { DataState } from '@app/widget-framework/data-state/data-state';
import { RequestRows } from '@app/widget-framework/grid/rows/infinite-rows';
import { SignalRow, signalRow } from './signal-row';
import { SignalService } from './signal.service';
import { SignalSortOrder, SignalsQuery, defaultCriteria } from './signal-vocabulary';

/** Signals per request. */
export const SIGNALS_PER_BLOCK = 50;
const CATEGORY = 'SignalsDashboard';

/** What the customer looks for among the signals of his markets. It lasts as long as his session. */
@Injectable({ providedIn: 'root' })
export class SignalsScreenerDataStore {
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly loggerService = inject(LoggerService);
  private readonly referenceDataService = inject(ReferenceDataService);
  private readonly signalService = inject(SignalService);
  private readonly userState = UserState.getInstance();

  /** His markets that the service covers, and whether they are known. */
  readonly applicableExchanges = signal<readonly string[]>([]);
  readonly state = signal<DataState>('awaited');
  readonly filterQuery = signal<SignalsQuery>(defaultCriteria([]));
  /** The sorting of the list, for the way back from one of its signals. */
  columnState: readonly ColumnState[] | undefined;
  /** The row of the signal that was opened last, for the same way back. */
  openedRow: number | undefined;
  private session = 0;

  constructor() {
    inject(SessionEndService).onEnd(() => {
      this.session++;
      this.state.set('awaited');
      this.applicableExchanges.set([]);
      this.columnState = undefined;
      this.openedRow = undefined;
      this.clearFilter();
    });
  }

  /** Finds out which markets there are signals for; true once that is known. */
  async loadInitialData(): Promise<boolean> {
    if (this.state() === 'there' || this.state() === 'none') return true;
    this.state.set('awaited');
    const { session } = this;
    const exchanges = await this.supportedExchanges();
    if (session !== this.session) return false;
    const covered = this.userState.nonVirtualExchangeList.filter(code => exchanges?.includes(code));
    this.applicableExchanges.set(covered);
    this.clearFilter();
    this.state.set(!exchanges ? 'failed' : covered.length ? 'there' : 'none');
    return !!exchanges;
  }

  clearFilter(): void {
    this.filterQuery.set(defaultCriteria(this.applicableExchanges()));
  }

  /** A block of the list, sorted by the service. What comes for a former query is dropped. */
  readonly requestRows: RequestRows<SignalRow> = async (startRow, endRow, [sort]) => {
    const query = this.filterQuery();
    const limit = endRow - startRow;
    try {
      const { records, properties } = await this.signalService.searchSignals({
        query,
        properties: {
          sortColumn: sort?.colId ?? 'identified',
          sortOrder: sort?.sort === 'desc' ? SignalSortOrder.Descending : SignalSortOrder.Ascending,
          page: endRow / limit,
          limit,
          mode: 'search',
        },
      });
      await this.knowSymbols(records);
      const data = records.map(record =>
        signalRow(record, this.exchangeDataStore.getOrAddStock([record.exchange, record.symbol])),
      );
      return { data, lastRow: properties.more ? -1 : startRow + data.length };
    } catch (error) {
      if (query !== this.filterQuery()) return { data: [], lastRow: 0 };
      this.loggerService.logError('Error while fetching signals filter data', CATEGORY, error);
      throw error;
    }
  };

  private async supportedExchanges(): Promise<readonly string[] | undefined> {
    try {
      return (await this.signalService.supportedExchanges()).exchanges;
    } catch (error) {
      this.loggerService.logError('The markets of the signals are not known', CATEGORY, error);
      return undefined;
    }
  }

  /** Waits a moment for the reference data of the symbols, so that names and decimals don't change on the screen. */
  private knowSymbols(records: readonly SignalsRecord[]): Promise<void> {
    const keys = new Map(records.map(({ exchange, symbol }) => [`${exchange}~${symbol}`, [exchange, symbol] as const]));
    const waits = [...keys.values()].map(pair => this.whenKnown(pair));
    const patience = new Promise<void>(resolve => setTimeout(resolve, TimeIntervals.TwoSeconds));
    return Promise.race([Promise.all(waits).then(() => undefined), patience]);
  }

  private whenKnown(pair: SymbolPair): Promise<StockEntity> {
    return new Promise(resolve => this.referenceDataService.whenLoaded(pair, resolve));
  }
}
