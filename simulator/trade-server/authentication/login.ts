/*
 * Answers logins, second login steps and reconnections on a trade socket. A login result becomes
 * either a bound session with a session id and the user's record, or an answer that names the
 * refusal or the next step. Both the logins and the reconnections go through one binding step,
 * which ends a different session that the line held before. A reconnection that finds no session
 * gets one fixed answer.
 */
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeAuthRequestTypes as Type } from '@protocol/trade/message-types';
import type { TradeRecord } from '../../accounts/accounts';
import type { Environment } from '../../server/environment';
import { LoginStatus } from '../../sessions/login-status';
import type { LoginResult } from '../../sessions/logins';
import type { Session } from '../../sessions/sessions';
import type { TradeAnswer } from '../handlers';
import type { TradeLine, TradeLines } from '../trade-line';
import type { AuthenticationHandler, AuthenticationTable } from './authentication';
import { userRecord } from './user-record';

const ENDED: TradeAnswer = {
  responseStatus: 0,
  errorCode: TradeErrorCodes.SessionValidationFailed,
  rejectReason: 'Your session has ended. Please log in again.',
};

/** Logins on a trade socket, and the ways back to a session whose line broke. */
export function loginHandlers(environment: Environment, lines: TradeLines): AuthenticationTable {
  const { logins, sessions } = environment.access;

  // Used by logins and reconnections alike. Binding the session that the line already has ends
  // nothing; a different one is released and ended before the new one takes its place.
  const bind = (line: TradeLine, session: Session): void => {
    const former = line.session;
    if (former && former !== session) {
      // Released first, or this line would hear of the end of the old session in the middle of the new login.
      lines.release(former);
      sessions.end(former, 'Another user has logged in');
    }
    sessions.resumed(session);
    lines.bind(line, session);
  };

  // An undefined result is handed back as it is, so nothing is sent. A result without a session
  // becomes a refusal or a request for the next step, and only one with a session binds the line.
  const enter = (line: TradeLine, result: LoginResult | undefined): TradeAnswer | undefined => {
    const session = result?.session;
    if (!session) return result && refusedLogin(environment, result);
    bind(line, session);
    const sessionId = sessions.issueSessionId(session);
    return { responseStatus: LoginStatus.Good, sessionId, data: userRecord(environment, session) };
  };

  // Serves both kinds of second step, since each brings the otpId of the first answer and a pin.
  const confirm: AuthenticationHandler = (line, data) => enter(line, logins.confirm(data['otpId'], data['pinNumber']));

  return {
    // The login name of the call is spread last and so replaces any loginName in the data, even
    // when the call has none.
    [Type.AuthNormal]: (line, data, call) => enter(line, logins.login({ ...data, loginName: call.loginName })),
    [Type.ValidateOTP]: confirm,
    [Type.TwoFactorAuthentication]: confirm,
    // The empty answer still gets sent, unlike undefined. No new session id is issued here, in
    // contrast to the token request below.
    [Type.OptimizedReconnection]: (line, _data, call) => {
      const session = sessions.session(call.sessionId ?? '');
      // The user id is compared only when the call carries one: a call for user 7 with a session
      // of user 5 is answered with ENDED.
      if (!session || (call.userId !== undefined && call.userId !== session.userId)) return ENDED;
      bind(line, session);
      return {};
    },
    // The token alone finds the session; the client then gets a fresh session id.
    [Type.JwtWsConnection]: (line, _data, call) => {
      const session = sessions.accessToken(call.jwtToken ?? '');
      if (!session) return ENDED;
      bind(line, session);
      return { sessionId: sessions.issueSessionId(session) };
    },
  };
}

/** The answer to a login that needs another step or is refused. */
export function refusedLogin(environment: Environment, result: LoginResult): TradeAnswer {
  // The reason goes out twice, as rejectReason of the answer and as responseMessage in its data.
  // The otpId is what the client must return with its pin in the next step.
  return {
    responseStatus: result.status,
    rejectReason: result.reason,
    data: {
      ...(isPasswordReset(result.status) ? resetFields(environment, result.userId) : {}),
      otpId: result.otpId,
      retryTime: result.retryTime,
      responseMessage: result.reason,
    },
  };
}

/**
 * With these statuses the client has to set new passwords, so the answer gets the extra fields of
 * resetFields.
 */
const passwordResets: readonly LoginStatus[] = [
  LoginStatus.FirstTimePassword,
  LoginStatus.PasswordExpired,
  LoginStatus.LoginPasswordReset,
  LoginStatus.TradingPasswordReset,
];

function isPasswordReset(status: number): boolean {
  return passwordResets.includes(status);
}

/** The page for new passwords names the user and asks for the trading password only of those who have one. */
function resetFields(environment: Environment, userId = ''): TradeRecord {
  // An unknown user, or a result without a user id, leaves the fields undefined instead of
  // failing.
  const user = environment.access.users.byId(userId);
  const level2AuthType = environment.accounts.customer(userId)?.level2AuthType;
  return { loginAlias: user?.loginName, level2AuthType };
}
