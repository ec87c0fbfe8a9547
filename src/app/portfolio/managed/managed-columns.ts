import { longSymbolName } from '@app/stores/market-data/quotes/symbol-name';
import { money, moneyWithCurrency, percent, price, quantity, symbol, text } from '@app/widget-framework/grid/columns';
import { GridColumn } from '@app/widget-framework/grid/grid-column';
import { ManagedRow } from './managed-row';

type Columns = readonly GridColumn<ManagedRow>[];

/** Amounts are in the currency of the product; without a number of decimals they have those of that currency. */
const describe = (isPhone: boolean, decimals: number | undefined) => ({
  /** What the customer has read when he chose it: nobody knows the codes of funds. */
  name: symbol<ManagedRow>('displaySymbol', 'PRODUCT', {
    width: isPhone ? 90 : 180,
    minWidth: 75,
    cellClass: 'strong has-two-lines',
    valueGetter: ({ data }) => (data?.stockObject ? longSymbolName(data.stockObject) : data?.displaySymbol),
  }),
  worth: money<ManagedRow>('marketValue', 'MARKET_VALUE', { width: 110, decimals }),
  gain: money<ManagedRow>('gainLoss', 'GAIN_LOSS', { width: isPhone ? 85 : 100, isColoured: true, decimals }),
  currency: text<ManagedRow>('currency', 'CURRENCY', { width: 80 }),
  /** For phones, which have no room for a column of currencies. */
  worthWithCurrency: moneyWithCurrency<ManagedRow>('marketValue', 'MARKET_VALUE', { width: 120, decimals }),
  /** With what was paid out: a bond falls by its interest on the day that this comes. */
  totalReturn: percent<ManagedRow>('wealthTotalReturn', 'TOTAL_RETURN', {
    width: isPhone ? 70 : 90,
    isColoured: true,
    ...(isPhone && { minWidth: 46, fitsFrom: 330 }),
  }),
});

/** Funds, strategies and ETFs. */
export function investmentColumns(isPhone: boolean, decimals?: number): Columns {
  const { name, worth, gain, currency, worthWithCurrency, totalReturn } = describe(isPhone, decimals);
  if (isPhone) return [name, worthWithCurrency, gain, totalReturn];
  return [
    name,
    { field: 'assetClassName', lanKey: 'KIND', cellRenderer: 'wealthClassType', width: 150, fitsFrom: 760 },
    quantity('wealthQuantity', 'QUANTITY', { width: 90 }),
    money('costValue', 'COST_VALUE', { width: 110, decimals }),
    ...[worth, gain, totalReturn, currency],
  ];
}

/** Bonds, whose prices are in per cent of the face value. */
export function bondColumns(isPhone: boolean, decimals?: number): Columns {
  const { name, worth, gain, currency, worthWithCurrency, totalReturn } = describe(isPhone, decimals);
  const faceValue = money<ManagedRow>('investmentAmount', 'FACE_VALUE', { width: 100, decimals });
  if (isPhone) return [name, { ...faceValue, fitsFrom: 420 }, { ...worthWithCurrency, width: 110 }, gain, totalReturn];
  return [
    name,
    text('isin', 'ISIN', { width: 120, fitsFrom: 860 }),
    faceValue,
    price('calculatedAvgCost', 'AVG_COST', { width: 90 }),
    price('mktPrice', 'MARKET_PRICE', { width: 90 }),
    money('accruedInterest', 'ACCRUED_INTEREST', { width: 110, decimals }),
    ...[worth, gain, totalReturn, currency],
  ];
}
