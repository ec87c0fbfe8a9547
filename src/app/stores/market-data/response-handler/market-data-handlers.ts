import { PriceAnswerStatus } from '@protocol/price/answer';
import { isSymbol, symbolsIn } from '@protocol/price/answer-sections';
import { PriceMessageTypes } from '@protocol/price/message-types';
import { SymbolIdentity } from '@protocol/price/records';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { ParsedPriceAnswer } from '@app/core/price/parsed-price-answer';
import { PriceAnswerHandler } from '@app/core/price/price-answer-handlers';
import { PriceMasterDataStore } from '../master-data/price-master-data-store';
import { ExchangeDataStore } from '../quotes/exchange-data-store';
import { QuoteOrder } from '../quotes/quote-order';

export const quoteTypes = [
  PriceMessageTypes.SnapshotSymbol,
  PriceMessageTypes.SnapshotSymbolCrypto,
  PriceMessageTypes.SnapshotSymbolOvernight,
] as const;
const exchangeTypes = [PriceMessageTypes.Exchange, PriceMessageTypes.ExchangeAndSubmarket] as const;

type HandlerTable = readonly (readonly [PriceMessageTypes | readonly PriceMessageTypes[], PriceAnswerHandler])[];

/** How the answers about exchanges and symbols reach their entities. */
export function marketDataHandlers(
  exchanges: ExchangeDataStore,
  masterData: PriceMasterDataStore,
  quoteOrder: QuoteOrder,
): HandlerTable {
  return [
    [
      quoteTypes,
      answer => {
        applyQuote(answer, exchanges, quoteOrder);
      },
    ],
    [
      exchangeTypes,
      answer => {
        applyExchange(answer, exchanges);
      },
    ],
    [
      PriceMessageTypes.SymbolMeta,
      ({ SYMS }) => {
        for (const record of symbolsIn(SYMS)) stockOf(record, exchanges).setReferenceData(record);
      },
    ],
    [
      PriceMessageTypes.BacklogSnap,
      ({ SNAP }) => {
        for (const record of symbolsIn(SNAP)) {
          const stock = stockOf(record, exchanges);
          if (!quoteOrder.isOlder(record, stock)) stock.setValues(record);
        }
      },
    ],
    [
      PriceMessageTypes.MarketMeta,
      answer => {
        masterData.updateMasterDataStore(answer);
      },
    ],
  ];
}

function applyQuote({ MT: _, ...quote }: ParsedPriceAnswer, exchanges: ExchangeDataStore, order: QuoteOrder): void {
  if (!isSymbol(quote)) {
    noteMissing(quote, exchanges);
    return;
  }
  const stock = stockOf(quote, exchanges);
  order.note(quote, stock);
  stock.setValues(quote);
  exchanges.notifyStockDataUpdate(stock);
}

/** An answer about an unknown symbol carries no fields. */
function noteMissing({ SYM, STC }: Partial<ParsedPriceAnswer>, exchanges: ExchangeDataStore): void {
  const isMissing = STC === Number(PriceAnswerStatus.NoData) && typeof SYM === 'string';
  const pair = isMissing ? readSymbolKey(SYM) : undefined;
  if (pair) exchanges.getOrAddStock(pair).noteMissing();
}

/** Values with a sub-market belong to an entity of its own, named like its feed. */
function applyExchange(answer: ParsedPriceAnswer, exchanges: ExchangeDataStore): void {
  const { MT: _, exchangeCode, marketID, marketStates, ...values } = answer;
  if (typeof exchangeCode !== 'string') return;
  const code = typeof marketID === 'string' ? `${exchangeCode}\`${marketID}` : exchangeCode;
  const exchange = exchanges.getOrAddExchange(code);
  if (marketStates) exchange.setAvailableMarketStates(marketStates as Readonly<Record<string, string>>);
  exchange.setValues(values);
}

function stockOf({ exchangeCode, symbolCode }: SymbolIdentity, exchanges: ExchangeDataStore) {
  return exchanges.getOrAddStock([exchangeCode, symbolCode]);
}
