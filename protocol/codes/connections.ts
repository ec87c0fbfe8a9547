/** The back ends that the client talks to. */
export enum Channels {
  Default = 0,
  Trade = 1,
  /** Addresses of the push socket in the REST form of the trade back end; the socket itself runs as `Trade`. */
  TradePush = 2,
  Price = 3,
  PriceMeta = 4,
  RovoBE = 5,
  VeltaMonitorBE = 6,
  TradeRestApi = 7,
  BackOfficeApi = 8,
  ImageApi = 9,
  StaticMetaApi = 10,
  ProfileServiceApi = 11,
  SearchServicesApi = 12,
  PriceAuthApi = 13,
}

export enum Protocols {
  Websoket = 'ws',
  Http = 'http',
}

/** Status that answers of every back end carry. */
export enum ResponseStatus {
  PriceDataNotAvailable = -119,
  Invalid = -3,
  FailedGeneral = -1,
  Fail = 0,
  Success = 1,
  Error = 2,
  Requesting = 3,
  RequestNotSent = 4,
  StatusSuccess = 5,
  InvalidTradingPassword = 14,
}

export enum ResponseStatusText {
  Success = 'SUCCESS',
  Failed = 'FAILED',
}

/** Back ends say it by number or by text. */
export function isSuccess(status: unknown): boolean {
  return (
    [ResponseStatus.Success, ResponseStatus.StatusSuccess].some(good => String(good) === String(status)) ||
    status === ResponseStatusText.Success
  );
}

/** What says nothing is no failure either. */
export function isFailure(status: unknown): boolean {
  return String(status) === String(ResponseStatus.Fail) || status === ResponseStatusText.Failed;
}

/** Kind of client that sent a request: `CHNL_ID` of the trade protocol, field 62 of the price login. */
export enum ClientChannelIds {
  Web = 36,
  MobileWeb = 39,
  iPhone = 40,
  iPad = 41,
  AndroidPhone = 42,
  AndroidTab = 43,
  Desktop = 44,
  InvestAndroid = 47,
  InvestIOS = 48,
}
