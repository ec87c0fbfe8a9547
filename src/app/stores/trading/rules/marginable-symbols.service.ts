import { Injectable, computed } from '@angular/core';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { SymbolKey, symbolKey } from '@protocol/price/symbol-key';
import { TradeRecord } from '@protocol/trade/data';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { MasterDataFile } from '../master-data/master-data-file';

/** Knows the symbols that the institution lends money for. */
@Injectable({ providedIn: 'root' })
export class MarginableSymbols {
  private readonly file = new MasterDataFile(TradeMasterDataTypes.MarginableSymbols, CacheKeys.marginableSymbols);
  private readonly keys = computed(() => readKeys(this.file.content() ?? {}));

  has(exchangeCode: string, symbolCode: string): boolean {
    return this.keys().has(symbolKey(exchangeCode, symbolCode));
  }
}

function readKeys({ marginableSymbolList: list }: TradeRecord): ReadonlySet<SymbolKey> {
  const records = Array.isArray(list) ? (list as readonly { exchange?: string; symbol?: string }[]) : [];
  return new Set(records.map(({ exchange = '', symbol = '' }) => symbolKey(exchange, symbol)));
}
