import { TestBed } from '@angular/core/testing';
import { filter, firstValueFrom } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { readWritten } from '@protocol/price/written-values';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { NotificationTypes } from '@app/core/events/notification-types';
import { NotificationService } from '@app/core/events/notification.service';
import { PriceAuthHandlerService } from '@app/core/price/login/price-auth-handler.service';
import { PriceParameters } from '@app/core/price/price-parameters';
import { PriceService } from '@app/core/price/price.service';
import { DepthDataStore } from '@app/stores/market-data/depth/depth-data-store';
import { PriceMasterDataStore } from '@app/stores/market-data/master-data/price-master-data-store';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { TimeAndSalesDataStore } from '@app/stores/market-data/trades/time-and-sales-data-store';
import { BrokerageProcess } from './brokerage-process';

const { ShowAllLevels, ShowFiveLevels } = DepthDisplayLevels;
const { DepthByPriceAllRecords, DepthByPriceLimitedRecords, SnapshotSymbol } = PriceMessageTypes;

interface Level {
  readonly price: number;
  readonly quantity: number;
}

type Figures = Readonly<Record<string, unknown>>;

/** The brokerage's own figures of a symbol. */
export interface BrokerageFigures {
  readonly depth: { readonly bids: readonly Level[]; readonly asks: readonly Level[] };
  readonly trades: readonly { readonly sequence: number; readonly price: number; readonly quantity: number }[];
  readonly quote: Figures & { readonly lastTradePrice: number; readonly volume: number };
}

const exchangeFigures = ['marketDate', 'marketStatus', 'turnover', 'volume', 'trades', 'averageVolume5D'];

/** How many quotes of each exchange are followed: busy and quiet ones, and such as trade at any hour. */
const FOLLOWED: Readonly<Record<string, number>> = { GLF: 150, NSDQ: 250, NYSE: 60, BINANCE: 20, STFX: 20 };
const OPENED: Readonly<Record<string, number>> = { GLF: 5, NSDQ: 5 };

/** Takes the feeds of symbols, and compares what the stores make of them with the brokerage's own figures. */
export class FollowedMarket {
  private readonly depthStore = TestBed.inject(DepthDataStore);
  private readonly exchangeStore = TestBed.inject(ExchangeDataStore);
  private readonly priceService = TestBed.inject(PriceService);
  private readonly tradeStore = TestBed.inject(TimeAndSalesDataStore);

  constructor(
    private readonly brokerage: BrokerageProcess,
    /** Their quotes are followed. */
    private readonly symbols: readonly SymbolPair[],
    /** Those of them whose books and trades are followed as well. */
    private readonly openSymbols: readonly SymbolPair[],
  ) {
    this.take(SnapshotSymbol, { exgSyms: symbols });
    for (const exgSym of openSymbols) {
      this.depthStore.subscribeForStockUpdate(exgSym, true, ShowAllLevels);
      this.depthStore.subscribeForStockUpdate(exgSym, true, ShowFiveLevels);
      this.take(DepthByPriceAllRecords, { exgSym });
      this.take(DepthByPriceLimitedRecords, { exgSym });
      this.tradeStore.subscribeRealtimeTimeAndSales(true, exgSym);
    }
  }

  /** Follows five hundred quotes, and the books and trades of ten of them, once their definitions are there. */
  static async open(brokerage: BrokerageProcess): Promise<FollowedMarket> {
    const store = TestBed.inject(ExchangeDataStore);
    const first = (counts: Readonly<Record<string, number>>) =>
      Object.entries(counts).flatMap(([exchangeCode, count]) => {
        const defined = [...store.getOrAddExchange(exchangeCode).stockStore.values()].filter(
          stock => stock.isMetaLoaded,
        );
        if (defined.length < count) throw new Error(`${exchangeCode} has no more than ${defined.length} symbols`);
        return defined.slice(0, count).map(({ symbolCode }): SymbolPair => [exchangeCode, symbolCode]);
      });
    await firstValueFrom(TestBed.inject(PriceMasterDataStore).masterDataLoaded$.pipe(filter(({ TD }) => TD)));
    return new FollowedMarket(brokerage, first(FOLLOWED), first(OPENED));
  }

  /** Does what the shell does when the line is lost. */
  logInAgainWhenLost(): void {
    const logIn = () => TestBed.inject(PriceAuthHandlerService).authenticateConnection().subscribe();
    TestBed.inject(NotificationService).listen(NotificationTypes.FailedEstablishConnection, logIn, true);
  }

  /** One line an exchange whose totals, or a symbol whose quote, book or trades, are not the brokerage's. */
  async differences(): Promise<readonly string[]> {
    const exchanges = new Set(this.symbols.map(([exchangeCode]) => exchangeCode));
    const lines = await Promise.all([
      ...[...exchanges].map(exchange => this.exchangeDifferences(exchange)),
      ...this.symbols.map(exgSym => this.symbolDifferences(exgSym)),
    ]);
    return lines.flat();
  }

  private async exchangeDifferences(exchange: string): Promise<readonly string[]> {
    const figures = await this.brokerage.control<Figures>('read', { exchange });
    const expected = Object.fromEntries(exchangeFigures.map(name => [name, figures[name]]));
    return lineOf(exchange, [...differencesOf(this.exchangeStore.getOrAddExchange(exchange), expected)]);
  }

  private async symbolDifferences(exgSym: SymbolPair): Promise<readonly string[]> {
    const key = symbolKey(...exgSym);
    const figures = await this.brokerage.control<BrokerageFigures>('read', { symbol: key });
    const isOpen = this.openSymbols.some(open => symbolKey(...open) === key);
    return lineOf(key, [
      ...differencesOf(this.exchangeStore.getOrAddStock(exgSym), figures.quote),
      ...(isOpen ? this.bookDifferences(exgSym, figures) : []),
    ]);
  }

  private *bookDifferences(exgSym: SymbolPair, { depth, trades }: BrokerageFigures): Iterable<string> {
    for (const [level, rows] of [[ShowAllLevels, Infinity] as const, [ShowFiveLevels, 5] as const]) {
      const { displayPoints } = this.depthStore.getDepthByPriceSymbol(exgSym, level);
      for (const [side, levels] of [depth.bids, depth.asks].entries()) {
        const shown = displayPoints.flatMap(pair => pair[side as 0 | 1]).filter(({ depthQtyRaw }) => depthQtyRaw > 0);
        const own = textOf(shown.map(({ depthValueRaw, depthQtyRaw }) => [depthValueRaw, depthQtyRaw]));
        const expected = textOf(levels.slice(0, rows).map(({ price, quantity }) => [price, quantity]));
        if (own !== expected) yield `side ${side} of the book is ${own} for ${expected}`;
      }
    }
    const kept = this.tradeStore.getTimeAndSalesDataArray(exgSym).slice(0, trades.length).toReversed();
    const own = textOf(kept.map(trade => [trade.tradeSequence, trade.lastTradePrice, trade.lastQty]));
    const expected = textOf(trades.map(({ sequence, price, quantity }) => [sequence, price, quantity]));
    if (own !== expected) yield `trades are ${own} for ${expected}`;
  }

  private take(type: PriceMessageTypes, parameters: PriceParameters): void {
    this.priceService.sendToPrice(true, Channels.Price, parameters, type);
  }
}

function* differencesOf(entity: object, figures: Figures): Iterable<string> {
  for (const [name, sent] of Object.entries(figures)) {
    const value = typeof sent === 'string' || typeof sent === 'number' ? readWritten(name, sent) : sent;
    const own: unknown = Reflect.get(entity, name);
    if (own !== value) yield `${name} is ${String(own)} for ${String(value)}`;
  }
}

function lineOf(name: string, differences: readonly string[]): readonly string[] {
  return differences.length ? [`${name}: ${differences.join(', ')}`] : [];
}

function textOf(rows: readonly (readonly number[])[]): string {
  return rows.map(row => row.join(' ')).join('; ');
}
