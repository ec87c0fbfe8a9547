import { ExchangeRecord, ExchangeStore } from '@auth/exchange-lists';

/** The store of the exchanges, which stands above this folder: the shell binds it. */
export abstract class ExchangeStoreAccess implements ExchangeStore {
  abstract getOrAddExchange(exchangeCode: string): ExchangeRecord;
  abstract getExchange(exchangeCode: string): ExchangeRecord | undefined;
}
