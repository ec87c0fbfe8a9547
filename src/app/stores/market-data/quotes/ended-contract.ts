import { AssetClassTypes, AssetCategory, InstrumentTypeCode } from '@protocol/codes/instruments';
import { OptionType, readContractCode } from '@protocol/codes/options';
import { readDate, writeDate } from '@app/core/formatting/date-pattern';
import type { StockFields } from './stock-fields';

/** Contracts are for so many shares unless their reference data say otherwise. */
const USUAL_SIZE = 100;
const DECIMALS = 2;
/** Their kind among traded products. */
const EQUITY_OPTIONS = 41;

/**
 * Once a contract has ended, the back end may know nothing of it any more, though it still stands in orders, trades and
 * results: its code tells what it was. Nothing for other symbols, and for contracts that are traded `today` ("YYYYMMDD").
 */
export function endedContract(symbolCode: string, today: string): Partial<StockFields> | undefined {
  const code = readContractCode(symbolCode);
  if (!code || code.expiry >= today) return undefined;
  const { expiry: optionDate, optionType, root, strike } = code;
  const day = writeDate(readDate(optionDate, 'YYYYMMDD'), 'DD MMM');
  const name = `${root} ${day} ${strike} ${optionType === OptionType.Call ? 'C' : 'P'}`;
  return {
    dispCode: name,
    shortDesc: name,
    longDesc: name,
    assetClass: AssetClassTypes.Options,
    instrumentType: InstrumentTypeCode.OPTION,
    tcl1: AssetCategory.TradedProducts,
    tcl2: EQUITY_OPTIONS,
    optionDate,
    optionType,
    rootSymbol: root,
    strikePrice: Number(strike),
    underlingStock: root,
    lotSize: USUAL_SIZE,
    decimalPlaces: DECIMALS,
    isSuspended: true,
  };
}
