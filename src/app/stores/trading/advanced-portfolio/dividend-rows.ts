import { SymbolPair } from '@protocol/price/symbol-key';
import { DividendRecord } from '@protocol/trade/report-records';
import { isBond } from '../../market-data/quotes/instrument-kind';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { isKnownText } from '../../market-data/quotes/unset-values';
import { convertAmount, tidyAmount, toNumber } from '../money/amounts';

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

/**
 * The dividend of one share is what they brought together: told by itself, it may be in the stock's currency or in a
 * smaller unit of it. What a bond pays is told in per cent of its face value, like its price.
 */
export function dividendRow(
  record: DividendRecord,
  stock: StockEntity,
  rates: { readonly ofShare: number; readonly ofAmounts: number },
): DividendRow {
  const { exchangeCode, symbolCode, longDesc } = stock;
  const grossValue = convertAmount(toNumber(record.grossValue), rates.ofAmounts);
  const shares = toNumber(record.shares);
  return {
    ...record,
    exchangeCode,
    symbolCode,
    stockName: isKnownText(longDesc) ? longDesc : (record.name ?? symbolCode),
    dividendValue: isBond(stock)
      ? toNumber(record.dividendValue)
      : grossValue && shares
        ? tidyAmount(grossValue / shares)
        : convertAmount(toNumber(record.dividendValue), rates.ofShare),
    grossValue,
    receivedValue: convertAmount(toNumber(record.receivedValue), rates.ofAmounts),
  };
}
