import type { Market } from '../../market/market';
import type { AlertBook } from './alert-book';
import type { AlertDraft } from './alert';
import { AlertTypeCode } from '@protocol/codes/alerts';

const OWNER = '700123';
const DAY_MS = 86_400_000;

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

/** Kinds that are stored but have no event of their own here. */
const otherAlerts: readonly Pick<AlertDraft, 'type' | 'values'>[] = [
  { type: AlertTypeCode.Earnings, values: '{"leadTime":"ONE_DAY"}' },
  { type: AlertTypeCode.News, values: '{"frequency":"IMMEDIATE"}' },
  { type: AlertTypeCode.AnalystRating, values: '{"rating":3}' },
];

/** Ten alerts of the customer who shows every screen. */
export function seedAlerts(book: AlertBook, market: Market, now: number): void {
  priceAlerts.forEach(([key, field, operator, againstClose, period, recurring], index) => {
    const close = market.quote(key)?.previousClosePrice ?? 100;
    const value = Number((close * againstClose).toFixed(market.instruments.get(key)?.decimalPlaces ?? 2));
    const values = JSON.stringify({ field, operator, value, period, expiry: 'TWO_MONTH', recurring });
    book.add(OWNER, draftFor(key, AlertTypeCode.StocksPrices, values), now - (index + 1) * DAY_MS);
  });
  otherAlerts.forEach(({ type, values }, index) => {
    book.add(OWNER, draftFor('NSDQ~ACME', type, values), now - (index + 8) * DAY_MS);
  });
}

function draftFor(key: string, type: AlertDraft['type'], values: string): AlertDraft {
  const [exchange = '', symbolCode = ''] = key.split('~');
  return { exchange, symbolCode, alertUniverse: 'symbol', type, values, channels: ['PUSH'], active: true };
}
