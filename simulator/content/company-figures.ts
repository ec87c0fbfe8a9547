import { SeededRandom } from '../clock/random';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { lacks } from './company-gaps';
import { isShare, prominentKeys } from './shares';
import { rounded } from '../market/rounded';

const SEED = 4711;

/** Accounts of a listed company, in the currency of amounts; what is priced follows the market. */
export interface CompanyFigures {
  readonly shares: number;
  /** Below 0 for a loss. */
  readonly earningsPerShare: number;
  readonly bookValuePerShare: number;
  /** Revenue of a quarter. */
  readonly revenue: number;
  readonly assets: number;
  readonly liabilities: number;
  /** What analysts expect above the price of the first day: 0.1 is 10 %. */
  readonly upside: number;
}

export interface CompanyRatios {
  /** Below 0 for a company that makes losses: rankings and averages leave it out. */
  readonly priceEarnings: number;
  readonly priceBook: number;
  /** A fraction, as in quotes. */
  readonly dividendYield: number;
  /** In the currency of amounts. */
  readonly marketValue: number;
}

/**
 * Invented accounts of every company. They are drawn once from the price of the day on which they are first read, so
 * that ratios are sound at first and then move with the market.
 */
export class CompanyBook {
  private readonly random = new SeededRandom(SEED);
  private readonly figures = new Map<SymbolKey, CompanyFigures>();

  constructor(private readonly market: Market) {}

  figuresOf(instrument: Instrument): CompanyFigures | undefined {
    if (!isShare(instrument)) return undefined;
    const known = this.figures.get(instrument.key) ?? this.draw(instrument);
    if (known) this.figures.set(instrument.key, known);
    return known;
  }

  /** By the price of the moment, whoever asks: every screen shows the same. */
  ratiosOf(instrument: Instrument): CompanyRatios | undefined {
    const figures = this.figuresOf(instrument);
    const quote = this.market.quote(instrument.key);
    if (!figures || !quote || quote.lastTradePrice <= 0) return undefined;
    const paid = quote.lastTradePrice / instrument.priceFactor;
    return {
      priceEarnings: rounded(paid / figures.earningsPerShare, 2),
      priceBook: rounded(paid / figures.bookValuePerShare, 2),
      dividendYield: Number(quote.dividendYield) || 0,
      marketValue: Math.round(figures.shares * paid),
    };
  }

  private draw(instrument: Instrument): CompanyFigures | undefined {
    const price = (this.market.quote(instrument.key)?.previousClosePrice ?? 0) / instrument.priceFactor;
    if (price <= 0) return undefined;
    const random = this.random.fork(instrument.key);
    const shares = random.integer(40, 4000) * 1_000_000;
    const bookValuePerShare = price / random.between(0.6, 6);
    const equity = shares * bookValuePerShare;
    const liabilities = Math.round(equity * random.between(0.3, 4));
    const earningsPerShare = price / random.between(7, 35);
    return {
      shares,
      earningsPerShare: lacks(instrument.key, 'profit') ? -earningsPerShare : earningsPerShare,
      bookValuePerShare,
      revenue: Math.round(equity * random.between(0.05, 0.3)),
      assets: Math.round(equity) + liabilities,
      liabilities,
      upside: random.between(prominentKeys.includes(instrument.key) ? 0.08 : -0.1, 0.35),
    };
  }
}
