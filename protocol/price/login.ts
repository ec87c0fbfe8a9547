import { PriceMessageTypes } from './message-types';

/** Numbered keys of the price login. */
export enum PriceAuthFields {
  BrokerID = 1,
  SSO = 9,
  UserId = 19,
  UserName = 20,
  UserPassword = 21,
  UserSession = 22,
  UserType = 24,
  UserDeviceType = 50,
  PushNotifDeviceType = 55,
  PushNotifDeviceToken = 56,
  PushNotifDeviceDebug = 57,
  PushNotifCertId = 58,
  UserProfileVersion = 59,
  ClientApp = 60,
  ClientApplicationType = 62,
  UserInstId = 92,
  BulkDataMode = 99,
  ConnectingType = 132,
  SSOToken = 134,
  AuthRequestVersion = 150,
  UserSubType = 1000,
}

/** `ConnectingType` of the two sockets. */
export const priceConnectingType = { Price: '1', PriceMeta: '2' } as const;

/** The login's values by `PriceAuthFields` number. */
export type PriceLogin = Readonly<Partial<Record<PriceAuthFields, string>>>;

export interface PriceLoginAnswer {
  readonly MT: PriceMessageTypes.Login;
  /** 1 accepted, 0 refused. */
  readonly STS: number;
  readonly RSN?: string;
  /** Session id of this socket. */
  readonly '22'?: string;
  readonly EXCHANGES?: Readonly<Record<string, PriceLoginExchange>>;
  readonly SYS_VERS?: Readonly<Record<string, number>>;
  readonly watchList?: unknown;
  readonly sharedPreferences?: unknown;
  readonly WEB?: unknown;
  readonly MOB?: unknown;
}

export interface PriceLoginExchange {
  /** Default market flag and feed level, joined by a comma. */
  readonly PRMS: string;
  /** Versions of the exchange's own segments. */
  readonly VERS: Readonly<Record<string, number>>;
}

/** The first frame on each price socket. A password has no place here: the token of the trade login is enough. */
export function writePriceLogin(login: PriceLogin): string {
  return JSON.stringify({ MT: PriceMessageTypes.Login, ...login });
}

export function readPriceLogin(message: Readonly<Record<string, unknown>>): PriceLogin {
  const login: Partial<Record<PriceAuthFields, string>> = {};
  for (const key of Object.values(PriceAuthFields)) {
    if (typeof key !== 'number') continue;
    const value = message[key];
    if (typeof value === 'string' || typeof value === 'number') login[key] = String(value);
  }
  return login;
}
