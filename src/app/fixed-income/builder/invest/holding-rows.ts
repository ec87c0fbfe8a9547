/*
 * Prepares the holdings of a draft for a grid: one function makes the rows, the other the columns
 * that show them. Weights are rounded over the whole breakdown before rows are moved or dropped,
 * because each rounded weight is found by its position in the answer. Only liquid cash is treated
 * apart; it gets its own name and has no exchange, company or quantity.
 */
import { PortfolioDetailsAnswer } from '@protocol/services/advisory-records';
import { readSymbolKey } from '@protocol/price/symbol-key';
import { money, percent, quantity, symbol, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { roundBesideCash } from '../round-shares';
import { LIQUID_CASH } from './breakdown-shares';

/** A symbol of a draft, or its cash. */
export interface DraftHolding {
  readonly key: string;
  readonly symbol: string;
  /** Such as "ACME.NSDQ"; cash has none. */
  readonly symbolExchange: string;
  /** By which its logo is found. */
  readonly company: string | undefined;
  /** In per cent; all of them add up to 100. */
  readonly weight: number;
  /**
   * Undefined for cash, which is told by its allocation alone.
   */
  readonly quantity: number | undefined;
  readonly allocation: number;
}

/**
 * Supplied by the caller, so the rows need no access to texts or reference data.
 */
interface Names {
  readonly cash: string;
  readonly of: (key: string) => { readonly name: string; readonly company: string | undefined };
}

/** In the order of the answer, but cash stands last. */
export function holdingRows(
  breakdown: PortfolioDetailsAnswer['tickerBreakdowns'],
  names: Names,
): readonly DraftHolding[] {
  const weights = roundBesideCash(
    breakdown.map(({ weight }) => weight),
    breakdown.findIndex(({ key }) => key === LIQUID_CASH),
  );
  const rows = breakdown.map(({ key, quantity, allocation }, index): DraftHolding => {
    const shared = { key, allocation, weight: weights[index] ?? 0 };
    if (key === LIQUID_CASH) {
      return { ...shared, symbol: names.cash, symbolExchange: '', company: undefined, quantity: undefined };
    }
    const { name, company } = names.of(key);
    // A key that cannot be split is used whole as the code, with an empty exchange.
    const [exchange, code] = readSymbolKey(key) ?? ['', key];
    return { ...shared, symbol: name, symbolExchange: `${code}.${exchange}`, company, quantity };
  });
  const isCash = ({ key }: DraftHolding) => key === LIQUID_CASH;
  // Rows whose weight has been rounded to 0 are dropped last. As they add nothing, the weights
  // that remain have the same sum as before.
  return [...rows.filter(row => !isCash(row)), ...rows.filter(isCash)].filter(({ weight }) => weight !== 0);
}

/**
 * Does not depend on currency or screen, so one definition serves each call of holdingColumns().
 */
const weight = percent<DraftHolding>('weight', 'WEIGHT', { width: 70, minWidth: 70 });

/** What the portfolio is made of; `valueName` tells in which currency. */
export function holdingColumns(valueName: string, isPhone: boolean): readonly GridColumn<DraftHolding>[] {
  const name = symbol<DraftHolding>('symbol', 'SYMBOL', { width: isPhone ? 130 : 190, minWidth: 130 });
  const value = money<DraftHolding>('allocation', 'VALUE', {
    headerName: valueName,
    decimals: 2,
    width: 90,
    minWidth: 90,
  });
  // A phone gets just name, weight and value; logo, exchange and quantity are left out.
  if (isPhone) return [name, weight, value];
  return [
    { colId: 'managerLogo', headerName: '', width: 40, pinned: true, sortable: false, cellRenderer: 'companyLogo' },
    name,
    text('symbolExchange', 'EXCHANGE', { width: 100, minWidth: 100, fitsFrom: 480 }),
    weight,
    quantity('quantity', 'QUANTITY', { width: 90, minWidth: 90 }),
    value,
  ];
}
