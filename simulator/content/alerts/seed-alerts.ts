/*
 * Fills the alert book for a few customers at the start. Rows give limits as factors of the
 * previous close, which are turned into prices and then into drafts like those a customer saves.
 * Waiting alerts are only added; triggered ones are also notified and closed, with times set back
 * from `now`.
 */
import type { Market } from '../../market/market';
import type { AlertBook } from './alert-book';
import type { AlertDraft } from './alert';
import { AlertTypeCode } from '@protocol/codes/alerts';

/** Customers who use every screen. */
const OWNERS = ['700123', '700125', '700128'];
const DAY_MS = 86_400_000;

/**
 * `againstClose` is a factor, not a price: 1.15 puts the limit 15 % above the previous close.
 */
type SeedRow = readonly [
  key: string,
  field: string,
  operator: 'GREATER_THAN' | 'LESS_THAN',
  againstClose: number,
  period: string,
  recurring: boolean,
];

/** Limits stand far enough from the close that a first visitor finds the alerts still waiting. */
const priceAlerts: readonly SeedRow[] = [
  ['NSDQ~ACME', 'LAST', 'GREATER_THAN', 1.15, 'MIN1', false],
  ['NSDQ~ACME', 'LAST', 'LESS_THAN', 0.85, 'MIN5', false],
  ['NSDQ~WRLD', 'HIGH', 'GREATER_THAN', 1.12, 'DAILY', false],
  ['GLF~1010', 'LAST', 'GREATER_THAN', 1.18, 'MIN15', true],
  ['GLF~1010', 'LOW', 'LESS_THAN', 0.82, 'DAILY', false],
  ['US~SPX5', 'LAST', 'LESS_THAN', 0.9, 'MIN60', false],
  ['NSDQ~BNDX', 'CLOSE', 'GREATER_THAN', 1.1, 'MIN30', false],
];

/** Price against the last close at which an alert has triggered, and how long ago. */
const triggered: readonly (readonly [row: SeedRow, realValue: number, daysAgo: number])[] = [
  [['GLF~1010', 'LAST', 'GREATER_THAN', 0.98, 'MIN1', false], 0.982, 3],
  [['NSDQ~ACME', 'LAST', 'LESS_THAN', 0.99, 'MIN5', false], 0.989, 1],
];

/** Kinds that the market doesn't set off; the control page does. */
const otherAlerts: readonly Pick<AlertDraft, 'type' | 'values'>[] = [
  { type: AlertTypeCode.Earnings, values: '{"oneDayLeadTime":true}' },
  { type: AlertTypeCode.News, values: '{"selectedCategory":"ALL","frequency":"IMMEDIATE"}' },
  { type: AlertTypeCode.AnalystRating, values: '{"consensusTargetChange":true,"analystUpdate":true}' },
];

/** Ten alerts that wait, and some that have triggered. */
export function seedAlerts(book: AlertBook, market: Market, now: number): void {
  for (const owner of OWNERS) {
    priceAlerts.forEach((row, index) => {
      // The seven rows are 1 to 7 days old. The other kinds go on from 8, so no two waiting alerts
      // of an owner share a creation time.
      book.add(owner, priceAlert(row, market), now - (index + 1) * DAY_MS);
    });
    otherAlerts.forEach(({ type, values }, index) => {
      book.add(owner, draftFor('NSDQ~ACME', type, values), now - (index + 8) * DAY_MS);
    });
    for (const [row, level, daysAgo] of triggered) {
      // Created five days before it triggered: a row that triggered 3 days ago is 8 days old.
      const alert = book.add(owner, priceAlert(row, market), now - (daysAgo + 5) * DAY_MS);
      const { exchange, symbolCode: symbol } = alert;
      // The value reached lies just beyond the limit. With a close of 100 and two decimals, the
      // first row has a limit of 98 and reached 98.2.
      book.notify(alert, { symbol, exchange, realValue: priceAt(row[0], level, market) }, now - daysAgo * DAY_MS);
      // Closing comes after the notification, as in AlertWatch. An alert left active would go on
      // waiting for trades.
      book.close(alert.alertID);
    }
  }
}

function priceAlert([key, field, operator, againstClose, period, recurring]: SeedRow, market: Market): AlertDraft {
  const value = priceAt(key, againstClose, market);
  const values = JSON.stringify({ field, operator, value, period, expiry: 'TWO_MONTH', recurring });
  return draftFor(key, AlertTypeCode.StocksPrices, values);
}

function priceAt(key: string, againstClose: number, market: Market): number {
  // A symbol without a quote counts as 100, so seeding goes on.
  const close = market.quote(key)?.previousClosePrice ?? 100;
  // Rounding to the instrument's decimals also removes floating-point remainders: 100 * 1.15 is
  // 114.99999999999999 and becomes 115.
  return Number((close * againstClose).toFixed(market.instruments.get(key)?.decimalPlaces ?? 2));
}

function draftFor(key: string, type: AlertDraft['type'], values: string): AlertDraft {
  const [exchange = '', symbolCode = ''] = key.split('~');
  return { exchange, symbolCode, alertUniverse: 'symbol', type, values, channels: ['PUSH'], active: true };
}
