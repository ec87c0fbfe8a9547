import { readTradeRequest } from '@protocol/trade/envelope';
import { writeTradeData } from '@protocol/trade/data';
import { TradeErrorCodes } from '@protocol/trade/error-codes';
import { TradeRestEndpoints as Endpoint } from '@protocol/trade/rest-endpoints';
import type { TradeRecord } from '../accounts/accounts';
import type { Environment } from '../server/environment';
import type { HttpAnswer, HttpRequest, HttpRoute } from '../server/routes';
import type { LoginResult } from '../sessions/logins';
import type { Session } from '../sessions/sessions';
import { refusedLogin } from './authentication/login';
import { priceFeeds, userDetails } from './authentication/user-record';
import type { TradeAnswer, TradeCall } from './handlers';
import { inLanguage } from './language';
import { writeAnswer } from './trade-server';

const ACCESS_TOKEN_SECONDS = 900;
const LOGIN_ANSWER = 120;
const RENEWAL_ANSWER = 121;
const UNREADABLE: HttpAnswer = { status: 400 };
const NO_ANSWER = new Promise<HttpAnswer>(() => undefined);

/** The login and the user's data for clients that use the REST form of the trade side. */
export function registerTradeRest(environment: Environment): void {
  environment.routes.http(...loginRoutes(environment), ...userRoutes(environment));
}

function loginRoutes(environment: Environment): readonly HttpRoute[] {
  const { logins, sessions } = environment.access;
  return [
    post(Endpoint.USER_LOGIN, (_request, call, data) =>
      enter(environment, call, logins.login({ ...data, loginName: call.loginName })),
    ),
    post(Endpoint.OTP_VALIDATION, (_request, call, data) =>
      enter(environment, call, logins.confirm(data['otpId'], data['pinNumber'])),
    ),
    post(Endpoint.REFRESH_TOKEN, (request, call) => {
      const tokens = sessions.renewTokens(request.bearer ?? '');
      const answer = tokens ? { data: { ...tokens } } : REFUSED_RENEWAL;
      return { ...json(writeAnswer(call, RENEWAL_ANSWER, answer)), status: tokens ? 200 : 401 };
    }),
  ];
}

const REFUSED_RENEWAL: TradeAnswer = {
  errorCode: TradeErrorCodes.SessionValidationFailed,
  rejectReason: 'Your session has ended. Please log in again.',
};

function enter(
  environment: Environment,
  call: TradeCall,
  result: LoginResult | undefined,
): HttpAnswer | Promise<HttpAnswer> {
  if (!result) return NO_ANSWER;
  const answer = result.session ? tokenAnswer(environment, result.session) : refusedLogin(environment, result);
  return json(`{"response":${writeAnswer(call, LOGIN_ANSWER, answer)}}`);
}

function tokenAnswer({ access, accounts }: Environment, session: Session): TradeAnswer {
  const { languagePreference, contentDisplayFlag } = accounts.userRecord(session.userId);
  const seconds = access.users.byId(session.userId)?.accessTokenSeconds ?? ACCESS_TOKEN_SECONDS;
  const tokens = access.sessions.issueTokens(session, seconds);
  access.sessions.awaitLine(session);
  return { data: { userId: session.userId, ...tokens, languagePreference, contentDisplayFlag } };
}

function userRoutes(environment: Environment): readonly HttpRoute[] {
  const { accounts } = environment;
  return [
    get(environment, Endpoint.USER_DETAILS_INFO, session => userDetails(environment, session)),
    get(environment, Endpoint.USER_CONFIG_INFO, session => {
      const details = userDetails(environment, session);
      const { entitlementArray, executingBrokerList, sessionIdleTimeout, masterDataVersionList } = details;
      return { entitlementArray, executingBrokerList, sessionIdleTimeout, masterDataVersionList };
    }),
    get(environment, Endpoint.USER_PRICE_INFO, () => ({ priceFeeds: priceFeeds(environment) })),
    get(environment, Endpoint.PRICE_TOKEN, session => ({
      priceSessionToken: environment.access.sessions.issuePriceToken(session),
    })),
    get(environment, Endpoint.USER_PORTFOLIOS, session => ({ portfolioList: accounts.portfolios(session.userId) })),
  ];
}

function post(
  endpoint: Endpoint,
  answer: (request: HttpRequest, call: TradeCall, data: TradeRecord) => HttpAnswer | Promise<HttpAnswer>,
): HttpRoute {
  return {
    method: 'POST',
    path: `/trade-api/${endpoint}`,
    answer: request => {
      const envelope = readTradeRequest(request.body);
      return envelope.ok ? answer(request, envelope.header, envelope.data) : UNREADABLE;
    },
  };
}

/** The user is the token's; an address that names another one is refused. */
function get(environment: Environment, endpoint: Endpoint, read: (session: Session) => TradeRecord): HttpRoute {
  return {
    method: 'GET',
    path: `/trade-api/${endpoint}`,
    answer: request => {
      const session = environment.access.sessions.accessToken(request.bearer ?? '');
      if (!session) return { status: 401 };
      const named = request.query.get('USR_ID');
      if (named !== session.userId) return { status: 403 };
      const { languagePreference } = environment.accounts.userRecord(session.userId);
      return { body: writeTradeData(inLanguage(languagePreference, read(session))) };
    },
  };
}

function json(body: string): HttpAnswer {
  return { body, headers: { 'Content-Type': 'application/json; charset=utf-8' } };
}
