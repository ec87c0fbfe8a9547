import { OrderSides } from '@protocol/codes/orders';

export interface DividendRecord {
  readonly stockName?: string;
  readonly exDividendDate?: string;
  readonly paymentDate?: string;
  readonly name?: string;
  readonly dividendValue?: number;
  readonly shares?: number;
  readonly grossValue?: number;
  readonly receivedValue?: number;
  readonly currency?: string;
}

export interface AllocationChangeRecord {
  readonly exchange: string;
  readonly symbol: string;
  readonly startQuantity?: number;
  readonly endQuantity?: number;
  readonly startValue?: number;
  readonly endValue?: number;
  readonly startDate?: string;
  readonly endDate?: string;
}

/** Prices are in the quoted unit. */
export interface PositionPnLRecord {
  readonly exchange: string;
  readonly symbol: string;
  readonly isin?: string;
  /** Of the amounts, where no market quotes the instrument. */
  readonly currency?: string;
  readonly endQuantity?: number;
  readonly avgCost?: number;
  readonly initialPrice?: number;
  readonly initialValue?: number;
  readonly realizedPnL?: number;
  readonly endPrice?: number;
  readonly endValue?: number;
  readonly unRealizedPnL?: number;
}

export interface TradeResultRecord {
  readonly exchange?: string;
  readonly symbol?: string;
  readonly date: string;
  readonly qty?: number;
  readonly side?: OrderSides;
  readonly orderPrice?: number;
  readonly commission?: number;
  readonly profitOrLoss?: number;
  readonly closePrice?: number;
  readonly qmdOrderNo?: string;
  readonly currency?: string;
}

export interface TradeRankRecord {
  readonly symbol: string;
  readonly startDate?: string;
  readonly endDate?: string;
  readonly profitOrLoss?: number;
}

export interface TreasuryBillRecord {
  readonly currency?: string;
  readonly maturity?: number;
  readonly conversionRate?: number;
  readonly investmentAmount?: number;
  readonly startingDate?: string;
  readonly expireTime?: string;
  readonly valueAtMaturity?: number;
}
