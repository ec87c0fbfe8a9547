/*
 * Answers with the contract terms of one or more instruments that have margin rates. Symbols are
 * looked up, those without rates are dropped, and the rest become one record each from instrument
 * fields, the current tick size and fixed financing rates.
 */
import { PriceAnswerStatus } from '@protocol/price/answer';
import { marginRatesOf, textField } from '../../accounts/instrument-kind';
import type { Instrument } from '../../market/instrument';
import type { Market } from '../../market/market';
import { splitList } from '../live/feed';
import { MetaHandler, nothingFound } from '../meta/meta-handler';

const END_OF_DAY = '2400';
const LONG_FINANCING = -6.85;
const SHORT_FINANCING = 1.35;

/** The terms of what is traded on a deposit. */
export function contractSpecifications(market: Market): MetaHandler {
  return request => {
    // Unknown symbols turn into an empty list and vanish, so one bad key does not spoil the
    // others.
    const instruments = splitList(request.SYM).flatMap(key => market.instruments.get(key) ?? []);
    const CONTRACT_SPEC = instruments.filter(marginRatesOf).map(instrument => specification(market, instrument));
    return CONTRACT_SPEC.length > 0 ? { STC: PriceAnswerStatus.Good, CONTRACT_SPEC } : nothingFound;
  };
}

function specification(market: Market, instrument: Instrument) {
  const { exchangeCode, symbolCode, tcl1, currency, multiplier, equityMinQty } = instrument;
  const [openTime = '', closeTime = ''] = ['openTime', 'closeTime'].map(name => textField(instrument, name));
  const { initial = 0, maintenance = 0 } = marginRatesOf(instrument) ?? {};
  // Equal opening and closing times mean trading round the clock: 0000 and 0000 become
  // "0000-2400". Rates are held as fractions, so 0.05 is sent as 5. The tick size is looked up for
  // the last price, or for 0 without a quote.
  return {
    exchangeCode,
    symbolCode,
    tcl1,
    currency,
    tradingHours: `${openTime}-${closeTime === openTime ? END_OF_DAY : closeTime}`,
    // The lot that tickets name.
    lotSize: equityMinQty === 1 ? multiplier : equityMinQty,
    minimumQuantity: equityMinQty,
    tickSize: market.tickSize(instrument.key, market.quote(instrument.key)?.lastTradePrice ?? 0),
    marginRate: initial * 100,
    maintenanceMargin: maintenance * 100,
    longFinancing: LONG_FINANCING,
    shortFinancing: SHORT_FINANCING,
  };
}
