import type { Reports } from '../accounts/reports/create-reports';
import type { HandlerTable, TradeHandler } from './handlers';

/** Answers each report's request with the report. */
export function reportHandlers(reports: Reports['inquiry']): HandlerTable {
  const handlers = Object.entries(reports).map(([type, report]): [string, TradeHandler] => [
    type,
    ({ userId }, data) => ({ data: report(userId, data) }),
  ]);
  return Object.fromEntries(handlers);
}
