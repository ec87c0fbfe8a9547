import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType, readContractCode, type ContractCode } from '@protocol/codes/options';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { underlyingOf } from './instrument-kind';

export const OPTION_EXCHANGE = 'OPRA';

/** Contracts of a series whose code ends in a number were adjusted after a corporate action. */
export function sharesPerContract(root: string): number {
  return /\d$/.test(root) ? 150 : 100;
}

/** A symbol of the market, or a contract that was one: orders, trades and results outlive it. */
export function formerInstrument(market: Market, key: SymbolKey): Instrument | undefined {
  return market.instruments.get(key) ?? endedContract(key);
}

/** The share behind a contract. One that has ended doesn't tell, others of its series do. */
export function underlyingIn(market: Market, key: SymbolKey): SymbolKey | undefined {
  const own = underlyingOf(market.instruments.get(key));
  const root = own ? undefined : codeOf(key)?.root;
  if (root === undefined) return own;
  return underlyingOf(market.symbolsOf(OPTION_EXCHANGE).find(({ extra }) => extra['rootSymbol'] === root));
}

export function codeOf(key: SymbolKey): ContractCode | undefined {
  const [exchangeCode, symbolCode = ''] = key.split('~');
  return exchangeCode === OPTION_EXCHANGE ? readContractCode(symbolCode) : undefined;
}

/** Describes a contract that is no longer listed, as far as its code tells. */
export function endedContract(key: SymbolKey): Instrument | undefined {
  const [exchangeCode = '', symbolCode = ''] = key.split('~');
  const code = codeOf(key);
  if (!code) return undefined;
  const { root, expiry, optionType, strike } = code;
  const text = `${root} ${strike} ${optionType === OptionType.Call ? 'C' : 'P'}`;
  const name = { EN: text, AR: text };
  return {
    key,
    exchangeCode,
    symbolCode,
    dispCode: name.EN,
    shortDesc: name,
    longDesc: name,
    assetClass: AssetClassTypes.Options,
    instrumentType: InstrumentTypeCode.OPTION,
    tcl1: 8,
    tcl2: 41,
    tcl3: 0,
    marketID: '-',
    currency: 'USD',
    settlementCurrency: 'USD',
    priceFactor: 1,
    multiplier: sharesPerContract(root),
    country: 'US',
    sectorCode: '',
    isin: '',
    decimalPlaces: 2,
    equityMinQty: 1,
    isSuspended: true,
    isSharia: false,
    symbolFlag: 0,
    extra: { optionType, strikePrice: Number(strike), optionDate: expiry },
  };
}
