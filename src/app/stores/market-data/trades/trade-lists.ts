import { SymbolPair, symbolKey } from '@protocol/price/symbol-key';
import { generateKey } from '@app/core/formatting/keys';
import { TimeAndSalesEntity } from './time-and-sales-entity';

/** Newest first. */
export type Trades = readonly TimeAndSalesEntity[];

/** The trades of a new list, followed by the earlier trades of the former list. */
export function continueList(list: Trades, former: Trades): Trades {
  const oldest = list.at(-1);
  const place = oldest ? former.findIndex(trade => isSameTrade(trade, oldest)) : -1;
  return place < 0 ? list : [...list, ...former.slice(place + 1)];
}

/** The kept trades, followed by the earlier trades of a page. Most pages begin with trades that are kept already. */
export function withEarlier(kept: Trades, page: Trades): Trades {
  const isRepeated = (start: number) =>
    kept.slice(start, start + page.length).every((trade, index) => isSameTrade(trade, page[index]));
  let start = 0;
  while (!isRepeated(start)) start++;
  return [...kept, ...page.slice(kept.length - start)];
}

/** The trades of a list, oldest first, that came after the trade `told`; all where the list doesn't hold that trade. */
export function tradesAfter(told: TimeAndSalesEntity | undefined, oldestFirst: Trades): Trades {
  return oldestFirst.slice(oldestFirst.findLastIndex(trade => isSameTrade(trade, told)) + 1);
}

/** The number of a trade. Where the back end gives trades no numbers, all that it says of the trade. */
export function tradeId({ tradeSequence, lastTradedTime, lastTradePrice, lastQty }: TimeAndSalesEntity) {
  return tradeSequence || generateKey(lastTradedTime, lastTradePrice, lastQty);
}

/** Follows the numbers of each symbol's trades: they show which trade came twice, and that a trade got lost. */
export class TradeNumbers {
  /** The newest number of each symbol in each list, by the keys of the list and the symbol. */
  private readonly newest = new Map<string, number>();
  /**
   * Keys of lists that were asked for again because a number was left out. Until a list without gaps has come, nothing
   * is asked for once more: some back ends leave numbers out although no trade is missing.
   */
  private readonly renewed = new Set<string>();

  /** `renew` asks for the trades of a symbol, or of a whole market when the pair names the exchange twice. */
  constructor(private readonly renew: (exgSym: SymbolPair) => void) {}

  /** False for a trade that the list holds. Where numbers were left out, or begin anew, the list is asked for again. */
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

/** The numbers of trades begin anew each day, so equal numbers alone don't tell. */
function isSameTrade(one: TimeAndSalesEntity, other: TimeAndSalesEntity | undefined): boolean {
  return (
    one.tradeSequence === other?.tradeSequence &&
    one.symbolCode === other.symbolCode &&
    one.lastTradedTime === other.lastTradedTime &&
    one.lastTradePrice === other.lastTradePrice &&
    one.lastQty === other.lastQty
  );
}
