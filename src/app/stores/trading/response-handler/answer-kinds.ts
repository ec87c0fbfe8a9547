import { TradeMetaGroups } from '@protocol/trade/groups';
import { TradeRequests } from '@protocol/trade/requests';
import {
  CustomInquiryResponseTypes,
  FinanceResponseTypes,
  TradingInquiryResponseTypes,
} from '@protocol/trade/response-types';
import { OrderDetailRequestKind } from '@app/constants/order-submission-types';
import { TradeResponse } from '@app/core/trade/trade-response';
import { ResponseMatch, matches } from './response-match';

/** Answers that a REST login waits for itself. */
const loginRequests: ReadonlySet<TradeRequests | undefined> = new Set([
  TradeRequests.Authentication,
  TradeRequests.SSOAuthentication,
  TradeRequests.AuthenticationLegacy,
  TradeRequests.ValidateOTP,
  TradeRequests.RestUserDetailsInfo,
  TradeRequests.RestUserPriceInfo,
  TradeRequests.RestUserConfigInfo,
  TradeRequests.RestPriceToken,
]);

/** Answers to what the user asked of the brokerage's staff. */
const requestAnswers: readonly ResponseMatch[] = [
  {
    group: TradeMetaGroups.Finance,
    types: [FinanceResponseTypes.Deposit, FinanceResponseTypes.Withdraw, FinanceResponseTypes.Cancel],
  },
  { group: TradeMetaGroups.CustomInquiry, types: [CustomInquiryResponseTypes.LevelTwoAgreementDownload] },
];

/** Answers to what a ticket asks while it is filled in, each with a field that it always holds: types are shared. */
const ticketAnswers = [
  [OrderDetailRequestKind.OrderCommision, TradingInquiryResponseTypes.OrderCommision, 'commission'],
  [OrderDetailRequestKind.InitialMargin, TradingInquiryResponseTypes.InitialMargin, 'initalMarginAfter'],
  [
    OrderDetailRequestKind.MarginableBuyingPower,
    TradingInquiryResponseTypes.MarginableBuyingPower,
    'overNightMarginBuyingPower',
  ],
] as const;

export function isLoginAnswer({ header }: TradeResponse): boolean {
  return loginRequests.has(header.responseType);
}

export function isRequestAnswer(response: TradeResponse): boolean {
  return requestAnswers.some(match => matches(match, response));
}

export function ticketAnswerKind(response: TradeResponse): OrderDetailRequestKind | undefined {
  const found = ticketAnswers.find(
    ([, type, field]) =>
      matches({ group: TradeMetaGroups.TradingInquiry, types: [type] }, response) && matches({ field }, response),
  );
  return found?.[0];
}
