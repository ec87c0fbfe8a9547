/*
 * Turns an instrument of the market into the flat record that clients receive, in one language.
 * The record is put together with its texts still bilingual and translated as a whole at the end.
 */
import type { Instrument } from '../market/instrument';
import { inLanguage, Language } from './text';

/** What the reference data says about a symbol: the records of `TD`, `SYMS` and the option chain. */
export function symbolRecord(instrument: Instrument, language: Language): Record<string, unknown> {
  // `extra` is spread last, so a field in it replaces one of the same name above, such as the
  // fixed `lotSize` of 1.
  const record = {
    exchangeCode: instrument.exchangeCode,
    symbolCode: instrument.symbolCode,
    dispCode: instrument.dispCode,
    shortDesc: instrument.shortDesc,
    longDesc: instrument.longDesc,
    assetClass: instrument.assetClass,
    instrumentType: instrument.instrumentType,
    tcl1: instrument.tcl1,
    tcl2: instrument.tcl2,
    tcl3: instrument.tcl3,
    marketID: instrument.marketID,
    currency: instrument.currency,
    displayCurrency: instrument.currency,
    country: instrument.country,
    sectorCode: instrument.sectorCode,
    isin: instrument.isin,
    lotSize: 1,
    equityMinQty: instrument.equityMinQty,
    decimalPlaces: instrument.decimalPlaces,
    symbolFlag: instrument.symbolFlag,
    isSuspended: instrument.isSuspended,
    isSharia: instrument.isSharia,
    ...instrument.extra,
  };
  // Translating after the spread also covers bilingual texts that arrive through `extra`.
  return inLanguage(record, language);
}
