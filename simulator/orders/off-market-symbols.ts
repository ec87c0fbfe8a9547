import type { TradeRecord } from '../accounts/accounts';
import { formerInstrument } from '../accounts/option-contracts';
import type { Instrument, SymbolKey } from '../market/instrument';
import type { Market } from '../market/market';
import { exchangeCodeOf } from './order';

/** Portfolios that the advisory service has built are ordered under this exchange. */
export const BUILT_PORTFOLIOS = 'ROVO';
export const TREASURY = 'UST';
const DAY_MS = 86_400_000;

interface TreasuryBill {
  readonly symbol: string;
  /** Code of the maturity: 1, 2, 3, 6 and 9 months. */
  readonly maturity: number;
  readonly months: number;
  /** Per cent a year. */
  readonly annualInterest: number;
}

const treasuryBills: readonly TreasuryBill[] = [
  { symbol: 'TB1M', maturity: 1, months: 1, annualInterest: 4.1 },
  { symbol: 'TB2M', maturity: 2, months: 2, annualInterest: 4.15 },
  { symbol: 'TB3M', maturity: 3, months: 3, annualInterest: 4.2 },
  { symbol: 'TB6M', maturity: 4, months: 6, annualInterest: 4.25 },
  { symbol: 'TB9M', maturity: 5, months: 9, annualInterest: 4.3 },
];

export const SMALLEST_BILL_AMOUNT = 1000;
export const BILL_INCREMENT = 100;

/** The records of `usTreasurySymbolList`. */
export const treasurySymbols: readonly TradeRecord[] = treasuryBills.map(bill => ({
  exchange: TREASURY,
  symbol: bill.symbol,
  maturity: bill.maturity,
  annualInterest: bill.annualInterest,
  faceValue: SMALLEST_BILL_AMOUNT,
  minAmount: SMALLEST_BILL_AMOUNT,
  increment: BILL_INCREMENT,
}));

function billOf(key: SymbolKey): TreasuryBill | undefined {
  return treasuryBills.find(bill => key === `${TREASURY}~${bill.symbol}`);
}

/** As customers read it, such as "Treasury bills, 3 months". */
export function billName(key: SymbolKey): string {
  const { months = 0 } = billOf(key) ?? {};
  return `Treasury bills, ${months} ${months === 1 ? 'month' : 'months'}`;
}

export function isOffMarket(key: SymbolKey): boolean {
  return exchangeCodeOf(key) === BUILT_PORTFOLIOS || billOf(key) !== undefined;
}

/** A symbol of the market, also of a former one, or the stand-in for what is bought by its amount and has no price. */
export function instrumentOf(market: Market, key: SymbolKey): Instrument | undefined {
  return formerInstrument(market, key) ?? (isOffMarket(key) ? standIn(key) : undefined);
}

export interface Maturity {
  readonly time: number;
  readonly interestRate: number;
  readonly months: number;
  readonly annualInterest: number;
}

/** When a bill bought at that time is paid back, and the share of its amount that it earns until then. */
export function maturityOf(key: SymbolKey, boughtAt: number): Maturity | undefined {
  const bill = billOf(key);
  if (!bill) return undefined;
  const date = new Date(boughtAt);
  date.setUTCMonth(date.getUTCMonth() + bill.months);
  const days = Math.round((date.getTime() - boughtAt) / DAY_MS);
  const { months, annualInterest } = bill;
  return { time: date.getTime(), interestRate: (annualInterest * days) / 36_500, months, annualInterest };
}

function standIn(key: SymbolKey): Instrument {
  const symbolCode = key.slice(key.indexOf('~') + 1);
  const name = { EN: symbolCode, AR: symbolCode };
  return {
    key,
    exchangeCode: exchangeCodeOf(key),
    symbolCode,
    dispCode: symbolCode,
    shortDesc: name,
    longDesc: name,
    assetClass: 9,
    instrumentType: 0,
    tcl1: 0,
    tcl2: 0,
    tcl3: 0,
    marketID: '-',
    currency: 'USD',
    settlementCurrency: 'USD',
    priceFactor: 1,
    multiplier: 1,
    country: 'US',
    sectorCode: '',
    isin: '',
    decimalPlaces: 2,
    equityMinQty: 1,
    isSuspended: false,
    isSharia: false,
    symbolFlag: 0,
    extra: {},
  };
}
