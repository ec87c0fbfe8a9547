import type { Clock } from '../../clock/clock';
import type { SymbolKey } from '../../market/instrument';
import type { Market, Trade } from '../../market/market';
import type { Alert, AlertNotification } from './alert';
import type { AlertBook } from './alert-book';
import { currentCandle, PriceRule, readPriceRule } from './price-rule';
import { AlertTypeCode } from '@protocol/codes/alerts';

interface Watched {
  readonly alert: Alert;
  readonly rule: PriceRule;
}

/** The symbols that an alert watches besides its own: those of a watchlist or of the customer's holdings. */
export type UniverseReader = (alert: Alert) => readonly SymbolKey[];

export type Triggered = (notification: AlertNotification, key: SymbolKey, realValue: number) => void;

/** Checks price alerts on each trade. */
export class AlertWatch {
  private watchedBySymbol = new Map<SymbolKey, Watched[]>();

  constructor(
    private readonly clock: Clock,
    private readonly market: Market,
    private readonly book: AlertBook,
    private readonly symbolsOf: UniverseReader,
    private readonly triggered: Triggered,
  ) {
    market.on('trade', trade => this.check(trade));
    this.refresh();
  }

  /** Alerts or the lists behind them changed. */
  refresh(): void {
    this.watchedBySymbol = new Map();
    for (const alert of this.book.active) {
      const rule = alert.type === AlertTypeCode.StocksPrices ? readPriceRule(alert) : undefined;
      if (!rule) continue;
      for (const key of this.symbolsOf(alert)) {
        const watched = this.watchedBySymbol.get(key) ?? [];
        this.watchedBySymbol.set(key, [...watched, { alert, rule }]);
      }
    }
  }

  /** Triggers the customer's first price alert at the last price, whatever its rule says; false when he has none. */
  demonstrate(userId: string): boolean {
    for (const [key, watched] of this.watchedBySymbol) {
      const own = watched.find(({ alert }) => alert.userId === userId);
      if (!own) continue;
      this.trigger(own, key, this.market.quote(key)?.lastTradePrice ?? 0);
      return true;
    }
    return false;
  }

  private check({ key }: Trade): void {
    const watched = this.watchedBySymbol.get(key);
    const quote = watched && this.market.quote(key);
    if (!quote) return;
    const now = this.clock.now();
    for (const each of watched) {
      const { alert, rule } = each;
      if (now >= rule.expiresAt) {
        this.end(alert);
        continue;
      }
      const value = rule.figure(quote, () => currentCandle(this.market.minuteBars(key), rule.periodMs, now));
      if (rule.isMet(value) && !hasSpoken(each, now)) this.trigger(each, key, value);
    }
  }

  private trigger({ alert, rule }: Watched, key: SymbolKey, realValue: number): void {
    const [exchange, symbol] = key.split('~');
    const notification = this.book.notify(alert, { symbol, exchange, realValue });
    if (rule.isRecurring) this.refresh();
    else this.end(alert);
    this.triggered(notification, key, realValue);
  }

  private end(alert: Alert): void {
    this.book.close(alert.alertID);
    this.refresh();
  }
}

/** A recurring alert speaks at most once in each of its periods, the others once. */
function hasSpoken({ alert, rule }: Watched, now: number): boolean {
  const periodOf = (time: number): number => Math.floor(time / rule.periodMs);
  return alert.lastTriggeredTime > 0 && periodOf(alert.lastTriggeredTime) === periodOf(now);
}
