import { Injector } from '@angular/core';
import { Observable, Subject } from 'rxjs';
import { StoreProfileType } from '@protocol/codes/instruments';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { UserSettings } from '@app/config/user-settings';
import { isolatePercentages } from '@app/core/formatting/isolate';
import { FrameBatch } from '@app/core/live/frame-batch';
import { BaseEntity } from '@app/stores/market-data/quotes/base-entity';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';

/** Columns of the store's screener as properties; which of them a row has depends on the request. */
interface StoreRowFields {
  readonly symbolDesc?: string;
  /** What kind of product it is, in words. */
  readonly tcl2Desc?: string;
  readonly tcl3Desc?: string;
  readonly manager?: string;
  readonly currency?: string;
  readonly price?: number;
  /** Fractions: 0.05 is 5 %. */
  readonly return1Y?: number;
  readonly stdDev1Y?: number;
  /** Per cent. */
  readonly perChg3M?: number;
  readonly sharpe?: number | string;
  readonly aum?: number;
  readonly minInvest?: number;
  readonly riskClass?: number | string;
  readonly goal?: number | string;
  readonly strategyStyle?: number | string;
  /** "YYYYMMDDHHmmss" */
  readonly maturity?: string;
  readonly nextCallDate?: string;
  readonly issueSize?: number;
  readonly couponRate?: number;
  readonly ytm?: number;
  readonly devYield?: number;
  readonly fractional?: boolean | number;
  readonly buySettle?: string;
  readonly sellSettle?: string;
  readonly decimals?: number;
}

/** Days come as numbers, so that the screener can compare them. */
const dayColumns = ['_maturity', '_nextCallDate'];
/** These two say what kind of product it is, under the names that all screens use. */
const renamedColumns: Readonly<Record<string, string>> = { _tcl1: 'level1Type', _tcl2: 'level2Type' };

const RowBase = BaseEntity as abstract new () => BaseEntity & StoreRowFields;

/** A product in the lists of the investment store. There is one entity a product, however many lists show it. */
export class StoreWatchListEntity extends RowBase {
  exchange = '';
  symbol = '';
  /** A `StoreProfileType`, as `level2Type`. */
  level1Type = 0;
  level2Type = 0;

  readonly #exchangeDataStore: ExchangeDataStore;
  readonly #frameBatch: FrameBatch;
  #updatedValues?: Subject<this>;

  constructor(injector: Injector, values: object = {}) {
    super();
    this.#exchangeDataStore = injector.get(ExchangeDataStore);
    this.#frameBatch = injector.get(FrameBatch);
    this.setValues(values);
  }

  /** The symbol key; grids match their rows by it. */
  get exgStock(): SymbolKey {
    return symbolKey(this.exchange, this.symbol);
  }

  /** What the rest of the application knows of the product. */
  get stock(): StockEntity {
    return this.#exchangeDataStore.getOrAddStock([this.exchange, this.symbol]);
  }

  /** The live quote of an ETF, which is traded on an exchange like a share. */
  get stockObject(): StockEntity | undefined {
    return Number(this.level2Type) === Number(StoreProfileType.exchangeTradedFunds) ? this.stock : undefined;
  }

  /** For tables, whose rows are drawn again with them. */
  get shownEntities(): readonly StockEntity[] {
    return this.stockObject ? [this.stockObject] : [];
  }

  get isin(): string {
    return this.stock.isin;
  }

  get decimalPlaces(): number {
    const { isMetaLoaded, decimalPlaces } = this.stock;
    return this.decimals ?? (isMetaLoaded ? decimalPlaces : UserSettings.marketData.defaultDecimalPlaces);
  }

  get strategy(): number | string | undefined {
    return this.strategyStyle;
  }

  get displayBuySettle(): string | undefined {
    return this.buySettle;
  }

  get displaySellSettle(): string | undefined {
    return this.sellSettle;
  }

  getUpdatedValues(): Observable<this> {
    return (this.#updatedValues ??= new Subject());
  }

  /** Takes a row of an answer as well, whose columns begin with "_". */
  override setValues(row: object): void {
    const { _isin: _ofStock, ...columns } = row as Readonly<Record<string, unknown>>;
    const values = Object.entries(columns).map(([name, value]) => [
      renamedColumns[name] ?? name.replace(/^_/, ''),
      readColumn(name, value),
    ]);
    super.setValues(Object.fromEntries(values) as object);
    this.exchangeCode = this.exchange;
    this.symbolCode = this.symbol;
    this.#frameBatch.add(this);
    this.#updatedValues?.next(this);
  }
}

function readColumn(name: string, value: unknown): unknown {
  if (typeof value === 'string') return isolatePercentages(value);
  return typeof value === 'number' && dayColumns.includes(name) ? String(value) : value;
}
