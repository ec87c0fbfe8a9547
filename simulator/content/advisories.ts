import { SeededRandom } from '../clock/random';
import type { Text } from '../market/exchange';
import type { Instrument } from '../market/instrument';
import type { Market } from '../market/market';
import type { CompanyBook } from './company-figures';
import { prominentKeys } from './shares';

const DAY_MS = 86_400_000;
const OLDEST_DAYS = 85;
/** Analysts must see a price so far above or below the present one before they advise to trade. */
const WORTH_A_CALL = 0.05;
const RISK = 0.06;
const random = new SeededRandom(2718);

/** A call to buy or to sell a share; its prices are quoted like the share. */
export interface Advisory {
  readonly time: number;
  readonly title: Text;
  readonly action: 'BUY' | 'SELL';
  readonly entryPrice: number;
  readonly takeProfit: number;
  readonly stopLoss: number;
}

const titles = {
  BUY: { EN: 'Buy on pullback', AR: 'الشراء عند التراجع' },
  SELL: { EN: 'Sell into strength', AR: 'البيع عند الارتفاع' },
} as const;

/** The one call on each company that analysts see clearly higher or lower, made in the weeks before `start`. */
export class AdvisoryDesk {
  constructor(
    private readonly market: Market,
    private readonly companies: CompanyBook,
    private readonly start: number,
  ) {}

  callOn(instrument: Instrument): Advisory | undefined {
    const { key } = instrument;
    const upside = this.companies.figuresOf(instrument)?.upside ?? 0;
    const age = prominentKeys.includes(key) ? 2 : random.fork(key).integer(1, OLDEST_DAYS);
    const time = Math.floor(this.start / DAY_MS - age) * DAY_MS + DAY_MS / 3;
    const entry = this.market.dayBars(key).findLast(bar => bar.time <= time)?.close;
    if (!entry || Math.abs(upside) < WORTH_A_CALL) return undefined;
    const action = upside > 0 ? 'BUY' : 'SELL';
    return {
      time,
      action,
      title: titles[action],
      entryPrice: entry,
      takeProfit: this.inTicks(instrument, entry * (1 + upside)),
      stopLoss: this.inTicks(instrument, entry * (1 - Math.sign(upside) * RISK)),
    };
  }

  /** A call ends where its price has come to the profit or to the loss. */
  openCallOn(instrument: Instrument): Advisory | undefined {
    const call = this.callOn(instrument);
    const price = this.market.quote(instrument.key)?.lastTradePrice ?? 0;
    const limits = [call?.takeProfit ?? 0, call?.stopLoss ?? 0];
    return price > Math.min(...limits) && price < Math.max(...limits) ? call : undefined;
  }

  private inTicks({ key, decimalPlaces }: Instrument, price: number): number {
    const tick = this.market.tickSize(key, price);
    return Number((Math.round(price / tick) * tick).toFixed(decimalPlaces));
  }
}
