/** The holdings of a portfolio as a whole, in the currency asked for. */
export interface HoldingSummary {
  readonly MARKET_VAL: number;
  readonly COST_VAL: number;
  readonly GAIN_LOSS: number;
  readonly GAIN_LOSS_PER: number;
  /** Of bonds. */
  readonly ACC_INTEREST?: number;
}

/** A store of holdings, as far as the account summary asks it. */
export interface HoldingSummaries {
  /** `portfolio` is a security account number or "ALL". */
  getHoldingSummary(portfolio: string, currency: string, withoutLeveraged?: boolean): HoldingSummary;
  /** Whether there is a rate for everything that is held. */
  canConvert(portfolio: string, currency: string): boolean;
}

/** Stands in until a store of holdings has been created. */
export const noHoldings: HoldingSummaries = {
  getHoldingSummary: () => ({ MARKET_VAL: 0, COST_VAL: 0, GAIN_LOSS: 0, GAIN_LOSS_PER: 0, ACC_INTEREST: 0 }),
  canConvert: () => true,
};
