import { AlertType, AlertTypeCode } from '@protocol/codes/alerts';

/** The code of a type that may come as its number. */
export function alertTypeCode(type: AlertType | AlertTypeCode): AlertTypeCode {
  const name = AlertType[type as AlertType] as keyof typeof AlertType | undefined;
  return name ? AlertTypeCode[name] : (type as AlertTypeCode);
}

export function isPriceAlert(type: unknown): boolean {
  return type === AlertTypeCode.StocksPrices || String(type) === String(AlertType.StocksPrices);
}
