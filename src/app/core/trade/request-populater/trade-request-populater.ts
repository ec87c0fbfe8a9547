import { Injectable } from '@angular/core';
import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradingRequestTypes as Message } from '@protocol/trade/message-types';
import { OrderSubmissionType as Submission } from '@app/constants/order-submission-types';
import { OrderMessage } from '../order-terms';
import {
  populateAmendFixedIncomeOrder,
  populateFixedIncomeOrder,
  populateNewFundOrder,
  populateNewInvestmentOrder,
  populateRedeemFundOrder,
  populateRedeemInvestmentOrder,
  populateTopUpFundOrder,
  populateTopUpInvestmentOrder,
  populateTreasuryBillOrder,
} from './investment-orders';
import {
  populateAmendOrder,
  populateCancelOrder,
  populateConditionalOrder,
  populateNormalOrder,
  populateSpotOrder,
} from './market-orders';
import {
  populateCoveredCall,
  populateOptionExercise,
  populateOptionOrder as populateOptionTerms,
} from './option-orders';
import { isEmptyBracket } from './order-parts';
import { OrderWriter, OrderToSend } from './order-to-send';

const steps: Readonly<Record<Submission, OrderWriter>> = {
  [Submission.NormalOrder]: populateNormalOrder,
  [Submission.ConditionalOrder]: populateConditionalOrder,
  [Submission.CFDOrder]: as(Message.CFDOrder, populateNormalOrder),
  [Submission.ForexOrder]: as(Message.ForexOrder, populateNormalOrder),
  [Submission.FuturesOrder]: as(Message.FuturesOrder, populateNormalOrder),
  [Submission.SpotOrder]: populateSpotOrder,
  [Submission.CryptoOrder]: as(Message.CryptoOrder, populateNormalOrder),
  [Submission.FixedIncomeOrder]: populateFixedIncomeOrder,
  [Submission.AmendOrder]: populateAmendOrder,
  [Submission.AmendCFDOrder]: as(Message.AmendCFDOrder, populateAmendOrder),
  [Submission.AmendForexOrder]: as(Message.AmendForexOrder, populateAmendOrder),
  [Submission.AmendFuturesOrder]: as(Message.AmendFuturesOrder, populateAmendOrder),
  [Submission.AmendSpotOrder]: as(Message.AmendSpotOrder, populateAmendOrder),
  [Submission.AmendFixedIncomeOrder]: populateAmendFixedIncomeOrder,
  [Submission.AmendCryptoOrder]: as(Message.AmendCryptoOrder, populateAmendOrder),
  [Submission.CancelOrder]: populateCancelOrder,
  [Submission.CancelCFDOrder]: populateCancelOrder,
  [Submission.CancelForexOrder]: populateCancelOrder,
  [Submission.CancelFuturesOrder]: populateCancelOrder,
  [Submission.CancelSpotOrder]: populateCancelOrder,
  [Submission.CancelFixedIncomeOrder]: populateCancelOrder,
  [Submission.CancelCryptoOrder]: populateCancelOrder,
  [Submission.NewFundOrder]: populateNewFundOrder,
  [Submission.TopUpFundOrder]: populateTopUpFundOrder,
  [Submission.RedeemFundOrder]: populateRedeemFundOrder,
  [Submission.CancelFundOrder]: populateCancelOrder,
  [Submission.NewInvestmentOrder]: populateNewInvestmentOrder,
  [Submission.TopUpInvestmentOrder]: populateTopUpInvestmentOrder,
  [Submission.RedeemInvestmentOrder]: populateRedeemInvestmentOrder,
  [Submission.TreasuryBillOrder]: populateTreasuryBillOrder,
  [Submission.CancelTreasuryBillOrder]: as(Message.CancelTreasuryBillOrder, populateCancelOrder),
  [Submission.OptionExercise]: populateOptionExercise,
  [Submission.CoveredCall]: populateCoveredCall,
};

/** The message that an order becomes; nothing when it must not leave as it is. */
export function populateOrder(model: OrderMessage, order: OrderToSend): OrderMessage | undefined {
  const step = (steps as Readonly<Record<number, OrderWriter | undefined>>)[order.orderSubmissionType ?? 0];
  const filled = step?.({ ...model, messageGroup: TradeMetaGroups.Trading }, order);
  return filled && isEmptyBracket(filled) ? undefined : withBookKeeper(filled, order);
}

/** The same for an order of options. */
export function populateOptionOrder(model: OrderMessage, order: OrderToSend): OrderMessage | undefined {
  return withBookKeeper(populateOptionTerms(model, order), order);
}

@Injectable({ providedIn: 'root' })
export class TradeRequestPopulater {
  readonly populateOrder = populateOrder;
  readonly populateOptionOrder = populateOptionOrder;
}

function as(messageType: Message, step: OrderWriter): OrderWriter {
  return (model, order) => ({ ...step(model, order), messageType });
}

function withBookKeeper(model: OrderMessage | undefined, { bookKeeperCode }: OrderToSend) {
  return model && bookKeeperCode ? { ...model, bookKeeperCode } : model;
}
