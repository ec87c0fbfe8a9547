import { Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';
import { Channels } from '@protocol/codes/connections';
import { DepthFrame, readDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolPair, readSymbolKey } from '@protocol/price/symbol-key';
import { DepthDisplayLevels } from '@app/constants/depth-display-levels';
import { generateKey } from '@app/core/formatting/keys';
import { FrameBatch } from '@app/core/live/frame-batch';
import { FeedStarts } from '@app/core/price/feed-starts';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandlers } from '@app/core/price/price-answer-handlers';
import { PriceService } from '@app/core/price/price.service';
import { SessionEndService } from '@app/core/events/session-end.service';
import { EntityServices } from '../quotes/entity-services';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { DepthDisplayEntity } from './depth-display-entity';
import { DepthView, depthViews } from './depth-views';

/** One blank row stands for a book that has not arrived; a book without orders has none. */
const ROWS_AT_START = 1;

export interface DepthNotice {
  readonly mt: PriceMessageTypes;
  readonly exgSym: SymbolPair;
}

type DepthTables = Record<string, DepthDisplayEntity | undefined>;

/** Keeps the books of symbols. A screen asks for its table first; what arrives for a table that nobody asked for is dropped. */
@Injectable({ providedIn: 'root' })
export class DepthDataStore {
  /** Emits with each message, whether or not somebody has its table. Templates read the table through `live()`. */
  readonly dataStoreUpdateNotify = new Subject<DepthNotice>();
  depthPriceStore: DepthTables = {};
  depthOrderStore: DepthTables = {};

  private readonly entityServices = inject(EntityServices);
  private readonly exchangeDataStore = inject(ExchangeDataStore);
  private readonly frameBatch = inject(FrameBatch);
  private readonly priceService = inject(PriceService);
  /** Their next message begins a book: what they still show may be gone. */
  private readonly begun = new Set<DepthDisplayEntity>();

  constructor() {
    inject(PriceAnswerHandlers).registerPriceHandler([...depthViews.keys()], answer => {
      this.updateDepthPriceModel(answer);
    });
    inject(FeedStarts)
      .starts.pipe(takeUntilDestroyed())
      .subscribe(({ type, items }) => {
        for (const item of items) this.noteStart(type, item);
      });
    inject(SessionEndService).onEnd(() => {
      this.depthPriceStore = {};
      this.depthOrderStore = {};
    });
  }

  getDepthByPriceSymbol(exgSym: SymbolPair, level: DepthDisplayLevels): DepthDisplayEntity {
    return (this.depthPriceStore[generateKey(exgSym, level)] ??= this.createDepthDisplayEntity(exgSym, ROWS_AT_START));
  }

  getDepthByOrderSymbol(exgSym: SymbolPair, level: DepthDisplayLevels): DepthDisplayEntity {
    return (this.depthOrderStore[generateKey(exgSym, level)] ??= this.createDepthDisplayEntity(exgSym, ROWS_AT_START));
  }

  createDepthDisplayEntity(exgSym: SymbolPair, rows: number): DepthDisplayEntity {
    return new DepthDisplayEntity(exgSym, rows, () => this.exchangeDataStore.getOrAddStock(exgSym));
  }

  /** Prepares the table and lets it follow the best bid and offer of the symbol, until the result is called. */
  subscribeForStockUpdate(exgSym: SymbolPair, isByPrice: boolean, level: DepthDisplayLevels): () => void {
    const table = isByPrice ? this.getDepthByPriceSymbol(exgSym, level) : this.getDepthByOrderSymbol(exgSym, level);
    if (!this.entityServices.isUsExchange(exgSym[0])) return () => undefined;
    const takeQuotes = (isWanted: boolean) => {
      this.priceService.sendToPrice(isWanted, Channels.Price, { exgSyms: [exgSym] }, PriceMessageTypes.SnapshotSymbol);
    };
    const updates = this.exchangeDataStore.getOrAddStock(exgSym).bidOfferUpdatedObserver$.subscribe(() => {
      this.updateMrketDepthForL1Update(table);
    });
    takeQuotes(true);
    return () => {
      if (updates.closed) return;
      updates.unsubscribe();
      takeQuotes(false);
    };
  }

  /** Applies a message of the feed. A value that is no number ends it; the rows before it stay applied. */
  updateDepthPriceModel(message: ParsedPriceAnswer): void {
    const mt = Number(message.MT) as PriceMessageTypes;
    const view = depthViews.get(mt);
    if (!view) return;
    const { exchangeCode, symbolCode, rows, unreadable } = readMessage(message);
    const exgSym: SymbolPair = [exchangeCode, symbolCode];
    const table = this.findTable(view, exgSym);
    if (table && (this.begun.delete(table) || (rows.length === 0 && unreadable === undefined))) table.clear();
    for (const row of rows) table?.processMarketDepthRecord(row);
    if (unreadable !== undefined) throw new Error(`A value of the depth is no number: ${unreadable}`);
    if (table) {
      table.processMarketDepthReset();
      this.updateMrketDepthForL1Update(table);
    }
    this.dataStoreUpdateNotify.next({ mt, exgSym });
  }

  /** Where the United States trade in many places, the best prices of all of them stand above the book of one. */
  updateMrketDepthForL1Update(table: DepthDisplayEntity): void {
    const { exchangeCode, symbolCode } = table;
    if (this.entityServices.isUsExchange(exchangeCode)) {
      table.takeQuote(this.exchangeDataStore.getOrAddStock([exchangeCode, symbolCode]));
    }
    this.frameBatch.add(table);
  }

  private noteStart(type: PriceMessageTypes, item: string): void {
    const [view, exgSym] = [depthViews.get(type), readSymbolKey(item)];
    const table = view && exgSym && this.findTable(view, exgSym);
    if (table) this.begun.add(table);
  }

  private findTable({ isByPrice, level }: DepthView, exgSym: SymbolPair): DepthDisplayEntity | undefined {
    return (isByPrice ? this.depthPriceStore : this.depthOrderStore)[generateKey(exgSym, level)];
  }
}

/** A symbol without a book is answered by its name alone. */
function readMessage({ HED, DAT, SYM }: ParsedPriceAnswer): DepthFrame {
  if (typeof HED === 'string' && typeof DAT === 'string') return readDepthFrame(HED, DAT);
  const [exchangeCode = '', symbolCode = ''] = readSymbolKey(String(SYM)) ?? [];
  return { exchangeCode, symbolCode, rows: [] };
}
