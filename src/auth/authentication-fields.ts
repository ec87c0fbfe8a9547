/** What the trade back end says of the session; readers rely on the named members only. */
export interface TradeDetails {
  readonly SESN_ID?: string;
  readonly userId?: string;
  readonly institutionId?: string;
  readonly firstName?: string;
  readonly lastName?: string;
  readonly [member: string]: unknown;
}

/** Who is logged in, on which channels, and with which credentials. All of it lives in memory only. */
export function authenticationFields() {
  return {
    ...sessionFields(),
    ...credentialFields(),
    /** Idle time in milliseconds that the back end grants; 0: none given. */
    sessionIdleTimeout: 0,
    isBioTradingPasswordInitiated: false,
    isNativeReconnection: false,
    /** When the phone app went to the background, milliseconds since the epoch; 0: it is in front. */
    appBackgroundedTime: 0,
    isAppKillTriggered: false,
  };
}

/** State of one login; the end of the session puts all of it back. */
export function sessionFields() {
  return {
    /** The trade login succeeded: the user is logged in. */
    isAuthenticated: false,
    isTradeAuthenticated: false,
    isPriceAuthenticated: false,
    isMetaAuthenticated: false,
    userLoggedInOnce: false,
    isInitialPopupsLoaded: false,
    enabledOTP: false,
    isEmailVerified: false,
    isMobileVerified: false,
    isWidgetMode: false,
    /** The phone app was in the background and takes up its connections again. */
    fromBackgroundReconnection: false,
    tradeDetails: {} as TradeDetails,
    userDetails: {} as Readonly<Record<string, unknown>>,
    userData: undefined as unknown,
    /** Session of the price socket. */
    streamingSession: '',
    /** Session of the reference-data socket; image addresses carry it. */
    metaSession: '',
    /** Idle time in milliseconds that the user chose; 0: none. */
    customIdleTimeout: 0,
  };
}

export function credentialFields() {
  return {
    accessToken: null as string | null,
    accessTokenExpiresIn: null as number | null,
    refreshToken: null as string | null,
    refreshTokenExpiresIn: null as number | null,
    ssoToken: null as string | null,
    /** Token of the partner bank. */
    authToken: null as string | null,
    username: null as string | null,
    /** Held for a biometric login and after a change of password only. */
    password: null as string | null,
  };
}
