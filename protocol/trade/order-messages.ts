import { TradingRequestTypes as Request } from './message-types';
import { OrderResponseTypes as Response } from './response-types';

export type OrderKind =
  | 'normal'
  | 'conditional'
  | 'futures'
  | 'option'
  | 'optionStrategy'
  | 'cfd'
  | 'fund'
  | 'spot'
  | 'strategy'
  | 'bond'
  | 'crypto'
  | 'forex'
  | 'treasuryBill'
  | 'exercise';

/** Requests that a kind of order knows, and the type of everything that the back end says about such an order. */
export interface OrderMessages {
  readonly create: Request;
  readonly topUp?: Request;
  readonly redeem?: Request;
  readonly amend?: Request;
  readonly cancel?: Request;
  readonly answer: Response;
}

export const orderMessages: Readonly<Record<OrderKind, OrderMessages>> = {
  normal: {
    create: Request.NormalOrder,
    amend: Request.AmendOrder,
    cancel: Request.CancelOrder,
    answer: Response.NormalOrder,
  },
  conditional: {
    create: Request.ConditionalOrder,
    amend: Request.AmendOrder,
    cancel: Request.CancelConditionalOrder,
    answer: Response.ConditionalOrder,
  },
  futures: {
    create: Request.FuturesOrder,
    amend: Request.AmendFuturesOrder,
    cancel: Request.CancelFuturesOrder,
    answer: Response.FuturesOrder,
  },
  option: {
    create: Request.OptionOrder,
    amend: Request.AmendOrder,
    cancel: Request.CancelOptionsOrder,
    answer: Response.OptionOrder,
  },
  /** Sent like an option, but with a list of legs. */
  optionStrategy: {
    create: Request.OptionOrder,
    amend: Request.AmendOptionOrder,
    cancel: Request.CancelOptionOrder,
    answer: Response.OptionOrderMultileg,
  },
  cfd: {
    create: Request.CFDOrder,
    amend: Request.AmendCFDOrder,
    cancel: Request.CancelCFDOrder,
    answer: Response.CFDOrder,
  },
  fund: {
    create: Request.NewFundOrder,
    topUp: Request.TopUpFundOrder,
    redeem: Request.RedeemFundOrder,
    cancel: Request.CancelFundOrder,
    answer: Response.FundOrder,
  },
  spot: {
    create: Request.SpotOrder,
    amend: Request.AmendSpotOrder,
    cancel: Request.CancelOrder,
    answer: Response.SpotOrder,
  },
  strategy: {
    create: Request.NewInvestmentOrder,
    topUp: Request.TopUpInvestmentOrder,
    redeem: Request.RedeemInvestmentOrder,
    cancel: Request.CancelConditionalOrder,
    answer: Response.InvestmentOrder,
  },
  /** A cancelled one is reported as `FixedIncomeOrderCancel`, a fractional one as `FixedIncomeFractionalOrder`. */
  bond: {
    create: Request.FixedIncomeOrder,
    amend: Request.AmendFixedIncomeOrder,
    cancel: Request.CancelFixedIncomeOrder,
    answer: Response.FixedIncomeOrder,
  },
  crypto: {
    create: Request.CryptoOrder,
    amend: Request.AmendCryptoOrder,
    cancel: Request.CancelCryptoOrder,
    answer: Response.CryptoOrder,
  },
  forex: {
    create: Request.ForexOrder,
    amend: Request.AmendForexOrder,
    cancel: Request.CancelForexOrder,
    answer: Response.ForexOrder,
  },
  treasuryBill: {
    create: Request.TreasuryBillOrder,
    cancel: Request.CancelTreasuryBillOrder,
    answer: Response.TreasuryBillOrder,
  },
  exercise: { create: Request.OptionExercise, answer: Response.OptionExercise },
};
