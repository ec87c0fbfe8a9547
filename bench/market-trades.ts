import { writeFieldFrame } from '@protocol/price/field-frame';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SeededRandom } from '../simulator/clock/random';
import { Market } from './market';

const { TimeAndSalesFullMarket } = PriceMessageTypes;
const EXCHANGE = 'NSDQ';
/** So many stand on every screen. */
const NEWEST = 10;

interface Trade {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  /** Each symbol counts its own. */
  readonly tradeSequence: number;
  readonly lastTradedTime: string;
  readonly lastTradePrice: number;
  readonly lastQty: number;
  readonly turnOver: number;
  readonly typeString: 'BUY' | 'SELL';
}

/** The trades of all symbols of an exchange, one after the other. */
export class MarketTrades implements Market {
  readonly shownIn = '[role=row]';
  readonly keys: readonly string[];

  private readonly random = new SeededRandom(3);
  private readonly counts = new Map<string, number>();
  private newest: readonly Trade[] = [];

  constructor(symbolCount: number) {
    this.keys = Array.from({ length: symbolCount }, (_, index) => `${EXCHANGE}~S${String(index + 1).padStart(3, '0')}`);
    for (let count = 0; count < NEWEST; count++) this.next();
  }

  snapshots(): string[] {
    return [JSON.stringify({ MT: TimeAndSalesFullMarket, EXG: EXCHANGE, TNS: this.newest })];
  }

  next(): string {
    const trade = this.trade(this.random.pick(this.keys).slice(EXCHANGE.length + 1));
    this.newest = [...this.newest, trade].slice(-NEWEST);
    return writeFieldFrame(TimeAndSalesFullMarket, { ...trade });
  }

  lastTexts(): string[][] {
    return this.newest.map(({ symbolCode, lastTradePrice, lastQty }) => {
      return [symbolCode, lastTradePrice.toFixed(2), String(lastQty)];
    });
  }

  private trade(symbolCode: string): Trade {
    const tradeSequence = (this.counts.get(symbolCode) ?? 0) + 1;
    this.counts.set(symbolCode, tradeSequence);
    const lastTradePrice = this.random.integer(2_000, 40_000) / 100;
    const lastQty = this.random.integer(1, 999);
    return {
      exchangeCode: EXCHANGE,
      symbolCode,
      tradeSequence,
      lastTradedTime: '143000',
      lastTradePrice,
      lastQty,
      turnOver: lastTradePrice * lastQty,
      typeString: lastQty % 2 ? 'BUY' : 'SELL',
    };
  }
}
