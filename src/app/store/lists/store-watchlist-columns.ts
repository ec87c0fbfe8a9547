/*
 * Defines the columns of the product table for each type of list. A name and a risk column stand
 * before every set, and the sets share column objects built once when the module loads. A list
 * that needs another width spreads a copy, so the shared object stays as it is for the others.
 * Small builders cover the repeated cases: fractions shown as per cent, and facts whose text comes
 * from the same service that writes them elsewhere.
 */
import { ValueFormatterParams, ValueGetterParams } from 'ag-grid-community';
import { StoreWatchlistTypes } from '@app/constants/investment-store';
import { TranslationKey } from '@app/core/localization/translations';
import { StoreWatchListEntity } from '@app/stores/store-lists/store-watch-list-entity';
import { markDelayed } from '@app/widget-framework/cells/symbols/delayed-symbol-cell.component';
import { serviceOf } from '@app/widget-framework/texts/cell-texts';
import { NumberOptions, money, percent, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ProductFact, ProductTexts } from '../cards/product-texts.service';

type Row = StoreWatchListEntity;
type FigureField = 'aum' | 'issueSize' | 'maturity' | 'minInvest' | 'price';

const name: GridColumn<Row> = {
  ...text<Row>('symbolDesc', 'NAME', { width: 220, minWidth: 180, flex: 2, staysInView: true }),
  cellRenderer: 'productSymbol',
};
const risk: GridColumn<Row> = { field: 'riskClass', lanKey: 'RISK', width: 60, cellRenderer: 'riskClass' };
const kind = text<Row>('tcl2Desc', 'KIND', { width: 120 });
/**
 * Has the same heading as the column before it but reads the third level, not the second. A list
 * shows one of the two.
 */
const theme = text<Row>('tcl3Desc', 'KIND', { width: 120 });
const manager = described('manager', 'FUND_MANAGER', 170);
const change = percent<Row>('perChg3M', 'PER_CHANGE_3M', { width: 135, isColoured: true });
const yearlyReturn = fraction('return1Y', 'TOTAL_RETURN_1Y', { width: 130, isColoured: true });
const deviation = fraction('stdDev1Y', 'STD_DEVIATION_1Y', { width: 80 });
const smallest = figure('minInvest', 'MIN_INVEST', 142);

/** By the type of the list. */
const columnSets: Readonly<Record<StoreWatchlistTypes, readonly GridColumn<Row>[]>> = {
  [StoreWatchlistTypes.watchlist]: [{ ...kind, width: 150 }, yearlyReturn, smallest, manager],
  [StoreWatchlistTypes.exchangeTradedFunds]: [
    theme,
    { ...figure('price', 'LAST_PRICE'), cellRendererSelector: markDelayed },
    change,
    yearlyReturn,
    percent<Row>('devYield', 'DIV_YIELD', { width: 90 }),
    figure('aum', 'AUM'),
  ],
  [StoreWatchlistTypes.mutualFunds]: [
    kind,
    figure('price', 'NAV'),
    change,
    yearlyReturn,
    deviation,
    money<Row>('sharpe', 'SHARPE_RATIO', { width: 95, decimals: 2 }),
    smallest,
    { ...manager, width: 120 },
  ],
  [StoreWatchlistTypes.investmentStrategy]: [
    described('goal', 'GOAL', 150),
    yearlyReturn,
    deviation,
    smallest,
    manager,
  ],
  [StoreWatchlistTypes.fixedIncome]: [
    percent<Row>('couponRate', 'COUPON', { width: 90 }),
    percent<Row>('ytm', 'YIELD', { width: 90 }),
    figure('maturity', 'YEARS_TO_MATURITY'),
    smallest,
    figure('issueSize', 'ISSUE_SIZE'),
  ],
};

/**
 * The record has a set for each type, so a new type does not compile until it gets its columns.
 */
export function columnsOf(type: StoreWatchlistTypes): readonly GridColumn<Row>[] {
  return [name, risk, ...columnSets[type]];
}

/** Rows have it as a fraction, customers read per cent. */
function fraction(
  field: 'return1Y' | 'stdDev1Y',
  lanKey: TranslationKey,
  options: NumberOptions<Row>,
): GridColumn<Row> {
  // A missing row or value becomes NaN. Without that, null times 100 would be 0 and look like a
  // real result. A value of 0.25 becomes 25. The options are spread last, so a getter among them
  // would win over this one.
  const valueGetter = ({ data }: ValueGetterParams<Row>) => (data?.[field] ?? NaN) * 100;
  return percent<Row>(field, lanKey, { valueGetter, ...options });
}

/**
 * The same column as a described one, with the heading and the cells styled as numbers.
 */
function figure(field: FigureField, fact: ProductFact, width = 100): GridColumn<Row> {
  return { ...described(field, fact, width), headerClass: 'num', cellClass: 'num' };
}

/** As on the card of the product. */
function described(field: FigureField | 'goal' | 'manager', fact: ProductFact, width: number): GridColumn<Row> {
  return {
    field,
    lanKey: fact,
    width,
    // Only the shown text is made here; the value of the cell stays the raw field. A row without
    // data, a missing service or a fact without text gives an empty cell.
    valueFormatter: (cell: ValueFormatterParams<Row>) =>
      (cell.data && serviceOf(cell, ProductTexts)?.textOf(fact, cell.data)) ?? '',
  };
}
