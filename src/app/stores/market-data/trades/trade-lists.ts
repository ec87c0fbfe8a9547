import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { generateKey } from '@app/core/formatting/keys';
import { TimeAndSalesEntity } from './time-and-sales-entity';

/** Newest first. */
export type Trades = readonly TimeAndSalesEntity[];

/** The trades of a new list, and what the former one knows of the time before. */
export function continueList(list: Trades, former: Trades): Trades {
  const oldest = list.at(-1);
  const place = oldest ? former.findIndex(trade => isSameTrade(trade, oldest)) : -1;
  return place < 0 ? list : [...list, ...former.slice(place + 1)];
}

/** The kept trades and what a page knows of the time before; most pages begin with some that are kept. */
export function withEarlier(kept: Trades, page: Trades): Trades {
  const isRepeated = (start: number) =>
    kept.slice(start, start + page.length).every((trade, index) => isSameTrade(trade, page[index]));
  let start = 0;
  while (!isRepeated(start)) start++;
  return [...kept, ...page.slice(kept.length - start)];
}

/** What a list, oldest first, tells beyond that trade. Numbers begin anew each day, and not every back end gives any. */
export function tradesAfter(told: TimeAndSalesEntity | undefined, oldestFirst: Trades): Trades {
  return oldestFirst.slice(oldestFirst.findLastIndex(trade => isSameTrade(trade, told)) + 1);
}

/** Its number, for a back end that gives none all that it says. */
export function tradeId({ tradeSequence, lastTradedTime, lastTradePrice, lastQty }: TimeAndSalesEntity) {
  return tradeSequence || generateKey(lastTradedTime, lastTradePrice, lastQty);
}

/** Follows the numbers that each symbol gives its trades: they tell what came twice and what got lost. */
export class TradeNumbers {
  /** By the keys of list and symbol. */
  private readonly newest = new Map<string, number>();
  /** Lists that were asked for again, until one without gaps has come: not every back end numbers one by one. */
  private readonly renewed = new Set<string>();

  /** `renew` asks for the list of a symbol, or of a market when its exchange is named twice. */
  constructor(private readonly renew: (exgSym: SymbolPair) => void) {}

  /** False for a trade that is in the list. After a gap, or on a new day, the list is asked for again. */
  isNews(exgSym: SymbolPair, trade: TimeAndSalesEntity, list: Trades = []): boolean {
    if (!trade.tradeSequence) return true; // a back end that gives no numbers
    const key = symbolKey(...exgSym);
    const newest = this.newest.get(generateKey(key, trade.symbolCode)) ?? trade.tradeSequence - 1;
    if (trade.tradeSequence <= newest && list.some(known => isSameTrade(known, trade))) return false;
    this.newest.set(generateKey(key, trade.symbolCode), trade.tradeSequence);
    if (trade.tradeSequence !== newest + 1 && !this.renewed.has(key)) {
      this.renewed.add(key);
      this.renew(exgSym);
    }
    return true;
  }

  takeList(exgSym: SymbolPair, list: Trades): void {
    const key = symbolKey(...exgSym);
    const oldest = new Map<string, number>();
    let hasGaps = false;
    for (const { symbolCode, tradeSequence } of list) {
      const next = oldest.get(symbolCode);
      if (next === undefined) this.newest.set(generateKey(key, symbolCode), tradeSequence);
      else hasGaps ||= next !== tradeSequence + 1;
      oldest.set(symbolCode, tradeSequence);
    }
    if (!hasGaps) this.renewed.delete(key);
  }

  clear(): void {
    this.newest.clear();
    this.renewed.clear();
  }
}

/** Numbers begin anew each day, so a number alone doesn't tell. */
function isSameTrade(one: TimeAndSalesEntity, other: TimeAndSalesEntity | undefined): boolean {
  return (
    one.tradeSequence === other?.tradeSequence &&
    one.symbolCode === other.symbolCode &&
    one.lastTradedTime === other.lastTradedTime &&
    one.lastTradePrice === other.lastTradePrice &&
    one.lastQty === other.lastQty
  );
}
