import { RecurringPaymentFrequency, TradeRequestStatus } from '@protocol/codes/cash';
import { ExerciseStatus } from '@protocol/codes/options';
import { OrderStatus } from '@protocol/codes/orders';

export interface ExecutionRecord {
  readonly transactionTime?: string;
  readonly transactionId: string;
  readonly orderStatus?: OrderStatus;
  readonly lastPrice?: number;
  readonly lastShare?: number;
  readonly commission?: number;
}

export interface ClosedPositionRecord {
  readonly transactionDateTime?: string;
  readonly symbol: string;
  readonly exchange: string;
  readonly isin?: string;
  readonly qty?: number;
  readonly orderPrice?: number;
  readonly netOrdVal?: number;
  readonly avgCost?: number;
  readonly netAverageCost?: number;
  readonly realProfOrLoss?: number;
  readonly realProfOrLossPerc?: number;
  readonly fixedIncome?: number;
  readonly orderPriceFI?: number;
  readonly avgCostFI?: number;
  readonly qmdOrderNo?: string;
}

export interface TransactionRecord {
  readonly transactionTime?: string;
  readonly transactionId: string;
  readonly type?: number;
  readonly description?: string;
  readonly amount?: number;
  readonly currency?: string;
  readonly cashAccountNumber?: string;
  readonly balance?: number;
}

/** An amount in `buyCurrency` times a rate is the amount in `targetCurrency`. */
export interface ExchangeRateRecord {
  readonly buyCurrency: string;
  readonly targetCurrency: string;
  readonly buyRate: number;
  readonly sellRate: number;
}

export interface CashRequestRecord {
  readonly requestId: string;
  readonly type?: number;
  readonly status?: TradeRequestStatus;
  readonly amount?: number;
  readonly currency?: string;
  readonly fromCashAccount?: string;
  readonly toCashAccount?: string;
  readonly paymentMethod?: string;
  readonly date?: string;
  readonly rejectReason?: string;
}

/** A request to exercise an option. Nothing tells one from another. */
export interface ExerciseRecord {
  readonly status?: ExerciseStatus;
  /** Contracts. */
  readonly qty?: number;
}

export interface RecurringPaymentRecord {
  readonly recurringPaymentId: string;
  readonly symbol?: string;
  readonly exchange?: string;
  readonly portfolio?: string;
  readonly amount?: number;
  readonly currency?: string;
  readonly frequency?: RecurringPaymentFrequency;
  readonly creationTime?: string;
  /** Days of the last and the next payment, "YYYYMMDD"; before the first one there is no last. */
  readonly lastPayDate?: string;
  readonly nextPayDate?: string;
  readonly status?: number;
}
