import { Injectable, inject, signal } from '@angular/core';
import { OrderSides, isPurchase, isSale } from '@protocol/codes/orders';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { ExchangeRateRecord } from '@protocol/trade/history-records';
import { FinanceResponseTypes } from '@protocol/trade/response-types';
import { generateKey } from '@app/core/formatting/keys';
import { LoggerService } from '@app/core/logging/logger.service';
import { BaseTradeDataStore } from '../base-trade-data-store';
import { convertAmount, tidyAmount } from '../money/amounts';
import { TradeStreamingResponseHandler } from '../response-handler/trade-streaming-response-handler';

export enum CurrencyRateType {
  SellRate = 1,
  BuyRate = 2,
  Average = 3,
}

/** At which the money for an order is exchanged, or what it brings. */
export function rateFor(side: OrderSides | undefined): CurrencyRateType {
  if (isPurchase(side)) return CurrencyRateType.SellRate;
  return isSale(side) ? CurrencyRateType.BuyRate : CurrencyRateType.Average;
}

export type ExchangeRate = Pick<ExchangeRateRecord, 'buyRate' | 'sellRate'>;

/** Converts amounts between currencies at the back end's rates. Whoever shows a converted amount follows the rates. */
@Injectable({ providedIn: 'root' })
export class ExchangeRateDataStore extends BaseTradeDataStore {
  private static instance: ExchangeRateDataStore | undefined;

  private readonly loggerService = inject(LoggerService);
  /** By the two currencies, the one that is converted first. */
  private readonly rates = signal<ReadonlyMap<string, ExchangeRate>>(new Map());
  private readonly missingPairs = new Set<string>();

  constructor() {
    super();
    ExchangeRateDataStore.instance = this;
    const answers = { group: TradeMetaGroups.Finance, types: [FinanceResponseTypes.ExchangeRate] };
    inject(TradeStreamingResponseHandler).registerModelUpdater(answers, response => {
      this.updateStore(response);
    });
  }

  /** For code that is not built by injection. */
  static getInstance(): ExchangeRateDataStore {
    if (!ExchangeRateDataStore.instance) throw new Error('The exchange rate store has not been created yet');
    return ExchangeRateDataStore.instance;
  }

  get exchangeRateMap(): ReadonlyMap<string, ExchangeRate> {
    return this.rates();
  }

  getExchangeRatesMap(): ReadonlyMap<string, ExchangeRate> {
    return this.rates();
  }

  /** Pairs that the answer doesn't name keep their rates. */
  updateStore({ data }: { readonly data: Readonly<Record<string, unknown>> }): void {
    const records = Array.isArray(data['exchangeRateList']) ? data['exchangeRateList'].filter(isRateRecord) : [];
    if (!records.length) return;
    const entries = records.map(
      ({ buyCurrency, targetCurrency, buyRate, sellRate }) =>
        [
          generateKey(buyCurrency, targetCurrency),
          // Some back ends send one rate alone: it is nearer to the other than none, which would count as 1.
          { buyRate: isRate(buyRate) ? buyRate : sellRate, sellRate: isRate(sellRate) ? sellRate : buyRate },
        ] as const,
    );
    this.rates.update(known => new Map([...known, ...entries]));
  }

  /**
   * What one unit of `fromCurrency` is worth in `toCurrency`; 1 for a pair that the back end never sent. The reverse pair
   * says nothing: banks buy and sell at different rates.
   */
  getCurrencyRate(toCurrency: string, fromCurrency: string, rateType?: CurrencyRateType): number {
    if (toCurrency === fromCurrency) return 1;
    const pair = generateKey(fromCurrency, toCurrency);
    const rate = this.rates().get(pair);
    if (rate) return this.getCurrencyConversionFactor(rate.buyRate, rate.sellRate, rateType);
    this.warnOnce(pair);
    return 1;
  }

  /**
   * For how much in another currency the customer can buy with money of his own: he pays at the selling rate, and so for less
   * than that is worth. Its worth counts only where the back end names no such rate.
   */
  purchaseFor(money: number, currency: string, ownCurrency: string): number {
    return this.hasRate(ownCurrency, currency)
      ? tidyAmount(money / this.getCurrencyRate(ownCurrency, currency, CurrencyRateType.SellRate))
      : convertAmount(money, this.getCurrencyRate(currency, ownCurrency));
  }

  /** Without a rate an amount can't be told in the other currency, whatever `getCurrencyRate` counts it for. */
  hasRate(toCurrency: string, fromCurrency: string): boolean {
    return toCurrency === fromCurrency || this.rates().has(generateKey(fromCurrency, toCurrency));
  }

  getCurrencyConversionFactor(buyRate: number, sellRate: number, rateType?: CurrencyRateType): number {
    switch (rateType) {
      case CurrencyRateType.SellRate:
        return sellRate;
      case CurrencyRateType.Average:
        return (buyRate + sellRate) / 2;
      default:
        return buyRate;
    }
  }

  /** Before the first rates arrive everything is missing, which is worth no word. */
  private warnOnce(pair: string): void {
    if (!this.rates().size || this.missingPairs.has(pair)) return;
    this.missingPairs.add(pair);
    this.loggerService.logWarning(`No exchange rate for ${pair}: amounts stay unconverted`, 'ExchangeRateDataStore');
  }
}

function isRateRecord(record: unknown): record is ExchangeRateRecord {
  const { buyCurrency, targetCurrency, buyRate, sellRate } = (record ?? {}) as Partial<
    Record<keyof ExchangeRateRecord, unknown>
  >;
  return typeof buyCurrency === 'string' && typeof targetCurrency === 'string' && [buyRate, sellRate].some(isRate);
}

function isRate(rate: unknown): boolean {
  return typeof rate === 'number' && rate > 0;
}
