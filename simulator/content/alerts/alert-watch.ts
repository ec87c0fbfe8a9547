/*
 * Decides when alerts speak. A refresh indexes the active price alerts by symbol; each trade then
 * looks up its symbol, drops expired alerts and triggers those whose rule is met. Fills and
 * demonstrations bypass the rules but share the last step: the book records a notification and the
 * callback passes it on. The index is a snapshot of the book, so it must be refreshed whenever
 * alerts, watchlists or holdings change.
 */
import type { Clock } from '../../clock/clock';
import type { SymbolKey } from '../../market/instrument';
import type { Market, Trade } from '../../market/market';
import type { Alert, AlertNotification } from './alert';
import type { OrderEvents } from '../../orders/orders';
import type { Article } from '../news-archive';
import type { AlertBook } from './alert-book';
import { sampleOccurrence } from './sample-occurrences';
import { currentCandle, PriceRule, readPriceRule } from './price-rule';
import { AlertTypeCode } from '@protocol/codes/alerts';
import type { AlertOccurrence } from '@protocol/price/alert-records';

interface Watched {
  readonly alert: Alert;
  readonly rule: PriceRule;
}

/** The symbols that an alert watches besides its own: those of a watchlist or of the customer's holdings. */
export type UniverseReader = (alert: Alert) => readonly SymbolKey[];

export type Triggered = (notification: AlertNotification, key: SymbolKey, occurrence: Partial<AlertOccurrence>) => void;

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
      // Other types, and price alerts with unreadable settings, stay in the book but no trade sets
      // them off.
      if (!rule) continue;
      for (const key of this.symbolsOf(alert)) {
        const watched = this.watchedBySymbol.get(key) ?? [];
        this.watchedBySymbol.set(key, [...watched, { alert, rule }]);
      }
    }
  }

  /** Triggers the customer's first alert of a type, whatever its rule says; false when he has none. */
  demonstrate(userId: string, type: AlertTypeCode, articleOn: (key: SymbolKey) => Article | undefined): boolean {
    if (type === AlertTypeCode.StocksPrices) return this.demonstratePrice(userId);
    const alert = this.book.active.find(each => each.userId === userId && each.type === type);
    if (!alert) return false;
    const [key = ''] = this.symbolsOf(alert);
    this.tell(alert, key, sampleOccurrence(type, this.clock.now(), articleOn(key)));
    return true;
  }

  /** Fills of an order are told as often as they happen. */
  fill({ userId, key, side, execution: { quantity, price } }: OrderEvents['fill']): void {
    // Neither universe nor symbol is compared: a fill in any symbol reaches each active alert of
    // this type that its customer has.
    const isMeant = (alert: Alert) => alert.userId === userId && alert.type === AlertTypeCode.TradingTransactions;
    for (const alert of this.book.active.filter(isMeant)) this.tell(alert, key, { side, quantity, price });
  }

  private demonstratePrice(userId: string): boolean {
    for (const [key, watched] of this.watchedBySymbol) {
      const own = watched.find(({ alert }) => alert.userId === userId);
      if (!own) continue;
      // The last price stands in for the figure, even if the rule names another field. As after a
      // real trigger, an alert that doesn't recur is closed.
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
    // Triggering or ending an alert replaces the index during this loop. The list in hand stays as
    // it was, so no entry is skipped.
    for (const each of watched) {
      const { alert, rule } = each;
      // No timer ends an alert: it stays active past its expiry until one of its symbols trades.
      if (now >= rule.expiresAt) {
        this.end(alert);
        continue;
      }
      const value = rule.figure(quote, () => currentCandle(this.market.minuteBars(key), rule.periodMs, now));
      if (rule.isMet(value) && !hasSpoken(each, now)) this.trigger(each, key, value);
    }
  }

  private trigger({ alert, rule }: Watched, key: SymbolKey, realValue: number): void {
    this.tell(alert, key, { realValue });
    // Entries hold the alert as it was when indexed. Reading it from the book again gives
    // `hasSpoken` the current trigger time.
    if (rule.isRecurring) this.refresh();
    else this.end(alert);
  }

  private tell(alert: Alert, key: SymbolKey, occurrence: Partial<AlertOccurrence>): void {
    const [exchange, symbol] = key.split('~');
    // The notification is recorded before the callback runs, as its result is the callback's
    // argument.
    this.triggered(this.book.notify(alert, { symbol, exchange, ...occurrence }), key, occurrence);
  }

  private end(alert: Alert): void {
    this.book.close(alert.alertID);
    this.refresh();
  }
}

/** A recurring alert speaks at most once in each of its periods, the others once. */
function hasSpoken({ alert, rule }: Watched, now: number): boolean {
  // Periods follow the clock, not the last trigger. With one minute, triggers at 59 s and 61 s lie
  // in periods 0 and 1, so both speak though 2 s apart.
  const periodOf = (time: number): number => Math.floor(time / rule.periodMs);
  return alert.lastTriggeredTime > 0 && periodOf(alert.lastTriggeredTime) === periodOf(now);
}
