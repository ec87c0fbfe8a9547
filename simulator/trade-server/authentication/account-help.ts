/*
 * Answers requests that may come before a login: asking for a code, resetting a password and
 * activating an account. A code is asked for first, and its otpId then comes back with the pin in
 * resetPassword. Four request types share two handlers, and the replies about codes and activation
 * reuse done and wrongCode.
 */
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeAuthRequestTypes as Type } from '@protocol/trade/message-types';
import type { Environment } from '../../server/environment';
import type { TradeAnswer } from '../handlers';
import type { AuthenticationHandler, AuthenticationTable } from './authentication';

/** Activation, forgotten passwords and what else a user without a session may need. */
export function accountHelpHandlers(environment: Environment): AuthenticationTable {
  const { help } = environment.access;

  // Status and message are the same whatever askForCode finds, so neither tells whether the
  // details were right.
  const sendCode: AuthenticationHandler = (_line, data, call) => ({
    data: {
      status: 1,
      responseMessage: 'If the details are right, a code has been sent.',
      otpId: help.askForCode(call.loginName ?? '', data['email'], data['referenceId']),
    },
  });

  const resetPassword: AuthenticationHandler = (_line, data) =>
    help.resetPassword(data['otpId'], data['pinNumber']) ? done('A new password has been sent to you.') : wrongCode;

  return {
    [Type.ForgotPasswordPinInitiate]: sendCode,
    [Type.UserNameValidation]: sendCode,
    [Type.ForgotPasswordPin]: resetPassword,
    [Type.VerifySecurityCode]: resetPassword,
    // Goes by login name and pin, without an otpId.
    [Type.AccountActivation]: (_line, data, call) =>
      help.activate(call.loginName ?? '', data['pinNumber'])
        ? done('Your account is active. Please log in.')
        : wrongCode,
    // Needs a session, unlike the other entries, and checks for it itself. The portfolios are
    // those of the session's user, whatever the request contains.
    [Type.PortfolioHeaders]: line => {
      if (!line.session)
        return {
          errorCode: TradeErrorCodes.NonAuthReqWhenUserNotAuthenticatedYet,
          rejectReason: 'Please log in first',
        };
      const { userId } = line.session;
      const { currencyList } = environment.accounts.userRecord(userId);
      return { data: { portfolioList: environment.accounts.portfolios(userId), currencyList } };
    },
  };
}

function done(responseMessage: string): TradeAnswer {
  return { data: { status: 1, responseMessage } };
}

/**
 * One object shared by all refusals here, so it mustn't be changed after it is returned.
 */
const wrongCode: TradeAnswer = {
  responseStatus: 0,
  rejectReason: 'This code is wrong or no longer valid',
  data: { status: 0, responseMessage: 'This code is wrong or no longer valid' },
};
