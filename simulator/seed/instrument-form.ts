/*
 * Turns the short description of a symbol into a complete listing. `list` combines three sources:
 * the form, the exchange and common defaults, with the form winning wherever it speaks. Its
 * helpers derive week start and session times from the exchange's calendar, the times in UTC for
 * the given day. The seeds of bonds and funds look up their exchange with `exchangeOf` and pass it
 * on to `list`.
 */
import { zoneOffset } from '../clock/time-zone';
import { Exchange, Text } from '../market/exchange';
import { Instrument } from '../market/instrument';
import { Listing, MarketModel } from '../market/listing';
import { MarketStatus } from '@protocol/codes/market-data';
import { exchangeByCode } from '../market/exchanges';

/**
 * Fields for which `list` has a default, so that a form may leave them out.
 */
type Optional =
  'dispCode' | 'longDesc' | 'instrumentType' | 'tcl3' | 'marketID' | 'sectorCode' | 'isSharia' | 'symbolFlag';

/** What a symbol must say of itself; the rest follows from its exchange. */
export type InstrumentForm = Pick<Instrument, 'symbolCode' | 'shortDesc' | 'assetClass' | 'tcl1' | 'tcl2'> &
  Partial<
    Pick<
      Instrument,
      Optional | 'currency' | 'country' | 'decimalPlaces' | 'isin' | 'multiplier' | 'equityMinQty' | 'extra'
    >
  > & {
    /**
     * This and the type name are no fields of an instrument: `list` takes them out and puts them
     * into `extra`, and the number also into the default ISIN.
     */
    readonly companyNumber: number;
    readonly typeName: Text;
  };

const MINUTE_MS = 60_000;

export function exchangeOf(exchangeCode: string): Exchange {
  const exchange = exchangeByCode.get(exchangeCode);
  // A mistyped code stops the start here instead of producing a listing without an exchange.
  if (!exchange) throw new RangeError(`Unknown exchange ${exchangeCode}`);
  return exchange;
}

/** The wire counts the days of a week from Monday on, so that Sunday is the seventh. */
function weekStart({ calendar }: Exchange): string {
  const [first = 0] = calendar.weekdays;
  // The calendar has 0 for Sunday: a week that begins with 0 gives "7", one that begins with 1
  // gives "1".
  return String(first === 0 ? 7 : first);
}

function sessionTimes({ calendar, timeZone }: Exchange, today: number): { openTime: string; closeTime: string } {
  // The offset in minutes is that of the given day, so the times follow daylight saving.
  const offset = zoneOffset(timeZone, today);
  const text = (status: MarketStatus, otherwise: number): string => {
    const startMin = calendar.states.find(state => state.status === status)?.startMin ?? otherwise;
    // Minutes of the local day become UTC text: 600 with an offset of 180 is 420, or "0700".
    // Counting from the epoch lets a negative result wrap round: 60 less 180 is -120, or "2200".
    return new Date((startMin - offset) * MINUTE_MS).toISOString().slice(11, 16).replace(':', '');
  };
  // Stands in when the calendar has no state `Open`: the first state that isn't the pre-open.
  const open = calendar.states.find(state => state.status !== MarketStatus.PreOpen)?.startMin ?? 0;
  // Where there is a pre-close, trading counts as closed from its start. Without either state the
  // day ends at minute 1440, midnight local time.
  const hasPreClose = calendar.states.some(state => state.status === MarketStatus.PreClose);
  return {
    openTime: text(MarketStatus.Open, open),
    closeTime: text(hasPreClose ? MarketStatus.PreClose : MarketStatus.Close, 1440),
  };
}

/** Completes a symbol with what its exchange says and what most symbols have in common. */
export function list(exchange: Exchange, today: number, form: InstrumentForm, model: MarketModel): Listing {
  // `given` is spread over the defaults and so replaces them. Currency, country and multiplier
  // follow it because their fallbacks are already worked out. `extra` is merged, not replaced,
  // with the form's entries last. The default ISIN is built from country and number: SA and 90
  // give SA0000000090.
  const { companyNumber, typeName, ...given } = form;
  const currency = form.currency ?? exchange.currency;
  const country = form.country ?? exchange.countryCode;
  const multiplier = form.multiplier ?? 1;
  const instrument: Instrument = {
    key: `${exchange.exchangeCode}~${form.symbolCode}`,
    exchangeCode: exchange.exchangeCode,
    dispCode: form.symbolCode,
    longDesc: form.shortDesc,
    instrumentType: 0,
    tcl3: 0,
    marketID: '-',
    settlementCurrency: form.currency ?? exchange.settlementCurrency,
    priceFactor: exchange.priceFactor,
    sectorCode: '',
    isin: `${country === 'GO' ? 'XS' : country}${String(companyNumber).padStart(10, '0')}`,
    decimalPlaces: exchange.decimalPlaces,
    equityMinQty: 1,
    isSuspended: false,
    isSharia: false,
    symbolFlag: 0,
    ...given,
    currency,
    country,
    multiplier,
    extra: {
      displayCurrency: currency,
      figi: 'null',
      lotSize: multiplier,
      symbolCompanyId: `C${companyNumber}`,
      tclDescription: typeName,
      weekStart: weekStart(exchange),
      ...sessionTimes(exchange, today),
      ...form.extra,
    },
  };
  return { instrument, model };
}
