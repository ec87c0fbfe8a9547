import { TradeAuthRequestTypes } from '@protocol/trade/message-types';
import { TradeRequests } from '@protocol/trade/requests';
import { TradeRestEndpoints } from '@protocol/trade/rest-endpoints';

type ByRequest<T> = Readonly<Partial<Record<TradeRequests, T>>>;

/** What the user's data is asked by, once he has a token. */
export const restQueries: ByRequest<TradeRestEndpoints> = {
  [TradeRequests.RestUserDetailsInfo]: TradeRestEndpoints.USER_DETAILS_INFO,
  [TradeRequests.RestUserConfigInfo]: TradeRestEndpoints.USER_CONFIG_INFO,
  [TradeRequests.RestUserPriceInfo]: TradeRestEndpoints.USER_PRICE_INFO,
  [TradeRequests.RestPriceToken]: TradeRestEndpoints.PRICE_TOKEN,
  [TradeRequests.RestUserPortfolios]: TradeRestEndpoints.USER_PORTFOLIOS,
};

/** A login over REST: an envelope of its own type, sent to its own path. */
export interface RestLogin {
  readonly path: TradeRestEndpoints;
  readonly messageType: TradeAuthRequestTypes;
}

const userLogin: RestLogin = {
  path: TradeRestEndpoints.USER_LOGIN,
  messageType: TradeAuthRequestTypes.AccessToken,
};

export const restLogins: ByRequest<RestLogin> = {
  [TradeRequests.Authentication]: userLogin,
  [TradeRequests.AuthenticationLegacy]: userLogin,
  [TradeRequests.SSOAuthentication]: userLogin,
  [TradeRequests.ValidateOTP]: {
    path: TradeRestEndpoints.OTP_VALIDATION,
    messageType: TradeAuthRequestTypes.ValidateOTP,
  },
};
