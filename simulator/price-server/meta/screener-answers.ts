import type { PriceRequest } from '@protocol/price/request';
import type { Market } from '../../market/market';
import type { CompanyBook } from '../../content/company-figures';
import { compareValues, Condition, ExpressionError, parseExpression } from '../../content/screener/expression';
import { isSymbolField, readSymbolField, ScreenedSymbol } from '../../content/screener/symbol-fields';
import type { CustomerQuotes } from '../live/customer-quotes';
import { Asker, failure, MetaHandler, pageOf, textsOf } from './meta-handler';
import { sharesOf } from '../../content/shares';

const USUAL_ROWS = 20;
const ASCENDING = '1';

/** Shares that pass the customer's rules, as rows of the columns asked for. */
export function screener(market: Market, quotes: CustomerQuotes, companies: CompanyBook): MetaHandler {
  const candidates = (request: PriceRequest, { customer, language }: Asker): ScreenedSymbol[] => {
    const exchangeCodes = textsOf(request.APM?.['EXG']);
    const countries = textsOf(request.APM?.['CNT']);
    return sharesOf(market, exchangeCodes.length > 0 ? exchangeCodes : market.exchangeCodes)
      .filter(({ country }) => isChosen(countries, country))
      .flatMap(instrument => {
        const quote = quotes.read(customer.feedLevels, instrument.key);
        return quote ? [{ instrument, quote, language, market, companies }] : [];
      });
  };
  return (request, asker) => {
    const condition = readCondition(request.APM?.['FNC']);
    if (condition instanceof ExpressionError) return failure(condition.message);
    const found = candidates(request, asker).filter(symbol => condition(field => readSymbolField(symbol, field)));
    const columns = textsOf(request.APM?.['OUT']).filter(isSymbolField);
    const rows = sorted(found, request).map(symbol =>
      Object.fromEntries(columns.map(column => [column, readSymbolField(symbol, column)])),
    );
    return pageOf('SCREENER', rows, request, USUAL_ROWS);
  };
}

function isChosen(chosen: readonly string[], value: string): boolean {
  return chosen.length === 0 || chosen.includes(value);
}

function readCondition(text: unknown): Condition | ExpressionError {
  try {
    return parseExpression(typeof text === 'string' ? text : '');
  } catch (error) {
    if (error instanceof ExpressionError) return error;
    throw error;
  }
}

/** Symbols without a value in the sort column come last in either direction. */
function sorted(symbols: readonly ScreenedSymbol[], request: PriceRequest): readonly ScreenedSymbol[] {
  const column = request.APM?.['SCL'];
  if (typeof column !== 'string' || !isSymbolField(column)) return symbols;
  const direction = String(request.APM?.['ORD']) === ASCENDING ? 1 : -1;
  return symbols
    .map(symbol => ({ symbol, value: readSymbolField(symbol, column) }))
    .sort((one, other) => {
      if (one.value === undefined || other.value === undefined)
        return Number(one.value === undefined) - Number(other.value === undefined);
      return (compareValues(one.value, other.value) ?? 0) * direction;
    })
    .map(({ symbol }) => symbol);
}
