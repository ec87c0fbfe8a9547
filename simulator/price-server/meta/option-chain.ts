/*
 * Answers with the option chain of an underlying: every expiry it has, and the rows of one.
 * Contracts are found by the underlying they name, their expiries are collected, and those of the
 * chosen date are paired into rows of call and put.
 */
import { textOf } from '@protocol/json';
import { PriceAnswerStatus } from '@protocol/price/answer';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { symbolRecord } from '../../reference-data/symbol-record';
import type { Language } from '../../reference-data/text';
import { MetaHandler, nothingFound } from './meta-handler';

const CALL = 1;
const OPTION_EXCHANGE = 'OPRA';

/**
 * Call and put are filled in one by one; a row may end with only one of them.
 */
interface ChainRow {
  readonly optionDate: string;
  /** "W" weekly, "M" monthly. */
  readonly term: string;
  readonly rootSymbol: string;
  readonly strikePrice: number;
  call?: Record<string, unknown>;
  put?: Record<string, unknown>;
}

/** Expiries of an underlying, and the contracts of one of them by ascending strike. */
export function optionChain(market: Market): MetaHandler {
  return (request, { language }) => {
    const contracts = contractsOf(market, request.SYM ?? '');
    // The term goes last as a single letter, so date and term can be made distinct and sorted as
    // one text, then cut apart: `20260619M` gives `20260619` and `M`.
    const expiries = contracts.map(({ extra }) => `${textOf(extra['optionDate'])}${textOf(extra['term'])}`);
    const dates = [...new Set(expiries)]
      .toSorted()
      .map(expiry => ({ optionDate: expiry.slice(0, -1), term: expiry.slice(-1) }));
    // Chosen by date alone, so weekly and monthly rows of that day come together.
    const chosen = request.PRM ?? dates[0]?.optionDate;
    const rows = rowsOf(
      contracts.filter(({ extra }) => extra['optionDate'] === chosen),
      language,
    );
    if (dates.length === 0) return nothingFound;
    return { STC: PriceAnswerStatus.Good, DATES: dates, ROWS: rows };
  };
}

function contractsOf(market: Market, underlying: string): readonly Instrument[] {
  return market
    .symbolsOf(OPTION_EXCHANGE)
    .filter(({ extra }) => `${textOf(extra['underlyingExchange'])}~${textOf(extra['underlingStock'])}` === underlying);
}

function rowsOf(contracts: readonly Instrument[], language: Language): ChainRow[] {
  const rows = new Map<string, ChainRow>();
  for (const contract of contracts) {
    const { extra } = contract;
    const strikePrice = Number(extra['strikePrice']);
    // Root and term belong to the key, so contracts with equal strikes but different roots stay in
    // separate rows.
    const key = `${textOf(extra['term'])} ${textOf(extra['rootSymbol'])} ${strikePrice}`;
    const row = rows.get(key) ?? {
      optionDate: textOf(extra['optionDate']),
      term: textOf(extra['term']),
      rootSymbol: textOf(extra['rootSymbol']),
      strikePrice,
    };
    // Whatever is not a call is entered as a put.
    row[extra['optionType'] === CALL ? 'call' : 'put'] = symbolRecord(contract, language);
    rows.set(key, row);
  }
  return [...rows.values()].sort((one, other) => one.strikePrice - other.strikePrice);
}
