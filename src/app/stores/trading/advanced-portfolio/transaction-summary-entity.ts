/*
 * Keeps twelve amounts that sum up one period of a portfolio and gives each as formatted text. A
 * single function lists the keys with their zeros: the type is inferred from it and the
 * constructor fills a new entity from it, so a key added there is typed and initialised together.
 * Its display getter still has to be written by hand. The getters read the field afresh at each
 * call and pass the wanted decimals to the shared formatter.
 */
import { formatPriceValue } from '@app/core/formatting/number-text';
import { BaseTradeEntity } from '../base-trade-entity';

/** Each as it changed the cash or the value of the holdings. */
export function transactionFigures() {
  return {
    buyingCashReduction: 0,
    buyingHoldingVal: 0,
    sellingCashAddition: 0,
    sellingHoldingVal: 0,
    cashDividends: 0,
    holdingDividends: 0,
    holdingSplits: 0,
    holdingAdjustments: 0,
    charges: 0,
    deposits: 0,
    withdrawals: 0,
    refundsVal: 0,
  };
}

type Figures = ReturnType<typeof transactionFigures>;

/**
 * Only the compiler learns of the figures here: the cast adds no field at run time, so they exist
 * just because the constructor sets them.
 */
const TransactionSummaryBase = BaseTradeEntity as new () => BaseTradeEntity & Figures;

/** What moved the portfolio during a period. Screens show this object itself. */
export class TransactionSummaryEntity extends TransactionSummaryBase {
  constructor() {
    super();
    this.setValues(transactionFigures());
  }

  getDisplayBuyingCashReduction(decimals: number): string {
    return formatPriceValue(this.buyingCashReduction, decimals);
  }

  getDisplayBuyingHoldingVal(decimals: number): string {
    return formatPriceValue(this.buyingHoldingVal, decimals);
  }

  getDisplaySellingCashAddition(decimals: number): string {
    return formatPriceValue(this.sellingCashAddition, decimals);
  }

  getDisplaySellingHoldingVal(decimals: number): string {
    return formatPriceValue(this.sellingHoldingVal, decimals);
  }

  getDisplayCashDividends(decimals: number): string {
    return formatPriceValue(this.cashDividends, decimals);
  }

  getDisplayHoldingDividends(decimals: number): string {
    return formatPriceValue(this.holdingDividends, decimals);
  }

  getDisplayHoldingSplits(decimals: number): string {
    return formatPriceValue(this.holdingSplits, decimals);
  }

  getDisplayHoldingAdjustments(decimals: number): string {
    return formatPriceValue(this.holdingAdjustments, decimals);
  }

  getDisplayCharges(decimals: number): string {
    return formatPriceValue(this.charges, decimals);
  }

  getDisplayDeposits(decimals: number): string {
    return formatPriceValue(this.deposits, decimals);
  }

  getDisplayWithdrawals(decimals: number): string {
    return formatPriceValue(this.withdrawals, decimals);
  }

  getDisplayRefundsVal(decimals: number): string {
    return formatPriceValue(this.refundsVal, decimals);
  }
}
