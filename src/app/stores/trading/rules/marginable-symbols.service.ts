import { Injectable, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { TradeMasterDataTypes } from '@protocol/codes/master-data';
import { symbolKey } from '@protocol/price/symbol-key';
import { TradeRecord } from '@protocol/trade/data';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { InquiryResponseTypes } from '@protocol/trade/response-types';
import { CacheCategory } from '@app/core/cache/cache-category';
import { CacheKeys } from '@app/core/cache/cache-keys';
import { CacheService } from '@app/core/cache/cache.service';
import { LoggerService } from '@app/core/logging/logger.service';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

/** Knows the symbols that the institution lends money for. The login keeps the list on the device. */
@Injectable({ providedIn: 'root' })
export class MarginableSymbols {
  private readonly cacheService = inject(CacheService);
  private readonly loggerService = inject(LoggerService);
  private readonly keys = signal<ReadonlySet<string> | undefined>(undefined);

  constructor() {
    const answers = { group: TradeMetaGroups.Inquiry, types: [InquiryResponseTypes.TradeMasterData] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, ({ data }) => {
      if (data['masterDataType'] === TradeMasterDataTypes.MarginableSymbols) this.keys.set(readKeys(data));
    });
    void this.restore();
  }

  has(exchangeCode: string, symbolCode: string): boolean {
    return this.keys()?.has(symbolKey(exchangeCode, symbolCode)) ?? false;
  }

  private async restore(): Promise<void> {
    const request = { token: CacheKeys.marginableSymbols, category: CacheCategory.Default };
    try {
      const stored = await firstValueFrom(this.cacheService.get<{ readonly data: TradeRecord }>(request));
      if (stored && !this.keys()) this.keys.set(readKeys(stored.data));
    } catch (error) {
      this.loggerService.logWarning('Error in loading marginable symbols from cache', 'MarginableSymbols', error);
    }
  }
}

function readKeys({ marginableSymbolList: list }: TradeRecord): ReadonlySet<string> {
  const records = Array.isArray(list) ? (list as readonly { exchange?: string; symbol?: string }[]) : [];
  return new Set(records.map(({ exchange = '', symbol = '' }) => symbolKey(exchange, symbol)));
}
