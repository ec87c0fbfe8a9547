import { SymbolPair } from '@protocol/price/symbol-key';
import { DividendRecord } from '@protocol/trade/report-records';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { convertAmount, toNumber } from '../money/amounts';

/** A dividend in the currency that is asked for. */
export interface DividendRow extends DividendRecord {
  readonly exchangeCode: string;
  readonly symbolCode: string;
}

/** Back ends name the stock as "SYMBOL.EXCHANGE"; symbols may have points of their own. */
export function dividendSymbol({ stockName = '' }: DividendRecord): SymbolPair {
  const at = stockName.lastIndexOf('.');
  return at < 0 ? ['', stockName] : [stockName.slice(at + 1), stockName.slice(0, at)];
}

/** The dividend of one share is in the stock's currency, the amounts in the record's. */
export function dividendRow(
  record: DividendRecord,
  { exchangeCode, symbolCode, longDesc }: StockEntity,
  rates: { readonly ofShare: number; readonly ofAmounts: number },
): DividendRow {
  return {
    ...record,
    exchangeCode,
    symbolCode,
    stockName: isKnownText(longDesc) ? longDesc : (record.name ?? symbolCode),
    dividendValue: convertAmount(toNumber(record.dividendValue), rates.ofShare),
    grossValue: convertAmount(toNumber(record.grossValue), rates.ofAmounts),
    receivedValue: convertAmount(toNumber(record.receivedValue), rates.ofAmounts),
  };
}
