import { Signal, computed, inject } from '@angular/core';
import { SymbolPair, isRealSymbol } from '@protocol/price/symbol-key';
import { PriceHelperService } from '@app/stores/market-data/price-helper/price-helper.service';
import { ExchangeDataStore } from '@app/stores/market-data/quotes/exchange-data-store';
import { StockEntity } from '@app/stores/market-data/quotes/stock-entity';
import { symbolName } from '@app/stores/market-data/quotes/symbol-name';
import { isKnownText } from '@app/stores/market-data/quotes/unset-values';
import { followSymbols } from '@app/widget-framework/widget/follow-symbol';

interface TradedRecord {
  readonly exchange?: string;
  readonly symbol?: string;
  readonly currency?: string;
}

/** A former record with what is known of its symbol today. */
export type TradedRow<Record> = Record & {
  readonly exchangeCode: string;
  readonly symbolCode: string;
  readonly displaySymbol: string;
  readonly stockEntity: StockEntity;
  readonly currency: string;
};

/** Asks for the reference data of the symbols, and names them as soon as these have come. */
export function tradedRows<Record extends TradedRecord>(
  records: () => readonly Record[],
): Signal<readonly TradedRow<Record>[]> {
  const exchangeDataStore = inject(ExchangeDataStore);
  const priceHelperService = inject(PriceHelperService);
  const pairOf = ({ exchange = '', symbol = '' }: Record): SymbolPair => [exchange, symbol];
  const stockOf = (record: Record) => exchangeDataStore.getOrAddStock(pairOf(record));

  followSymbols(() => records().map(pairOf).filter(isRealSymbol), { feeds: () => [] });
  /** Prices change the symbols all the time, but not these rows. */
  const knownCount = computed(() => records().filter(record => stockOf(record).live().isMetaLoaded).length);
  return computed(() => {
    knownCount();
    return records().map(record => {
      const stockEntity = stockOf(record);
      const { dispCode, isMetaLoaded } = stockEntity;
      const currency = isMetaLoaded ? priceHelperService.getQuotedCurrency(stockEntity) : stockEntity.currency;
      const [exchangeCode, symbolCode] = pairOf(record);
      const majorCurrency = isKnownText(currency)
        ? priceHelperService.getMajorCurrencyFromSymbolCurrency(currency)
        : '';
      return {
        ...record,
        exchangeCode,
        symbolCode,
        stockEntity,
        displaySymbol: symbolName({ dispCode, symbolCode }),
        currency: record.currency ?? majorCurrency,
      };
    });
  });
}
