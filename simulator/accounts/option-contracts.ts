import { AssetClassTypes, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType } from '@protocol/codes/options';
import type { Instrument, SymbolKey } from '../market/instrument';

export const OPTION_EXCHANGE = 'OPRA';
const SHARES_PER_CONTRACT = 100;

/** What the code of a contract says of it. */
export interface ContractCode {
  /** Code of the share behind it. */
  readonly root: string;
  /** "YYYYMMDD" */
  readonly expiry: string;
  readonly isCall: boolean;
  readonly strike: number;
}

/** Codes are root, backslash, year, month letter (A to L for calls, M to X for puts) and day, backslash, strike. */
export function readContractCode(key: SymbolKey): ContractCode | undefined {
  const parts = /~(.+)\\(\d\d)([A-X])(\d\d)\\([\d.]+)$/.exec(key) ?? [];
  const [, root = '', year = '', letter = '', day = '', strike] = parts;
  if (strike === undefined) return undefined;
  const month = letter.charCodeAt(0) - 'A'.charCodeAt(0);
  const expiry = `20${year}${String((month % 12) + 1).padStart(2, '0')}${day}`;
  return { root, expiry, isCall: month < 12, strike: Number(strike) };
}

/** Describes a contract that is no longer listed, as far as its code tells. */
export function endedContract(key: SymbolKey): Instrument | undefined {
  const [exchangeCode = '', symbolCode = ''] = key.split('~');
  const code = exchangeCode === OPTION_EXCHANGE ? readContractCode(key) : undefined;
  if (!code) return undefined;
  const { root, expiry, isCall, strike } = code;
  const name = { EN: `${root} ${strike} ${isCall ? 'C' : 'P'}`, AR: `${root} ${strike} ${isCall ? 'C' : 'P'}` };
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
    multiplier: SHARES_PER_CONTRACT,
    country: 'US',
    sectorCode: '',
    isin: '',
    decimalPlaces: 2,
    equityMinQty: 1,
    isSuspended: true,
    isSharia: false,
    symbolFlag: 0,
    extra: { optionType: isCall ? OptionType.Call : OptionType.Put, strikePrice: strike, optionDate: expiry },
  };
}
