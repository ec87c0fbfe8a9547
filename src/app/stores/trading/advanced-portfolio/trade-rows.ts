/*
 * Turns a past trade into a table row and converts finished rows into other currencies. The side
 * of the order gives the quantity its sign, and that sign then decides the direction of the
 * amounts worked out from it. `tradeRow()` has to come first, as `convertTradeRow()` works on its
 * result.
 */
import { AssetClassTypes } from '@protocol/codes/instruments';
import { OrderSides } from '@protocol/codes/orders';
import { TradeResultRecord } from '@protocol/trade/report-records';
import { StockEntity } from '../../market-data/quotes/stock-entity';
import { convertAmount, sumOf, tidyAmount, toNumber, valueAtPrice } from '../money/amounts';
import { NO_NUMBER } from '@app/core/formatting/number-text';
import { FullConversion } from '../portfolio/holding-conversions.service';

/** 1 for what adds to a position, -1 for what takes from it. */
const signs: Readonly<Record<string, number | undefined>> = {
  [OrderSides.Buy]: 1,
  [OrderSides.BuyToCover]: 1,
  [OrderSides.Sell]: -1,
  [OrderSides.ShortSell]: -1,
};

/** A trade of the past; money in the row's `currency`. */
export interface TradeRow {
  readonly symbol: string;
  readonly exchange: string;
  readonly sector: string;
  /** "YYYY-MM-DD" */
  readonly dateTime: string;
  readonly date: string;
  /** Negative when sold. */
  readonly quantity: number | string;
  readonly astCls: string;
  readonly astClsCode: number;
  readonly currency: string;
  readonly orderNumber: string;
  /**
   * Without commission: negative when bought, positive when sold.
   */
  readonly proceeds: number;
  readonly tPrice: number;
  readonly cPrice: number;
  readonly commFee: number;
  readonly basis: number;
  readonly realizedPL: number;
  readonly mtmPL: number;
}

/**
 * Converted in every row; the names must be number fields of `TradeRow`.
 */
const amounts = ['proceeds', 'commFee', 'basis', 'realizedPL', 'mtmPL'] as const;
const prices = ['tPrice', 'cPrice'] as const;

export interface TradeSurroundings {
  readonly stock: StockEntity;
  /** The name of its kind. */
  readonly astCls: string;
  /** Into the major currency of the instrument. */
  readonly conversion: FullConversion;
  readonly currency: string;
  readonly dateTime: string;
}

export function tradeRow(
  record: TradeResultRecord,
  { stock, astCls, conversion, currency, dateTime }: TradeSurroundings,
): TradeRow {
  const { exchange = '', symbol = '', date, qmdOrderNo = '' } = record;
  const { sectorCode: sector, assetClass: astClsCode } = stock;
  // An unknown side gives NaN, which stays NaN through the multiplication and is shown as
  // `NO_NUMBER`, not as a quantity of 0.
  const sign = signs[record.side ?? ''] ?? NaN;
  const quantity = sign * Number(record.qty);
  const money = tradeMoney(record, quantity, stock.lastTradePrice, conversion);
  return {
    symbol,
    exchange,
    sector,
    dateTime,
    date,
    astCls,
    astClsCode,
    currency,
    orderNumber: qmdOrderNo,
    ...money,
    quantity: Number.isNaN(quantity) ? NO_NUMBER : quantity,
  };
}

function tradeMoney(record: TradeResultRecord, quantity: number, lastTradePrice: number, conversion: FullConversion) {
  const { priceFactor } = conversion;
  const tradePrice = toNumber(record.orderPrice);
  // A last price of 0 counts as no price, and the closing price in the record takes its place.
  const currentPrice = lastTradePrice || toNumber(record.closePrice);
  const commission = toNumber(record.commission);
  const realizedPL = toNumber(record.profitOrLoss);
  // Carries the sign of the quantity, so proceeds are its opposite.
  const value = valueAtPrice(quantity, tradePrice, conversion);
  // At a price factor, rate and unit of 1, 100 bought at 5 with a commission of 10 have a basis of
  // 510. Sold at 5 with a profit of 90, they give -500 + 10 + 90 = -400, the cost of what was
  // sold.
  const paid = value === 0 ? 0 : value + commission;
  // If either price is missing the change is 0; otherwise the whole price would pass for a gain or
  // loss.
  const priceChange = tradePrice && currentPrice ? currentPrice - tradePrice : 0;
  return {
    proceeds: tidyAmount(-value),
    tPrice: valueAtPrice(1, tradePrice, { priceFactor }),
    cPrice: valueAtPrice(1, currentPrice, { priceFactor }),
    commFee: tidyAmount(-commission),
    basis: sumOf([paid, realizedPL]),
    realizedPL,
    mtmPL: valueAtPrice(quantity, priceChange, conversion),
  };
}

/** A copy of the row in another currency, which is worth `rate` of its own. Bonds are priced in per cent. */
export function convertTradeRow(row: TradeRow, rate: number): TradeRow {
  // `Number()` is needed because `===` never finds a text equal to a number.
  const isInPercent = row.astClsCode === Number(AssetClassTypes.FixedIncome);
  const names = isInPercent ? amounts : [...amounts, ...prices];
  // Prices in per cent stay the same in any currency, so a bond's two prices are left out here.
  const converted = names.map(name => [name, convertAmount(row[name], rate)]);
  return { ...row, ...Object.fromEntries(converted) } as TradeRow;
}
