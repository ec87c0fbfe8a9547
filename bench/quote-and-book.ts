/*
 * Plays a market of a single symbol whose frames alternate between a trade and the book that
 * follows it. The trades come from Quotes with one symbol; the book is built anew around the last
 * price with quantities from a second random source. The latest book is kept, so that snapshots
 * and expected texts agree with the frames handed out.
 */
import { DepthRow, writeDepthFrame } from '@protocol/price/depth-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { SeededRandom } from '../simulator/clock/random';
import { Market } from './market';
import { Quotes } from './quotes';

const LEVELS = 10;

/** One symbol that is traded all the time: after each trade its book stands around the new price. */
export class QuoteAndBook implements Market {
  readonly shownIn = 'body';

  private readonly random = new SeededRandom(2);
  private readonly quotes = new Quotes(1);
  /**
   * Calls nextBook() during construction, which reads both fields above, so they have to stay
   * declared before it.
   */
  private book: readonly DepthRow[] = this.nextBook();
  private isBookDue = false;

  get keys(): string[] {
    return this.quotes.keys;
  }

  snapshots(): string[] {
    return [...this.quotes.snapshots(), this.bookFrame()];
  }

  next(): string {
    // Starts as false, so the first call gives a trade and the second the book around its price.
    this.isBookDue = !this.isBookDue;
    if (this.isBookDue) return this.quotes.next();
    this.book = this.nextBook();
    return this.bookFrame();
  }

  lastTexts(): string[][] {
    // One row of texts: the last price, then price and quantity of each level, which makes 1 + 20
    // * 2 = 41.
    const levels = this.book.flatMap(({ depthValueRaw, depthQtyRaw }) => [
      depthValueRaw.toFixed(2),
      String(depthQtyRaw),
    ]);
    return [[...this.quotes.lastPrices().map(({ price }) => price), ...levels]];
  }

  private bookFrame(): string {
    const [exchange, symbol] = readSymbolKey(this.keys[0] ?? '') ?? ['', ''];
    return writeDepthFrame(PriceMessageTypes.DepthByPriceAllRecords, exchange, symbol, this.book);
  }

  private nextBook(): DepthRow[] {
    // Whole cents keep the levels exact. At 123.45 this is 12345, so the first levels are 123.44
    // and 123.46 and the tenth 123.35 and 123.55. Quotes keeps prices at 1 or more, so the lowest
    // level is 0.90.
    const cents = Math.round(Number(this.quotes.lastPrices()[0]?.price) * 100);
    return [-1, 1].flatMap((direction, depthType) =>
      Array.from({ length: LEVELS }, (_, depthID) => ({
        depthID,
        depthType,
        depthValueRaw: (cents + direction * (depthID + 1)) / 100,
        depthQtyRaw: this.random.integer(1, 999),
        depthSplit: this.random.integer(1, 20),
      })),
    );
  }
}
